/** A new reservation: its span first, then one of the tables that are free in it. */
import dayjs from 'dayjs'
import { nextTick } from 'vue'
import type { Services } from '../../core/services'
import { writeOnce } from '../../common/writeOnce'
import { isSameTable, type TableNo } from '../tableDocument'
import type { NewReservation } from './reservation'
import type { ReservationScreen } from './ReservationCntrlr'
import type { MinimumDuration } from './reservationServerApis'

interface FormState {
  newReservation: NewReservation
  pastTime: boolean
  /** The end is not later than the start, so that no table can be chosen. */
  isEndTimeGrater: boolean
  selectTableInReservation: boolean
  showErrMsg4ReserveContact: boolean
  /** The last one that was all digits. */
  previousNumber4ReserveContact: string
}

export interface BookingForm extends FormState {
  minReservDuration4table?: MinimumDuration
  tablesAvailable4Reservation: TableNo[]

  readMinimumDuration(): Promise<void>
  makeNewReservationOpen(): Promise<void>
  makeNewReservationclose(): void
  setEndTime(start?: Date): void
  checkStartIsLess(): void
  checkpattern(isValid: boolean, number: string): Promise<void>
  selectTable4reservation(start?: Date, end?: Date): Promise<void>
  tablesAvailable4reservatioOpen(): void
  tablesAvailable4reservatioclose(): void
  tableChoosen4Reservation(tableNo: TableNo): void
  makeNewReservation(): Promise<void>
}

const emptyForm = (): FormState => ({
  newReservation: {},
  pastTime: false,
  isEndTimeGrater: false,
  selectTableInReservation: false,
  showErrMsg4ReserveContact: false,
  previousNumber4ReserveContact: ''
})

export function installBookingForm(screen: ReservationScreen, services: Services): void {
  const { modalViews, reservationServerApis: server } = services
  const form = modalViews.create('Reservations/makeNewReservation', screen)
  const freeTables = modalViews.create('Reservations/tablesAvailable4reservation', screen)
  /** The start that the form begins with is no past one when the clock has gone on meanwhile. */
  let openedAt = dayjs()

  const members: BookingForm = {
    ...emptyForm(),
    tablesAvailable4Reservation: [],

    async readMinimumDuration() {
      screen.minReservDuration4table = (
        await server.ConfigSettings4MinimumReservationDurationApi()
      ).MinReservationDurationData
    },
    makeNewReservationOpen: () =>
      screen.runAlone(async () => {
        await screen.readMinimumDuration()
        openedAt = dayjs().startOf('minute')
        screen.newReservation.bookingTime = openedAt.toDate()
        screen.setEndTime(screen.newReservation.bookingTime)
        form.show()
      }),
    makeNewReservationclose() {
      form.hide()
      Object.assign(screen, emptyForm())
    },
    setEndTime(start) {
      screen.pastTime = dayjs(start).isBefore(openedAt)
      if (!start || screen.pastTime) return
      const minutes = Number(screen.minReservDuration4table?.MinReservationDuration) || 0
      screen.newReservation.bookingEndTime = dayjs(start).add(minutes, 'minute').toDate()
      screen.checkStartIsLess()
    },
    checkStartIsLess() {
      const { bookingEndTime: end, bookingTime: start } = screen.newReservation
      screen.isEndTimeGrater = screen.selectTableInReservation = Boolean(start && end && end <= start)
    },
    async checkpattern(isValid, number) {
      const previous = screen.previousNumber4ReserveContact
      const kept = isValid ? number : previous.length === 1 ? '' : previous
      screen.showErrMsg4ReserveContact = !isValid && previous.length !== 1
      screen.previousNumber4ReserveContact = kept
      // The field draws the earlier number again only after it has drawn the typed one.
      screen.newReservation.contactInfo = number
      await nextTick()
      screen.newReservation.contactInfo = screen.previousNumber4ReserveContact
    },
    selectTable4reservation: (bookingTime, bookingEndTime) =>
      screen.runAlone(async () => {
        Object.assign(screen.newReservation, { bookingTime, bookingEndTime })
        const { data: booked } = await server.selectTable4reservationApi(screen.newReservation)
        screen.tablesAvailable4Reservation = screen.tablesData
          .map(({ table_no }) => table_no)
          .filter(tableNo => !booked.some(({ table_no }) => isSameTable(table_no, tableNo)))
        screen.tablesAvailable4reservatioOpen()
      }),
    tablesAvailable4reservatioOpen: () => freeTables.show(),
    tablesAvailable4reservatioclose: () => freeTables.hide(),
    tableChoosen4Reservation(tableNo) {
      screen.newReservation.table_no = tableNo
      freeTables.hide()
    },
    makeNewReservation: () =>
      screen.runAlone(async () => {
        await writeOnce(services, {
          what: 'The reservation',
          send: () => server.makeNewReservationApi(screen.newReservation)
        })
        screen.makeNewReservationclose()
        await screen.readTodaysReservations()
      })
  }
  Object.assign(screen, members)
}
