/** Rooms, tariffs and bookings of a lodging: the calls that change them, and lists that follow them. */
import type { Services } from '../core/services'
import { call, restClient, wholeReply, type HttpReply, type RestClient } from '../common/restClient'
import type { DocumentCollection } from '../store-link/databases/documentCollection'
import type { StoredDocument } from '../store-link/databases/storedDocument'

interface Room extends StoredDocument {
  /**
   * Compared with `roomId` by strict equality, so 2 and '2' are different rooms.
   */
  id: number | string
  /** In memory only: the bookings that hold the room, by their status. */
  zero?: string[]
  one?: string[]
}

interface Booking extends StoredDocument {
  /** 0 or 1 while it is open. */
  status: number
  /**
   * Several booking documents may share this value; the rooms list it once.
   */
  refBookingId: string
  roomsInfo: { roomId: number | string }[]
}

/**
 * Resolves with the reply. `createTarrif` is written out below because it goes without that
 * option.
 */
const post = (name: string) =>
  call<object | void, HttpReply>('POST', `hotel/${name}`, { resolves: 'reply', fails: wholeReply })

/**
 * The keys become the methods of the service through `restClient`.
 */
const calls = {
  createTarrif: call<object, unknown>('POST', 'hotel/createTarrif', { fails: wholeReply }),
  updateTarrif: post('updateTarrif'),
  deleteTarrif: post('deleteTarrif'),
  createRooms: post('createRooms'),
  createRoom: post('createRoom'),
  updateRoom: post('updateRoom'),
  deleteRoom: post('deleteRoom'),
  createExtra: post('createExtra'),
  updateExtra: post('updateExtra'),
  deleteExtra: post('deleteExtra'),
  createReservation: post('createReservation'),
  updateReservation: post('updateReservation'),
  getAllReservations: post('getAllReservations'),
  updateSettings: post('updateSettings')
}

export interface HotelSvc extends RestClient<typeof calls> {
  tariffCollections: DocumentCollection<StoredDocument>
  addOnTariffCollections: DocumentCollection<StoredDocument>
  roomCollections: DocumentCollection<Room>
  /** The open ones. */
  reservationCollections: DocumentCollection<Booking>
  settingsCollections: DocumentCollection<StoredDocument>
}

/**
 * Changes go out through the calls, and the lists follow from the documents. Rooms and bookings
 * may arrive in either order: a new room looks through the bookings, and a changed booking brings
 * all rooms up to date.
 */
export function hotelSvc(services: Services): HotelSvc {
  const { pouchChangesEventHelper: lists } = services

  /** Made anew from the bookings, so that one that moved to another room has left this one. */
  function listBookings(room: Room, goneId?: string): void {
    // `goneId` keeps a removed booking out of the result whether or not the list still holds it.
    const holding = bookings.list.filter(
      ({ _id, roomsInfo }) => _id !== goneId && roomsInfo.some(({ roomId }) => roomId === room.id)
    )
    // The set removes repeats: two bookings of status 1 for one room, both with the reference
    // 'B7', give `one: ['B7']`.
    const idsWith = (status: number) => [
      ...new Set(holding.filter(booking => booking.status === status).map(({ refBookingId }) => refBookingId))
    ]
    Object.assign(room, { zero: idsWith(0), one: idsWith(1) })
  }

  const tariffCollections = lists.initCollection2('tariff')
  const addOnTariffCollections = lists.initCollection2('addOn')
  // The callback reads `bookings`, which is declared below, so it must not run before both
  // collections exist.
  const rooms = lists.initCollection2<Room>('room', { postProcessing: (_id, room) => listBookings(room) })
  const bookings: DocumentCollection<Booking> = lists.initCollection2<Booking>('roomTrans', {
    // True for a booking that is no longer open, for example with status 2.
    pop: ({ status }) => status !== 0 && status !== 1,
    postProcessing(id, _booking, isRemoved) {
      // Goes through all rooms, as the booking no longer names a room that it has left.
      for (const room of rooms.list) listBookings(room, isRemoved ? id : undefined)
      // The rooms were changed in place without a document of their own arriving, so their version
      // is raised by hand.
      rooms.raiseVersion()
    }
  })

  return {
    ...restClient(services, calls),
    tariffCollections,
    addOnTariffCollections,
    roomCollections: rooms,
    reservationCollections: bookings,
    settingsCollections: lists.initCollection2('tkHotelSettings')
  }
}
