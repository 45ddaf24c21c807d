import type { ServicesOf } from '../core/services'
import { purchaseOrderSvc } from './purchaseOrderSvc'
import { quorvCommonSvc } from './quorvCommonSvc/quorvCommonSvc'
import { quorvPaymentSvc } from './quorvPaymentSvc'
import { quorvSalesSvc } from './quorvSalesSvc'
import { quorvSaleSync } from './quorvSaleSync'
import { quorvScanSvc } from './quorvScanSvc'
import { quorvSSESvc } from './quorvSSESvc'

export const services = {
  purchaseOrderSvc,
  quorvCommonSvc,
  quorvPaymentSvc,
  quorvSalesSvc,
  quorvSaleSync,
  quorvScanSvc,
  quorvSSESvc
}

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
