/** The calls of a lodging. No screen of this client makes them; the records are the store server's own. */
import { any, list, type PromisedCalls } from '../promises'

export const lodging: PromisedCalls = {
  'POST hotel/createTarrif': [any, any],
  'POST hotel/updateTarrif': [any, any],
  'POST hotel/deleteTarrif': [any, any],
  'POST hotel/createRooms': [list(any), any],
  'POST hotel/createRoom': [any, any],
  'POST hotel/updateRoom': [any, any],
  'POST hotel/deleteRoom': [any, any],
  'POST hotel/createExtra': [any, any],
  'POST hotel/updateExtra': [any, any],
  'POST hotel/deleteExtra': [any, any],
  'POST hotel/createReservation': [any, any],
  'POST hotel/updateReservation': [any, any],
  'POST hotel/getAllReservations': [any, any],
  'POST hotel/updateSettings': [any, any]
}
