import type { ServicesOf } from '../core/services'
import { salesReturnsDataSvc } from './salesReturnsDataSvc'
import { salesReturnsHelperSvc } from './salesReturnsHelperSvc'

export const services = { salesReturnsDataSvc, salesReturnsHelperSvc }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
