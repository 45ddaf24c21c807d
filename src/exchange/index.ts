import type { ServicesOf } from '../core/services'
import { exportImportDataSvc } from './exportImportDataSvc'
import { fileUtilsSvc } from './fileUtilsSvc'

export const services = { fileUtilsSvc, exportImportDataSvc }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
