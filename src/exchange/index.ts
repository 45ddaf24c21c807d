import type { ServicesOf } from '../core/services'
import { exportImportDataSvc } from './exportImportDataSvc'

export const services = { exportImportDataSvc }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
