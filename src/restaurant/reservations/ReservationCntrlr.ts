/** The reservations screen: the tables again, with who has booked them. All reservations live on the store server. */
import { watch } from 'vue'
import type { Services } from '../../core/services'
import type { CommonValidationKit } from '../../common/screenKit'
import { installNewOrder, type NewOrderKit } from '../restaurantControllerCommonSvc/newOrder'
import { followTables, type LiveTables } from '../restaurantControllerCommonSvc/openOrders'
import { installBookingForm, type BookingForm } from './bookingForm'
import { installPeriodSearch, type PeriodSearch } from './periodSearch'
import { installReservationLists, type ReservationLists } from './reservationLists'
import { installReservedOrders, type ReservedOrders } from './reservedOrders'
import { installTodaysReservations, type TodaysReservations } from './todaysReservations'

export interface ReservationScreen
  extends
    CommonValidationKit,
    LiveTables,
    NewOrderKit,
    ReservedOrders,
    TodaysReservations,
    ReservationLists,
    BookingForm,
    PeriodSearch {}

const PARTS = [
  followTables,
  installNewOrder,
  installReservedOrders,
  installTodaysReservations,
  installReservationLists,
  installBookingForm,
  installPeriodSearch
]

export function ReservationCntrlr(screen: ReservationScreen, services: Services): void {
  services.commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  services.GOBACK.backButtonHandle()
  for (const install of PARTS) install(screen, services)
  const { restaurantDataSvc, today } = services
  // Other devices book too, and the page may stay open over midnight.
  const revisions = () => restaurantDataSvc.getBookings().map(({ _rev }) => _rev)
  watch(() => [today.value, ...revisions()].join(), screen.readTodaysReservations, { immediate: true })
}
