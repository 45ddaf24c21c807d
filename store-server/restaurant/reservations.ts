import dayjs from 'dayjs'
import { endOfDay, startOfDay } from '../../src/common/numbers/dates'
import type { StoredDocument } from '../documents'
import { refuse } from '../refusal'
import type { CallContext } from '../restCalls'
import { overlaps, type Span } from './bookings'

export interface ReservationDocument extends StoredDocument, Span {
  reservation_id: number
  table_no: string
  contactInfo: string
  Reservation_desc: string
}

export const RESERVATION = 'tableReservation'

/** Clients show the times as they come and compare them with their clock: people and programs can read this form. */
const timeText = (time: number) => dayjs(time).format('YYYY-MM-DD HH:mm')

/** Those that touch the span, the earliest first; of one table or of all. */
export async function reservationsIn({ maindb }: CallContext, span: Span, table_no?: string) {
  const all = await maindb.list<ReservationDocument>(RESERVATION)
  return all
    .filter(reservation => overlaps(reservation, span) && reservation.table_no === (table_no ?? reservation.table_no))
    .sort((one, other) => one.start - other.start)
    .map(({ reservation_id, table_no, start, end, contactInfo, Reservation_desc }) => ({
      reservation_id,
      table_no,
      book_time: timeText(start),
      booking_end_time: timeText(end),
      customer_contact_info: contactInfo,
      Reservation_desc
    }))
}

export async function refuseReserved(context: CallContext, span: Span, table_no: string): Promise<void> {
  const [first] = await reservationsIn(context, span, table_no)
  if (first) refuse(`Table ${table_no} is reserved from ${first.book_time} to ${first.booking_end_time}.`)
}

export const today = (): Span => ({ start: +startOfDay(new Date()), end: +endOfDay(new Date()) })
