import { expect, it } from 'vitest'
import { findPersons, searchable } from './personSearch'

const person = (person_id: number, first_name: string, last_name: string, phone_number: string, more = {}) =>
  searchable({
    _id: `customer_${person_id}`,
    person_id,
    first_name,
    last_name,
    phone_number,
    visitors: 0,
    spreadMedium: '-',
    ...more
  })

const everybody = [
  person(1, 'Sanjay', 'Rao', '9800000001', { email: 'anil@example.com' }),
  person(2, 'Anna', 'Nair', '9800000002', { company_name: 'Green Basket', spreadMedium: 'sms' }),
  person(3, 'Mary Ann', 'Das', '0044123', { visitors: 7 }),
  person(9800, 'Zoya', 'Khan', '', { otpVerified: true })
]

it.each([
  ['', ['Sanjay', 'Anna', 'Mary Ann', 'Zoya']],
  ['  ANNA n', ['Anna']],
  ['nair', ['Anna']],
  // Names that begin with it come before those that hold it.
  ['an', ['Anna', 'Sanjay', 'Mary Ann', 'Zoya']],
  // A phone number comes before a customer number with the same digits.
  ['9800', ['Sanjay', 'Anna', 'Zoya']],
  ['004', ['Mary Ann']],
  ['basket', ['Anna']],
  ['anil@', ['Sanjay']],
  ['sms', ['Anna']],
  ['true', ['Zoya']],
  ['customer_2', ['Anna']],
  ['undefined', []],
  ['nobody', []]
])('"%s" finds %j', (typed, names) => {
  expect(findPersons(everybody, typed).map(({ first_name }) => first_name)).toEqual(names)
})
