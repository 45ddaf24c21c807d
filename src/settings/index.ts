/*
 * Collects the factories of the settings' services and their controller, and widens the core's
 * Services interface, so that a service added to `services` is typed there too.
 */
import type { ServicesOf } from '../core/services'
import { dbManagersAndTimeMachineApis } from './dbManagersAndTimeMachineApis'
import { settingsDataSvc } from './settingsDataSvc'
import { settingsServerApis } from './settingsServerApis'
import { StoreconfigCntrlr } from './StoreconfigCntrlr'

export const services = { dbManagersAndTimeMachineApis, settingsDataSvc, settingsServerApis }

export const controllers = { StoreconfigCntrlr }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
