import { z } from 'zod'
import * as field from '../fields'
import { TABLE_RIGHTS } from '../people/permissions'
import { refuse } from '../refusal'
import { checkSpan } from '../restaurant/bookings'
import {
  refuseReserved,
  RESERVATION,
  reservationsIn,
  today,
  type ReservationDocument
} from '../restaurant/reservations'
import { findTable, tableNumber } from '../restaurant/tables'
import { restCall, type RestCalls } from '../restCalls'

const right = 'tableReservations.view'
const spanRequest = z.object({ bookingTime: field.time, bookingEndTime: field.time })

export const tableReservations: RestCalls = {
  'tableReservations/makeNewReservationApi': restCall({
    verb: 'post',
    right,
    input: spanRequest.extend({
      table_no: tableNumber,
      contactInfo: field.text.refine(number => /^\d+$/.test(number), 'Please enter the mobile number in digits.'),
      Reservation_desc: field.optionalText
    }),
    async answer(context, { bookingTime: start, bookingEndTime: end, ...details }) {
      await findTable(context, details.table_no)
      checkSpan({ start, end })
      await refuseReserved(context, { start, end }, details.table_no)
      const reservation_id = await context.maindb.nextNumber(RESERVATION)
      const _id = `${RESERVATION}_${reservation_id}`
      const reservation: ReservationDocument = { _id, reservation_id, start, end, ...details }
      context.maindb.put(reservation)
    }
  }),

  /** Orders may still name it. */
  'tableReservations/deleteReservationApi': restCall({
    verb: 'post',
    right,
    input: z.object({ reservation_id: field.id }),
    async answer({ maindb }, { reservation_id }) {
      const reservation = await maindb.get(`${RESERVATION}_${reservation_id}`)
      if (!reservation || reservation.deleted) refuse('This reservation was deleted in the meantime.')
      maindb.put({ ...reservation, deleted: '1' })
    }
  }),

  'tableReservations/checkAlreadyReservedRestApi': restCall({
    verb: 'get',
    right: [right, ...TABLE_RIGHTS],
    input: z.object({ table_no: tableNumber }),
    answer: async (context, { table_no }) => ({
      data: await reservationsIn(context, { start: Date.now(), end: Date.now() + 1 }, table_no)
    })
  }),

  /** From today on. */
  'tableReservations/checkReservation4tableRestApi': restCall({
    verb: 'get',
    right: [right, ...TABLE_RIGHTS],
    input: z.object({ tableNo: tableNumber }),
    answer: (context, { tableNo }) => reservationsIn(context, { ...today(), end: Infinity }, tableNo)
  }),

  'tableReservations/getReservation4TableColorChangeApi': restCall({
    verb: 'get',
    right,
    answer: async context => ({ data: await reservationsIn(context, today()) })
  }),

  'tableReservations/selectTable4reservationApi': restCall({
    verb: 'get',
    right,
    input: spanRequest,
    answer: async (context, { bookingTime: start, bookingEndTime: end }) => ({
      data: await reservationsIn(context, { start, end })
    })
  }),

  'tableReservations/reservationsBetweenApi': restCall({
    verb: 'get',
    right,
    input: z.object({ starttime: field.time, endtime: field.time }),
    answer: async (context, { starttime: start, endtime: end }) => ({
      data: await reservationsIn(context, { start, end })
    })
  }),

  'tableReservations/ConfigSettings4MinimumReservationDurationApi': restCall({
    verb: 'get',
    right,
    answer: ({ settings }) => ({
      MinReservationDurationData: { MinReservationDuration: Number(settings.tableReservations.MinReservationDuration) }
    })
  })
}
