import type { ServicesOf } from '../core/services'
import { reportDataSvc } from './reportDataSvc'
import { reportsServerApis } from './reportsServerApis'

export const services = { reportDataSvc, reportsServerApis }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
