import { expect, it } from 'vitest'
import { withDifference } from './withDifference'

const salt = { item_id: 'salt', quantity: 1, unit: 'g' }
const rice = { item_id: 'rice', quantity: 5 }
const oil = { item_id: 'oil', quantity: 2 }

it.each<{ what: string; opened: unknown; present: unknown; edited: unknown; saved: unknown }>([
  {
    what: 'fields of the same record',
    opened: { price: 139, names: { short: 'A' } },
    present: { price: 159, names: { short: 'A', long: 'Apple' } },
    edited: { price: 139, names: { short: 'B' } },
    saved: { price: 159, names: { short: 'B', long: 'Apple' } }
  },
  {
    what: 'a field that one has emptied',
    opened: { phone: '98', mail: 'a@b.in' },
    present: { phone: '98' },
    edited: { mail: 'a@b.in' },
    saved: {}
  },
  { what: 'a list to which each has added', opened: [1], present: [1, 2], edited: [1, 3], saved: [1, 2, 3] },
  { what: 'a list from which one has removed', opened: [1, 2], present: [1, 2, 3], edited: [2], saved: [2, 3] },
  { what: 'what both have added', opened: [1], present: [1, 2], edited: [1, 2], saved: [1, 2] },
  {
    what: 'entries with an id of their own',
    opened: [salt, rice],
    present: [{ ...salt, unit: 'Kg' }, rice, oil],
    edited: [{ ...salt, quantity: 3 }],
    saved: [{ ...salt, quantity: 3, unit: 'Kg' }, oil]
  },
  {
    what: 'rows of one table',
    opened: [{ max: 5, percent: 5 }, { percent: 18 }],
    present: [{ max: 9, percent: 5 }, { percent: 18 }],
    edited: [{ max: 5, percent: 6 }, { percent: 12 }],
    saved: [{ max: 9, percent: 6 }, { percent: 12 }]
  },
  { what: 'an order that nobody else has touched', opened: [1, 2], present: [1, 2], edited: [2, 1], saved: [2, 1] }
])('keeps the changes of both: $what', ({ present, opened, edited, saved }) => {
  expect(withDifference(present, opened, edited)).toEqual(saved)
})
