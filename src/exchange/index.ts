import type { ServicesOf } from '../core/services'
import { exportImportDataSvc } from './exportImportDataSvc'
import { fileUtilsSvc } from './fileUtilsSvc'
import { tallyServerApis } from './tallyServerApis'

export const services = { exportImportDataSvc, fileUtilsSvc, tallyServerApis }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
