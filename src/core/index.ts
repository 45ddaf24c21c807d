/*
 * Gathers this folder's three service factories and merges their types into the shared `Services`
 * interface.
 */
import type { ServicesOf } from './services'
import { appEvents } from './appEvents'
import { appLifetime } from './appLifetime'
import { appState } from './appState'

export const services = { appEvents, appLifetime, appState }

declare module './services' {
  interface Services extends ServicesOf<typeof services> {}
}
