import { startDevice } from '../login/startDevice'
import type { Services } from '../core/services'

/**
 * Made before anything else, in this order: each listens to what the next one announces,
 * and an event that comes before its listener is lost.
 */
const MADE_AT_START = [
  'configDataSvc',
  'tendrikPouchSvc',
  'tendrikSocktServr',
  'tendrikUpdateSvc',
  'tendrikServerSvc'
] as const

/** They answer the events of lower floors, which cannot call them. */
export const LISTENERS = [
  'chartLibrary',
  'itemsCommonDataSvc',
  'loginServerApis',
  'pushedPrintJobs',
  'quorvCommonSvc',
  'salesDataSvc'
] as const

export function startServices(services: Services): void {
  for (const name of [...MADE_AT_START, ...LISTENERS]) void services[name]
  if (services.configDataSvc.isAppRunOnMobileDevice()) void startDevice(services)
}
