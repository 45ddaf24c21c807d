import type { ServicesOf } from '../core/services'
import { salesOrderDataSvc } from './orders/salesOrderDataSvc'
import { salesQuotationDataSvc } from './orders/salesQuotationDataSvc'
import { salesControllerCommonSvc } from './salesControllerCommonSvc/salesControllerCommonSvc'
import { salesDataSvc } from './salesDataSvc'
import { salesServerApis } from './salesServerApis'

export const services = {
  salesControllerCommonSvc,
  salesDataSvc,
  salesOrderDataSvc,
  salesQuotationDataSvc,
  salesServerApis
}

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
