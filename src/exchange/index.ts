import type { ServicesOf } from '../core/services'
import { exportImportDataSvc } from './exportImportDataSvc'
import { fileUpload } from './fileUpload'
import { fileUtilsSvc } from './fileUtilsSvc'
import { tallyServerApis } from './tallyServerApis'

export const services = { exportImportDataSvc, fileUpload, fileUtilsSvc, tallyServerApis }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
