/*
 * Pairs what is sent with what is answered when employees are created, changed or deleted.
 * Creating and changing share `person`, but creating needs the password twice, while a change may
 * leave both out.
 */
import { z } from 'zod'
import { any, fields, flag, map, nothing, optional, record, text, typed, type PromisedCalls } from '../promises'

/**
 * Two levels of names, with anything below. A new employee sends it in a list of exactly one, a
 * change sends it bare.
 */
const permissionMap = map(map(any))

const person = {
  name: text,
  profile: text,
  person_id: typed,
  first_name: text,
  last_name: text,
  gender: text,
  email: text,
  phone_number: typed,
  address_1: text,
  address_2: optional(text),
  city: text,
  state: text,
  zip: text,
  country: text,
  comments: text
}

const saved = record({ ok: optional(flag) })

/** Changes are "employees/anna". */
export const employees: PromisedCalls = {
  'POST employees/': [{ ...person, password: text, password_again: text, roles: z.tuple([permissionMap]) }, saved],
  /** The whole document with the edits. Without a password the present one stays. */
  'PUT employees/': [
    {
      ...person,
      ...fields('_id _rev APP_TYPE deleted'),
      password: optional(text),
      password_again: optional(text),
      roles: permissionMap
    },
    saved
  ],
  'DELETE employees/': [nothing, record({ message: any })],

  'GET EmployeesRestApiCntrlr/getEmployeeGrantDetails4loyalityRestApi': [any, any]
}
