import type { ServicesOf } from '../core/services'
import { crmService } from './crmService'

export const services = { crmService }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
