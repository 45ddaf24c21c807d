/** The reservations of one table, and the details of one reservation. */
import dayjs from 'dayjs'
import type { Services } from '../../core/services'
import type { TableNo } from '../tableDocument'
import type { Reservation, ReservationEntry } from './reservation'
import type { ReservationScreen } from './ReservationCntrlr'

export interface ReservationLists {
  reservationTableOrderInfo: Reservation[]
  tableEntries: ReservationEntry[]
  noReservations4table: boolean
  reservation_detailsOfClicked?: Reservation
  reservation_idOfClicked?: Reservation['reservation_id']
  /** That reservation has not ended yet. */
  showReserveOrderButton: boolean

  checkReservation4table(table: { table_no: TableNo }): Promise<void>
  checkReservation4tableOpen(): void
  checkReservation4tableclose(): void
  goForReservationOrder(reservation: Reservation): void
  detailsOfThisreservationOpen(): void
  detailsOfThisreservationclose(): void
  deleteReservationFrmTimeLine(reservationId: Reservation['reservation_id']): Promise<void>
}

export function installReservationLists(screen: ReservationScreen, services: Services): void {
  const { modalViews, reservationServerApis, restaurantDataSvc } = services
  const list = modalViews.create('Reservations/checkReservation4table', screen)
  const details = modalViews.create('Reservations/detailsOfThisreservation', screen)

  async function listReservationsOf(tableNo: TableNo): Promise<void> {
    const reservations = await restaurantDataSvc.checkReservation4table(tableNo)
    screen.reservationTableOrderInfo = reservations
    screen.noReservations4table = reservations.length === 0
    screen.tableEntries = reservations.map(tableEntry)
    screen.checkReservation4tableOpen()
  }

  /** The lists behind the details would still show it. */
  async function showWithout(): Promise<void> {
    const tableNo = screen.reservation_detailsOfClicked?.table_no
    details.hide()
    screen.timelineclose()
    screen.closedetails4ReservationBetweenPeriod()
    await screen.readTodaysReservations()
    if (tableNo !== undefined) await listReservationsOf(tableNo)
  }

  const members: ReservationLists = {
    reservationTableOrderInfo: [],
    tableEntries: [],
    noReservations4table: false,
    showReserveOrderButton: false,

    checkReservation4table: ({ table_no }) =>
      screen.runAlone(() => Promise.all([screen.readMinimumDuration(), listReservationsOf(table_no)])),
    checkReservation4tableOpen: () => list.show(),
    checkReservation4tableclose() {
      Object.assign(screen, { todaysReservations: false, noReservations4table: false })
      list.hide()
    },
    goForReservationOrder(reservation) {
      screen.showReserveOrderButton = dayjs(reservation.booking_end_time).isAfter(dayjs())
      screen.reservation_detailsOfClicked = reservation
      screen.reservation_idOfClicked = reservation.reservation_id
      screen.checkReservation4tableclose()
      screen.detailsOfThisreservationOpen()
    },
    detailsOfThisreservationOpen: () => details.show(),
    detailsOfThisreservationclose: () => details.hide(),
    async deleteReservationFrmTimeLine(reservation_id) {
      if (!(await screen.confirmLoss('Do yo want to Proceed?', 'Deleting reservation'))) return
      await screen.runAlone(() => reservationServerApis.deleteReservationApi({ reservation_id }).then(showWithout))
    }
  }
  Object.assign(screen, members)
}

const tableEntry = (orderInfo: Reservation): ReservationEntry => ({
  title: `Booking Time - ${orderInfo.book_time}`,
  content: `Customers Contact Info - ${orderInfo.customer_contact_info}`,
  orderInfo
})
