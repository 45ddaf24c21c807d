import { expect, it } from 'vitest'
import type { SaleLine } from '../sales/openSale/openSale'
import { without } from './kotLines'

it('a unit with a number stands on a bill once, though it was put there and on a KOT; other goods are added up', () => {
  const phone = { name: 'Phone', quantity: 1, is_serialized: true, serialnumber: 'S1' } as SaleLine
  const tea = { name: 'Tea', quantity: 1 } as SaleLine
  expect(without([phone, tea, phone, tea], [])).toMatchObject([phone, { ...tea, quantity: 2 }])
})
