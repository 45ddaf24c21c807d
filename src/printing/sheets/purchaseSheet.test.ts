import { expect, it } from 'vitest'
import { shopOnPaper } from '../paper/shopOnPaper'
import { purchaseSheet } from './purchaseSheet'

const shop = shopOnPaper({ currencySymbol: { value: '₹' }, numberFormat: { decimalDigits: 2 } })

it.each([
  ['its tax', 118, 18, ['IGST (included) ₹18', 'Total: ₹118']],
  ['a discount', 59, 9, ['On-Bill Discount: ₹-59', 'IGST (included) ₹9', 'Total: ₹59']]
])('the figures of a purchase with %s lead from the sub total to the total', (_name, total, IGST, rows) => {
  const { totals = [] } = purchaseSheet({ totalNoGlobalDiscount: 118, taxes: { IGST }, total }, shop)
  expect(totals.map(({ label, value }) => `${label} ${value}`)).toEqual(['Sub total: ₹118', ...rows, 'Change Due ₹0'])
})
