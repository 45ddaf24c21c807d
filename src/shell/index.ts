import type { ServicesOf } from '../core/services'
import { DashboardCntrlr } from './DashboardCntrlr'
import { shell } from './shell'

export const services = { shell }

export const controllers = { DashboardCntrlr }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
