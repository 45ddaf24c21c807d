import { any, fields, id, number, optional, record, text, type PromisedCalls } from '../promises'
import { person } from './customers'

/** Sent also where they are empty. */
const NEVER_ABSENT = `first_name last_name agency_name gender email phone_number address_1 address_2 city state zip country
  comments`

const supplier = {
  ...person,
  ...Object.fromEntries(NEVER_ABSENT.match(/\S+/g)!.map(name => [name, text])),
  account_number: id,
  /** A new supplier begins as the blank record that the store server serves, whatever that holds. */
  ...fields('loyalty loyaltyPnts lastTS tags nickName')
}

/** With `error` the store server has refused. */
const saved = record({
  error: optional(text),
  message: optional(text),
  data: optional(record({ id: number, name: text }))
})

export const suppliers: PromisedCalls = {
  'POST suppliers/create': [{ supplier: record({ ...supplier, person_id: text.length(0) }) }, saved],
  'PUT suppliers/update': [{ supplier: record({ ...supplier, person_id: number }) }, saved],
  /** Any answer but the text "OK" is a refusal. */
  'DELETE suppliers/delete': [{ supplier: record({ person_id: number }) }, any]
}
