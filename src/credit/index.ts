import type { ServicesOf } from '../core/services'
import { paymentsQuerySvc } from './paymentsQuerySvc'

export const services = { paymentsQuerySvc }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
