/** Rooms, tariffs, extras and bookings of a lodging, kept as they are sent. */
import { z } from 'zod'
import type { StoredDocument } from '../documents'
import * as field from '../fields'
import { refuse } from '../refusal'
import { checkSpan, overlaps, type Span } from '../restaurant/bookings'
import { restCall, type CallContext, type RestCalls } from '../restCalls'

/** The lodging has no permissions of its own. */
const manage = { verb: 'post', right: 'applicationSettings.update' } as const
/**
 * Serves reading the list of reservations as well as writing them, so all three calls are posts
 * under the same right.
 */
const book = { verb: 'post', right: 'tableReservations.view' } as const

/**
 * Names no field, so whatever the client sends is kept. Changing or deleting also needs the id,
 * from which the document's key is built.
 */
const record = field.openObject({})
const storedRecord = field.openObject({ id: field.id })

/** 0: reserved, 1: the guests are there, higher: over. */
const isOpen = ({ status }: { status: number }) => status <= 1

/**
 * Shared by creating and updating. A booking sent without a status counts as reserved and
 * therefore has its rooms checked.
 */
const bookingFields = {
  status: field.orElse(field.wholeNumber(0, 3), 0),
  checkInDate: field.time,
  checkOutDate: field.time,
  roomsInfo: z.array(field.openObject({ roomId: field.id })).min(1, 'Please choose a room.')
}
type Booking = z.output<z.ZodObject<typeof bookingFields>>
type BookingDocument = Booking & StoredDocument & { id: number }

/**
 * Numbers run separately for each type, and the key is made of both: booking 12 becomes
 * roomTrans_12 with refBookingId "12". The key and id stand after the sent fields, so values sent
 * under those names have no effect.
 */
async function create({ maindb }: CallContext, type: string, fields: object) {
  const id = await maindb.nextNumber(type)
  const document = { ...fields, _id: `${type}_${id}`, id, ...(type === 'roomTrans' && { refBookingId: String(id) }) }
  maindb.put(document)
  return document
}

/**
 * Lays the sent fields over the stored ones, so a field that is not sent keeps its value. Deleting
 * is such a change too: the record stays with its mark, and a later change to it is refused.
 */
async function change({ maindb }: CallContext, type: string, { id, ...fields }: { id: number; deleted?: '1' }) {
  const stored = await maindb.get(`${type}_${id}`)
  if (!stored || stored.deleted) refuse('This record was deleted in the meantime.')
  const document = { ...stored, ...fields }
  maindb.put(document)
  return document
}

/**
 * The name goes into the address and the type into the key: "Extra" with "addOn" gives
 * hotel/createExtra, which stores addOn_1, addOn_2 and so on.
 */
const recordCalls = (name: string, type: string): RestCalls => ({
  [`hotel/create${name}`]: restCall({
    ...manage,
    input: record,
    answer: (context, sent) => create(context, type, sent)
  }),
  [`hotel/update${name}`]: restCall({
    ...manage,
    input: storedRecord,
    answer: (context, sent) => change(context, type, sent)
  }),
  [`hotel/delete${name}`]: restCall({
    ...manage,
    input: storedRecord,
    // Passes on only the id and the mark, so other fields sent along with a deletion don't alter
    // the record.
    answer: (context, { id }) => change(context, type, { id, deleted: '1' })
  })
})

const spanOf = ({ checkInDate: start, checkOutDate: end }: Booking): Span => ({ start, end })

/**
 * Refuses a booking if one of its rooms is in another open booking at an overlapping time. An
 * update passes its own id, or the booking would collide with its stored self; a new booking has
 * none, so it is compared with all.
 */
async function checkRoomsFree({ maindb }: CallContext, booking: Booking, id?: number): Promise<void> {
  checkSpan(spanOf(booking), id === undefined)
  // A booking that is over, with status 2 or 3, holds no room, so it can be saved whatever else is
  // booked.
  if (!isOpen(booking)) return
  const others = (await maindb.list<BookingDocument>('roomTrans')).filter(
    other => other.id !== id && isOpen(other) && overlaps(spanOf(other), spanOf(booking))
  )
  // If overlapping bookings hold rooms 1 and 2, a request for 2 and 3 is refused and names room 2.
  // The first taken room in the request's order is reported.
  const taken = others.flatMap(({ roomsInfo }) => roomsInfo.map(({ roomId }) => roomId))
  const room = booking.roomsInfo.find(({ roomId }) => taken.includes(roomId))
  if (room) refuse(`Room ${room.roomId} is booked for this time.`)
}

export const hotel: RestCalls = {
  ...recordCalls('Tarrif', 'tariff'),
  ...recordCalls('Room', 'room'),
  ...recordCalls('Extra', 'addOn'),
  'hotel/createRooms': restCall({
    ...manage,
    input: z.array(record).min(1),
    async answer(context, rooms) {
      const created = []
      // One after the other, so the ids rise in the order in which the rooms were sent.
      for (const room of rooms) created.push(await create(context, 'room', room))
      return created
    }
  }),
  'hotel/updateSettings': restCall({
    ...manage,
    input: record,
    // The fixed key comes last and wins over a sent one, so there is a single settings document.
    // The stored settings are not merged in; the client has to send them in full.
    answer: ({ maindb }, settings) => maindb.put({ ...settings, _id: 'tkHotelSettings_1' })
  }),

  'hotel/createReservation': restCall({
    ...book,
    input: field.openObject(bookingFields),
    async answer(context, booking) {
      // Has to come first, because create writes without looking at other bookings.
      await checkRoomsFree(context, booking)
      return create(context, 'roomTrans', booking)
    }
  }),
  'hotel/updateReservation': restCall({
    ...book,
    input: field.openObject({ ...bookingFields, id: field.id }),
    async answer(context, booking) {
      await checkRoomsFree(context, booking, booking.id)
      return change(context, 'roomTrans', booking)
    }
  }),
  'hotel/getAllReservations': restCall({ ...book, answer: ({ maindb }) => maindb.list('roomTrans') })
}
