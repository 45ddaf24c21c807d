import type { ServicesOf } from '../core/services'
import { receivingsControllerCommonSvc } from './kit/receivingsControllerCommonSvc'
import { recevingCommonCntrlSvcExt } from './kit/recevingCommonCntrlSvcExt'
import { receivingDataSvc } from './receivingDataSvc'
import { ReceivingsCntrlr } from './ReceivingsCntrlr'
import { receivingsServerApis } from './receivingsServerApis'
import { OrderItemsCntrlr } from './reorder/OrderItemsCntrlr'
import { placeOrderServerApis } from './reorder/placeOrderServerApis'

export const services = {
  placeOrderServerApis,
  receivingDataSvc,
  receivingsControllerCommonSvc,
  receivingsServerApis,
  recevingCommonCntrlSvcExt
}

export const controllers = { OrderItemsCntrlr, ReceivingsCntrlr }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
