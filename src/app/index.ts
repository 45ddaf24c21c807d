/*
 * Gathers this folder's services and build settings into one record, keyed by service name.
 */
import { appEvents } from './appEvents'
import { appLifetime } from './appLifetime'
import { appState } from './appState'
import { APPCONFIG } from './buildConfig'
import { screenRouter } from './screenRouter'

export const services = { APPCONFIG, appEvents, appLifetime, appState, screenRouter }
