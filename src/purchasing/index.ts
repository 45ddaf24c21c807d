import type { ServicesOf } from '../core/services'
import { receivingsServerApis } from './receivingsServerApis'

export const services = { receivingsServerApis }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
