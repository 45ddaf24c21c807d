import type { ServicesOf } from '../core/services'
import { calculatorCntrlr } from './calculatorCntrlr'
import { salesTakeAwayCommonSvc } from './completion/salesTakeAwayCommonSvc'
import { SalesHistoryCntrlr } from './history/SalesHistoryCntrlr'
import { SalesCntrlr } from './SalesCntrlr'
import { salesCommonExt } from './salesCommonExt'
import { SalesSettingCntrlr } from './SalesSettingCntrlr'

export const services = { salesCommonExt, salesTakeAwayCommonSvc }

export const controllers = { calculatorCntrlr, SalesCntrlr, SalesHistoryCntrlr, SalesSettingCntrlr }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
