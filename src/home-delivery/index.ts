import type { ServicesOf } from '../core/services'
import { homeDeliveryHelper } from './builders/homeDeliveryHelper'
import { homeDeliveryLogic2 } from './builders/homeDeliveryLogic2'
import { homeDeliveryDataSvc } from './homeDeliveryDataSvc'
import { HomeDeliveryRetailCntrlr } from './HomeDeliveryRetailCntrlr'
import { homeDeliveryServerApis } from './homeDeliveryServerApis'

export const services = { homeDeliveryDataSvc, homeDeliveryHelper, homeDeliveryLogic2, homeDeliveryServerApis }

export const controllers = { HomeDeliveryRetailCntrlr }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
