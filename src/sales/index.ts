import type { ServicesOf } from '../core/services'
import { calculatorCntrlr } from './calculatorCntrlr'
import { salesTakeAwayCommonSvc } from './completion/salesTakeAwayCommonSvc'
import { SalesCntrlr } from './SalesCntrlr'

export const services = { salesTakeAwayCommonSvc }

export const controllers = { calculatorCntrlr, SalesCntrlr }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
