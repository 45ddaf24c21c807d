/*
 * Checks how many decimals `billDecimals` finds for stored one-line bills, whatever the shop's
 * setting of today. Header and line share the same taxes and total, so the cases differ only in
 * quantity, subtotal and half tax.
 */
import { expect, it } from 'vitest'
import type { SaleDoc } from '../documents/transDoc'
import { billDecimals } from './billDecimals'

/** Cups of tea at 10, with 5 % in it. Each tax is half of it. */
const teas = (quantity_purchased: number, subtotal: number, half: number) => {
  const taxes = { CGST: half, SGST: half, IGST: 0, CESS: 0, Total: 2 * half }
  const itemTaxList = ['CGST', 'SGST'].map(name => ({ name, percent: 2.5 }))
  const total = subtotal + 2 * half
  const line = { quantity_purchased, sellingPrice: 10, bSPTaxInclusive: true, itemTaxList, taxes, total }
  return { sales_info: { subtotal, taxes, total }, sale_items: [line], payments: [] } as unknown as SaleDoc
}

// In the first case 10 / 1.05 is 9.5238, which rounds to 9.52, and 2.5 % of it to 0.24: with both
// halves that is 10 again.
it.each([
  ['one, with coins in its taxes', teas(1, 9.52, 0.24), 0, 2],
  ['one, from when each tax was a whole number', teas(1, 10, 0), 0, 0],
  ['the same in a shop that has decimals now', teas(1, 10, 0), '2', 0],
  ['21, whose taxes come to whole numbers', teas(21, 200, 5), 0, 2],
  ['one, from a shop with one decimal', teas(1, 9.6, 0.2), 2, 1],
  ['one, stored before it was rounded', teas(1, 9.5238095238, 0.238095238), 2, 2],
  ['one, from a shop with three', teas(1, 9.524, 0.238), 2, 3]
])('%s', (_name, bill, today, decimals) => {
  expect(billDecimals(bill, today)).toBe(decimals)
})
