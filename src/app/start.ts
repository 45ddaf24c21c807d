import { startDevice } from '../login/startDevice'
import type { Services } from './services'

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

export function startServices(services: Services): void {
  for (const name of MADE_AT_START) void services[name]
  if (services.configDataSvc.isAppRunOnMobileDevice()) void startDevice(services)
}
