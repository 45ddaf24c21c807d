import type { TableNo } from '../tableDocument'

/** As the store server answers it. */
export interface Reservation {
  reservation_id: number | string
  table_no: TableNo
  /** Both are shown as they come. */
  book_time: string
  booking_end_time: string
  /** The customer's mobile number. */
  customer_contact_info: string
  Reservation_desc?: string
}

export interface NewReservation {
  table_no?: TableNo
  bookingTime?: Date
  bookingEndTime?: Date
  contactInfo?: string
  Reservation_desc?: string
}

export interface Period {
  /** The `date` of a named range. */
  Range?: string
  starttime?: Date
  endtime?: Date
}

/** A row of a table's reservations, or of the timeline. */
export interface ReservationEntry {
  title: string
  content: string
  orderInfo: Reservation
}
