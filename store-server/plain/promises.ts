/**
 * The pieces that the contract with a store server is written with. A call is a row: its verb and REST key, what it
 * takes, and what its answer holds.
 *
 *   'POST sales/updateUnit': [{ line: number, unitId: number }, sale],
 *   'GET sales/getSalesRestApi': [nothing, sale]
 *
 * What is named must be there, unless it is `optional`. A field that no row names does not exist.
 */
import { z } from 'zod'

export type Row = readonly [takes: z.core.$ZodLooseShape | z.ZodType | typeof nothing, answers: z.ZodType]
export type PromisedCalls = Record<`${'GET' | 'POST' | 'PUT' | 'DELETE'} ${string}`, Row>

/** Neither a body nor a query. */
export const nothing = 'nothing'

/** Whatever the store server likes: the client may not read it. */
export const unread = z.unknown().transform(() => ({}))

export const any = z.any()
export const text = z.string()
/** Of a field that is stored in a bill, where fields are told apart by ";". */
export const billText = text.regex(/^[^;]*$/, 'holds a ";"')
export const number = z.number()
export const flag = z.boolean()
/** A number or a text, as the store server gave it. */
export const id = z.union([number, text])
export const isoTime = z.iso.datetime()
/** Figures that one screen sends as a number, another one as it was typed. */
export const typed = z.union([text, number])
/** Numbers of a query travel as texts. */
export const digits = z.string().regex(/^-?\d+(\.\d+)?$/, 'is no number')

export const optional = <Value extends z.ZodType>(value: Value) => value.optional()
export const list = <Entry extends z.ZodType>(entry: Entry) => z.array(entry)
/** A record whose keys are data, such as item ids. */
export const map = <Entry extends z.ZodType>(entry: Entry) => z.record(z.string(), entry)
/** What it does not name is taken away from an answer or a stored document, and is a breach where it is sent. */
export const record = <Shape extends z.core.$ZodLooseShape>(shape: Shape) => z.object(shape)
/** A record that a client sends. One more field is a breach. */
export const exactly = <Shape extends z.core.$ZodLooseShape>(shape: Shape) => z.strictObject(shape)
/** Fields of one kind, a blank between their names. Each may be absent. */
export const fields = (names: string, kind: z.ZodType = any) =>
  Object.fromEntries(names.match(/\S+/g)!.map(name => [name, kind.optional()] as const))
