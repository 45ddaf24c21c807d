import type { ServicesOf } from '../core/services'
import { salesReturnCommonCnt } from './kit/salesReturnCommonCnt'
import { PurchaseReturnsCntrlr, SalesReturnsCntrlr } from './returnControllers'

export const services = { salesReturnCommonCnt }

export const controllers = { PurchaseReturnsCntrlr, SalesReturnsCntrlr }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
