import { expect, it } from 'vitest'
import { roundOff } from '../common/numbers/rounding'
import { refundOf } from './refundOf'

it.each([
  // Four pieces of 10.50 each in a shop that rounds to whole numbers
  { method: 'round', price: 10.5, pieces: 4, refunds: [11, 11, 11, 9] },
  { method: 'downward', price: 10.5, pieces: 4, refunds: [10, 10, 10, 12] },
  { method: 'upward', price: 0.4, pieces: 5, refunds: [1, 1, 0, 0, 0] },
  { method: 'none', price: 10.5, pieces: 2, refunds: [10.5, 10.5] }
])(
  'refunds a whole bill that comes back piece by piece, rounded by "$method"',
  ({ method, price, pieces, refunds }) => {
    const rounded = (amount: number) => roundOff(amount, method, 2)
    const settled = (total: number) => ({ header: { total }, payments: [] })
    const given: number[] = []
    while (given.length < pieces) {
      const bill = { ...settled(rounded(price * pieces)), returns: given.map(settled) }
      given.push(refundOf({ worth: rounded(price), bill, isLast: given.length === pieces - 1 }))
    }
    expect(given).toEqual(refunds)
  }
)

it('keeps what was paid for the delivery', () => {
  const bill = { header: { total: 150, deliveryCharge: 40 }, payments: [], returns: [] }
  expect(refundOf({ worth: 110, bill, isLast: true })).toBe(110)
})
