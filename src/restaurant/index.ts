import type { ServicesOf } from '../core/services'
import { hotelSvc } from './hotelSvc'
import { orderInHand } from './orderInHand'
import { ReservationCntrlr } from './reservations/ReservationCntrlr'
import { reservationServerApis } from './reservations/reservationServerApis'
import { RestaurantCntrlr } from './RestaurantCntrlr'
import { restaurantControllerCommonSvc } from './restaurantControllerCommonSvc/restaurantControllerCommonSvc'
import { restaurantDataSvc } from './restaurantDataSvc/restaurantDataSvc'
import { restaurantServerApis } from './restaurantServerApis'
import { TakeOrderCntrlr } from './takeOrder/TakeOrderCntrlr'
import { takeOrderDataSvc } from './takeOrderDataSvc'
import { takeOrderServerApis } from './takeOrderServerApis'

export const services = {
  hotelSvc,
  orderInHand,
  reservationServerApis,
  restaurantControllerCommonSvc,
  restaurantDataSvc,
  restaurantServerApis,
  takeOrderDataSvc,
  takeOrderServerApis
}

export const controllers = { ReservationCntrlr, RestaurantCntrlr, TakeOrderCntrlr }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
