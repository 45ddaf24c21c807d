/*
 * Gathers the factories and controllers of the credit feature by name, and merges the services'
 * types into the common Services interface, so that each type follows from what its factory
 * returns.
 */
import type { ServicesOf } from '../core/services'
import { creditReceivableReportCntrlr } from './creditReceivableReportCntrlr'
import { PaymentCntrlr, paymentsHome } from './paymentControllers'
import { paymentsControllerCommonSvc } from './paymentsControllerCommonSvc'
import { paymentsQuerySvc } from './paymentsQuerySvc'
import { paymentsServerApis } from './paymentsServerApis'

export const services = { paymentsControllerCommonSvc, paymentsQuerySvc, paymentsServerApis }

export const controllers = { creditReceivableReportCntrlr, PaymentCntrlr, paymentsHome }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
