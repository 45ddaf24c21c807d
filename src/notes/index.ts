/*
 * Offers the notes service and controller to the program, and merges the service's type into
 * `Services`.
 */
import type { ServicesOf } from '../core/services'
import { NotesCntrlr } from './NotesCntrlr'
import { notesDataSvc } from './notesDataSvc'

export const services = { notesDataSvc }

export const controllers = { NotesCntrlr }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
