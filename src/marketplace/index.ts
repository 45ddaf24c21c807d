import type { ServicesOf } from '../core/services'
import { quorvCommonSvc } from './quorvCommonSvc'
import { quorvSSESvc } from './quorvSSESvc'

export const services = { quorvCommonSvc, quorvSSESvc }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
