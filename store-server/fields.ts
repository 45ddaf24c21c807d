/**
 * The pieces that the input of a call is described with: `z.object({ item: field.id, note: field.optionalText })`.
 * Forms send numbers as text, texts as numbers and "nothing" in three ways; a query has texts only.
 * These pieces take all that, so the same ones serve for a body and for a query.
 */
import { z } from 'zod'

/** Beyond these, sums lose their cents; no shop comes near them. */
const MOST_MONEY = 1e10
const MOST_QUANTITY = 1e7
const LONGEST_TEXT = 10_000
/** The end of the year 9999. */
const LATEST_TIME_MS = 253_402_300_799_999

const isBlank = (value: unknown) => value === undefined || value === null || value === ''

/** May be absent, null or "": all three read as absent. */
export const optional = <Schema extends z.ZodType>(schema: Schema) =>
  z.preprocess(value => (isBlank(value) ? undefined : value), schema.optional()).optional()

/** Absent, null or "" reads as `fallback`. */
export const orElse = <Schema extends z.ZodType>(schema: Schema, fallback: z.output<Schema>) =>
  optional(schema).transform(value => value ?? structuredClone(fallback))

/** For fields that are stored as the form had them: an emptied one stays "". */
export const orBlank = <Schema extends z.ZodType>(schema: Schema) =>
  z.preprocess(value => (value === null ? '' : value), z.union([z.literal(''), schema])).optional()

const fromText = (value: unknown) => (typeof value === 'string' && value.trim() !== '' ? Number(value) : value)

/** In a query a record travels as its JSON text. What is no JSON is left for the schema to refuse. */
export function fromJson(text: unknown): unknown {
  try {
    return JSON.parse(String(text))
  } catch {
    return text
  }
}

/** `message` replaces the general words for whatever is wrong with the value. */
export const number = (min: number, max: number, message?: string) =>
  z.preprocess(fromText, z.number(message).min(min, message).max(max, message))

export const wholeNumber = (min: number, max: number, message?: string) =>
  z.preprocess(fromText, z.int(message).min(min, message).max(max, message))

/** The number of a document, a line or a person. */
export const id = wholeNumber(0, Number.MAX_SAFE_INTEGER)
export const money = number(0, MOST_MONEY)
export const signedMoney = number(-MOST_MONEY, MOST_MONEY)
export const quantity = number(0, MOST_QUANTITY)
export const signedQuantity = number(-MOST_QUANTITY, MOST_QUANTITY)
export const percent = number(0, 100, 'The percent must be a number from 0 to 100.')

const fromNumber = (value: unknown) => (typeof value === 'number' && Math.abs(value) < 1e21 ? String(value) : value)

/** Has to be sent, but may be empty. */
export const text = z.preprocess(fromNumber, z.string().max(LONGEST_TEXT))

/** "" when it is not sent. */
export const optionalText = orElse(text, '')

/** Trimmed; `message` is the refusal when nothing is left. */
export const filledText = (message?: string) =>
  z.preprocess(fromNumber, z.string(message).trim().min(1, message).max(LONGEST_TEXT))

/** Every object has a "constructor" already, and writing to its "__proto__" changes all others. */
const isFree = (name: string) => !(name in Object.prototype)

/** A text that names an entry of a record, such as a stock key. */
export const key = text.refine(isFree)

/** The same for a name that a person gives. */
export const filledKey = (message?: string) => filledText(message).refine(isFree, 'Please choose another name.')

const FLAGS = new Map<unknown, boolean>([
  ['true', true],
  [1, true],
  ['1', true],
  ['false', false],
  [0, false],
  ['0', false]
])

export const flag = z.preprocess(value => FLAGS.get(value) ?? value, z.boolean())

/** A moment, sent in ms or as an ISO text; it is read in ms. */
export const time = z.preprocess(
  value => (typeof value === 'string' ? Number(value) || Date.parse(value) : value),
  z.number('This is no date.').min(0, 'This is no date.').max(LATEST_TIME_MS, 'This is no date.')
)

/** A date that is kept as the text that was sent. */
export const dateText = text.refine(date => !Number.isNaN(Date.parse(date)), 'This is no date.')

/** A record whose keys are ids, such as an item's prices by unit. */
export const byId = <Schema extends z.ZodType>(entry: Schema) => z.record(z.string().regex(/^\d+$/), entry)

/** `z.object` drops every field that it doesn't name. This keeps them, but for those that steer the database. */
export function openObject<Shape extends z.ZodRawShape>(shape: Shape) {
  const isKept = (name: string) => Object.hasOwn(shape, name) || !(name.startsWith('_') || name === 'deleted')
  const withoutSteering = (value: unknown) =>
    isRecord(value) ? Object.fromEntries(Object.entries(value).filter(([name]) => isKept(name))) : value
  return z.preprocess(withoutSteering, z.looseObject(shape))
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
