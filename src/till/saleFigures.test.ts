/*
 * Checks how the gap between the items and the total of a sale is named: discount, rounding or
 * charges.
 */
import { expect, it } from 'vitest'
import { emptySale } from '../cart/serverSale'
import { billFigures, changesOfTotal } from './saleFigures'

it('tells the discount on the bill from its rounding', () => {
  const sale = { ...emptySale(), noTaxNoDiscountNoCharges: 200.4, totalNoSpotDiscount: 200.4 }
  expect(changesOfTotal({ ...sale, total: 200.4 })).toEqual([])
  expect(changesOfTotal({ ...sale, total: 201 }).map(({ label }) => label)).toEqual(['Items', 'Round Off'])
  // The named parts give 200.4 - 50 = 150.4, so 0.6 of the total of 151 is rounding and the other
  // -50 is the discount.
  const discounted = { ...sale, discount: 50, appliedDiscount: { amt: 50, percent: 24.95 }, total: 151 }
  expect(changesOfTotal(discounted)).toEqual([
    { label: 'Items', amount: 200.4 },
    { label: 'On-Bill Discount', amount: expect.closeTo(-50) as number },
    { label: 'Round Off', amount: expect.closeTo(0.6) as number }
  ])
})

it('calls no charge a rounding where the store server does not name its charges', () => {
  // 340 + 17 = 357 leaves 17 of 374 unnamed, too much for a rounding.
  const sale = { ...emptySale(), noTaxNoDiscountNoCharges: 340, totalTax: 17, totalNoSpotDiscount: 357, total: 374 }
  expect(changesOfTotal(sale).at(-1)).toEqual({ label: 'Charges', amount: 17 })
  expect(billFigures(sale).at(-2)).toEqual({ label: 'Charges:', amount: 17 })
})
