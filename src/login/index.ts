import type { ServicesOf } from '../core/services'
import { LoginCntrlr } from './LoginCntrlr'
import { loginServerApis } from './loginServerApis'
import { rememberedLogins } from './rememberedLogins'

export const services = { loginServerApis, rememberedLogins }

export const controllers = { LoginCntrlr }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
