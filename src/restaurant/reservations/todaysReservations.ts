/** Who comes today: found by mobile number, listed, on a timeline. */
import type { Services } from '../../core/services'
import type { Popover } from '../../common/overlays/modalViews'
import type { TableEntry } from '../restaurantDataSvc/tableEntry'
import { isSameTable } from '../tableDocument'
import type { Reservation, ReservationEntry } from './reservation'
import type { ReservationScreen } from './ReservationCntrlr'

export interface TodaysReservations {
  popover: Popover
  ReservationInfo4Today: Reservation[]
  /** Each card offers its table's reservations. */
  todaysReservations: boolean
  mobileNumberSought: string
  timelineEntries: ReservationEntry[]

  readTodaysReservations(): Promise<void>
  /** Enter opens the one reservation that is found. */
  searchMobNo(text: string, event?: Pick<KeyboardEvent, 'key'>): Promise<void>
  /** Whether the search lets the table's card through. */
  showreservetable(table: TableEntry): boolean
  reserveTable(): void
  closeReservationTableDetails(): void
  todaysReservation4Thistable(): void
  timelineOpen(): void
  timelineclose(): void
}

export function installTodaysReservations(screen: ReservationScreen, services: Services): void {
  const { modalViews, reservationServerApis } = services
  const overview = modalViews.create('Reservations/reservationDetails', screen)
  const timeline = modalViews.create('Reservations/timeline', screen)
  let reading: Promise<void> | undefined
  const found = () =>
    screen.ReservationInfo4Today.filter(({ customer_contact_info }) =>
      String(customer_contact_info).toLowerCase().includes(screen.mobileNumberSought.toLowerCase())
    )

  const members: TodaysReservations = {
    popover: modalViews.createPopover('Reservations/reservationPopOver', screen),
    ReservationInfo4Today: [],
    todaysReservations: false,
    mobileNumberSought: '',
    timelineEntries: [],

    async readTodaysReservations() {
      try {
        screen.ReservationInfo4Today = (await reservationServerApis.getReservation4TableColorChangeApi()).data
      } catch (error) {
        screen.handleError(error)
      }
    },
    async searchMobNo(text, event) {
      // Somebody stands at the door: the list is to have what was booked a moment ago.
      if (text && !screen.mobileNumberSought) reading = screen.readTodaysReservations()
      screen.mobileNumberSought = text
      await reading
      if (text && event?.key === 'Enter' && found().length === 1) screen.goForReservationOrder(found()[0])
    },
    showreservetable: table =>
      !screen.mobileNumberSought || found().some(({ table_no }) => isSameTable(table_no, table.table_no)),
    reserveTable: () => overview.show(),
    closeReservationTableDetails: () => overview.hide(),
    todaysReservation4Thistable() {
      screen.todaysReservations = true
      overview.hide()
    },
    timelineOpen() {
      screen.timelineEntries = screen.ReservationInfo4Today.map(timelineEntry)
      timeline.show()
    },
    timelineclose() {
      screen.timelineEntries = []
      timeline.hide()
    }
  }
  Object.assign(screen, members)
}

export const timelineEntry = (orderInfo: Reservation): ReservationEntry => ({
  title: `table no ${orderInfo.table_no}`,
  content: `Booking Time-${orderInfo.book_time}    Contact Info-${orderInfo.customer_contact_info}`,
  orderInfo
})
