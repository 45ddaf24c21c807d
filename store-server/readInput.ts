import type { z } from 'zod'
import { refuse } from './refusal'

/** What was sent, as the schema makes it; the first thing wrong with it is refused in words. */
export function readInput<Schema extends z.ZodType>(schema: Schema, sent: unknown): z.output<Schema> {
  const result = schema.safeParse(sent, { error: inWords })
  return result.success ? result.data : refuse(result.error.issues[0].message)
}

/** No form comes near it. What copies a record calls itself for each level, and would fail at some thousands. */
const DEEPEST = 100
/** More would keep all tills waiting for minutes. */
const MOST_RECORDS = 100_000

/** To be called before anything else is done with what was sent. */
export function checkAmount(sent: unknown): void {
  let records = 0
  const check = (value: unknown, level: number) => {
    if (typeof value !== 'object' || value === null) return
    if (level > DEEPEST) refuse('The request has too many records within records.')
    if (++records > MOST_RECORDS) refuse(`The request has more than ${MOST_RECORDS} records. Send them in parts.`)
    for (const inner of Object.values(value)) check(inner, level + 1)
  }
  check(sent, 1)
}

const KINDS: Record<string, string> = {
  string: 'a text',
  number: 'a number',
  int: 'a whole number',
  boolean: 'yes or no',
  array: 'a list'
}

/** Only for schemas without a message of their own. It never repeats the value, which may be a password. */
function inWords(issue: z.core.$ZodRawIssue): string {
  const field = issue.path?.findLast(step => typeof step === 'string' && !/^\d+$/.test(step))
  return `${field ? `"${asWords(String(field))}"` : 'The request'} ${fault(issue)}.`
}

/** Forms call "defaultSalesDiscount" the default sales discount. A sheet's columns, such as "MRP", are words already. */
const asWords = (name: string) =>
  /^[A-Z]/.test(name)
    ? name
    : name
        .replace(/([a-z\d])([A-Z])/g, '$1 $2')
        .replaceAll('_', ' ')
        .trim()
        .toLowerCase()

function fault(issue: z.core.$ZodRawIssue): string {
  if (issue.input === undefined || issue.input === null || issue.input === '') return 'is missing'
  switch (issue.code) {
    case 'invalid_type':
      return `must be ${KINDS[issue.expected] ?? 'a record'}`
    case 'too_small':
      return hasLength(issue.origin) ? 'is too short' : `can't be below ${issue.minimum}`
    case 'too_big':
      return hasLength(issue.origin) ? 'is too long' : `can't be above ${issue.maximum}`
    case 'invalid_value':
      return `must be ${issue.values.map(value => `"${String(value)}"`).join(' or ')}`
    default:
      return 'is not valid'
  }
}

const hasLength = (origin: string) => ['string', 'array'].includes(origin)
