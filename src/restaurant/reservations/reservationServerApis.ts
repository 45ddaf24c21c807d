import type { Services } from '../../core/services'
import { call, restClient, type RestClient } from '../../common/restClient'
import { datePresets, type DatePreset } from '../../transactions/datePresets'
import type { NewReservation, Period, Reservation } from './reservation'

type Listed = { data: Reservation[] }

export interface MinimumDuration {
  /** In minutes. */
  MinReservationDuration: number
}

const calls = {
  /** Today's. */
  getReservation4TableColorChangeApi: call<void, Listed>('GET', 'tableReservations/getReservation4TableColorChangeApi'),
  makeNewReservationApi: call<NewReservation, unknown>('POST', 'tableReservations/makeNewReservationApi'),
  deleteReservationApi: call<Pick<Reservation, 'reservation_id'>, unknown>(
    'POST',
    'tableReservations/deleteReservationApi'
  ),
  ConfigSettings4MinimumReservationDurationApi: call<void, { MinReservationDurationData: MinimumDuration }>(
    'GET',
    'tableReservations/ConfigSettings4MinimumReservationDurationApi'
  ),
  /** The reservations that overlap with the time of the new one. */
  selectTable4reservationApi: call<NewReservation, Listed>('GET', 'tableReservations/selectTable4reservationApi'),
  reservationsBetweenApi: call<Period, Listed>('GET', 'tableReservations/reservationsBetweenApi')
}

export interface ReservationServerApis extends RestClient<typeof calls> {
  getDateRangeApi(): Promise<{ date_range: DatePreset[] }>
}

export function reservationServerApis(services: Services): ReservationServerApis {
  return { ...restClient(services, calls), getDateRangeApi: async () => ({ date_range: datePresets() }) }
}
