/*
 * Ties the key `reportKit` to its factory and adds the matching member to the `Services` type.
 */
import type { ServicesOf } from '../core/services'
import { reportKit } from './reportKit'

export const services = { reportKit }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
