import type { ServicesOf } from '../core/services'
import { salesControllerCommonSvc } from './salesControllerCommonSvc/salesControllerCommonSvc'
import { salesDataSvc } from './salesDataSvc'
import { salesServerApis } from './salesServerApis'

export const services = { salesControllerCommonSvc, salesDataSvc, salesServerApis }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
