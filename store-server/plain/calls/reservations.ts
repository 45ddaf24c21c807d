/**
 * Booked tables. Only the two checks have names that every store server knows; the others are our own, for what the screen
 * of reservations asks.
 */
import {
  digits,
  fields,
  id,
  isoTime,
  list,
  nothing,
  optional,
  record,
  text,
  unread,
  type PromisedCalls
} from '../promises'

const reservations = list(record(fields('reservation_id table_no book_time booking_end_time customer_contact_info')))
const found = record({ data: reservations })

const reservation = {
  table_no: id,
  bookingTime: isoTime,
  bookingEndTime: isoTime,
  contactInfo: digits,
  Reservation_desc: optional(text)
}

export const tableReservations: PromisedCalls = {
  /** Those that hold the table now. */
  'GET tableReservations/checkAlreadyReservedRestApi': [
    { table_no: id, ...fields('order_no guests reservation_id order_desc', text) },
    found
  ],
  'GET tableReservations/checkReservation4tableRestApi': [{ tableNo: id }, reservations],

  /** Today's. */
  'GET tableReservations/getReservation4TableColorChangeApi': [nothing, found],
  'POST tableReservations/makeNewReservationApi': [reservation, unread],
  'POST tableReservations/deleteReservationApi': [{ reservation_id: id }, unread],
  'GET tableReservations/ConfigSettings4MinimumReservationDurationApi': [
    nothing,
    record({ MinReservationDurationData: record(fields('MinReservationDuration')) })
  ],
  /** Those in the time of a new one. */
  'GET tableReservations/selectTable4reservationApi': [
    { ...reservation, ...fields('table_no contactInfo', text) },
    found
  ],
  'GET tableReservations/reservationsBetweenApi': [
    { Range: optional(text), starttime: isoTime, endtime: isoTime },
    found
  ]
}
