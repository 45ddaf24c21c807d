import { z } from 'zod'
import { PERSON_FIELDS } from '../documents/persons'
import { any, exactly, number, optional, record, text, type PromisedCalls } from '../promises'

const NEVER_ABSENT = {
  first_name: text,
  last_name: text,
  account_number: z.union([number, text]),
  agency_name: text,
  gender: z.enum(['0', '1', '']),
  email: text,
  phone_number: text,
  address_1: text,
  address_2: text,
  city: text,
  state: text,
  zip: text,
  country: text,
  comments: text
}

/** With `error` the store server has refused. */
const saved = record({
  error: optional(text),
  message: optional(text),
  data: optional(record({ id: number, name: text }))
})

export const suppliers: PromisedCalls = {
  'POST suppliers/create': [
    { supplier: exactly({ ...PERSON_FIELDS, ...NEVER_ABSENT, person_id: z.literal('') }) },
    saved
  ],
  /** The whole record, with what was emptied. */
  'PUT suppliers/update': [
    {
      supplier: exactly({
        ...PERSON_FIELDS,
        ...NEVER_ABSENT,
        person_id: number,
        _id: text,
        _rev: optional(text)
      })
    },
    saved
  ],
  /** Any answer but the text "OK" is a refusal. */
  'DELETE suppliers/delete': [{ supplier: exactly({ person_id: number }) }, any]
}
