/** The reservations of a named range of days, or of one that is typed. */
import dayjs from 'dayjs'
import type { Services } from '../../core/services'
import type { DatePreset } from '../../transactions/datePresets'
import type { Period, Reservation } from './reservation'
import type { ReservationScreen } from './ReservationCntrlr'

export interface PeriodSearch {
  reservationBetween: Period
  /** The period is a named range. */
  rangeFormat: boolean
  DateRange: DatePreset[]
  data4ReservationBetweenTimePeriod: Reservation[]

  openReservationbetween(): Promise<void>
  closeReservationbetween(): void
  dateFormatChange(): void
  reservationsBetweenthisperiod(period: Period): Promise<void>
  opendetails4ReservationBetweenPeriod(): void
  closedetails4ReservationBetweenPeriod(): void
}

export function installPeriodSearch(screen: ReservationScreen, { modalViews, reservationServerApis }: Services): void {
  const form = modalViews.create('Reservations/reservationbetween', screen)
  const results = modalViews.create('Reservations/details4ReservationBetweenPeriod', screen)

  const members: PeriodSearch = {
    reservationBetween: {},
    rangeFormat: true,
    DateRange: [],
    data4ReservationBetweenTimePeriod: [],

    async openReservationbetween() {
      const { date_range } = await reservationServerApis.getDateRangeApi()
      Object.assign(screen, {
        rangeFormat: true,
        DateRange: date_range,
        reservationBetween: { Range: date_range[0].date }
      })
      form.show()
    },
    closeReservationbetween() {
      form.hide()
      screen.reservationBetween = {}
    },
    dateFormatChange: () => void (screen.rangeFormat = !screen.rangeFormat),
    reservationsBetweenthisperiod: ({ Range, starttime, endtime }) =>
      screen.runAlone(async () => {
        const period = screen.rangeFormat && Range ? periodOf(Range) : { starttime, endtime }
        screen.data4ReservationBetweenTimePeriod = (await reservationServerApis.reservationsBetweenApi(period)).data
        screen.closeReservationbetween()
        screen.opendetails4ReservationBetweenPeriod()
      }),
    opendetails4ReservationBetweenPeriod: () => results.show(),
    closedetails4ReservationBetweenPeriod: () => results.hide()
  }
  Object.assign(screen, members)
}

/** A range of one date stands for that day. */
function periodOf(Range: string): Period {
  const [start, end] = Range.split('/')
  const [from, to] = start === end ? [`${start} 00:00:00`, `${end} 23:59:00`] : [start, end]
  return { Range, starttime: dayjs(from).toDate(), endtime: dayjs(to).toDate() }
}
