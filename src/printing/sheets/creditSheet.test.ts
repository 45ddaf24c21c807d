import { expect, it } from 'vitest'
import { shopOnPaper } from '../paper/shopOnPaper'
import { printedCreditSheet } from './creditSheet'

it('the printed receipt of a paid debt has all decimals of the shop', () => {
  const shop = shopOnPaper({ currencySymbol: { value: 'KD ' }, numberFormat: { decimalDigits: 3 } })
  const payment = {
    balanceCredit: 862.414,
    paidAmount: 100.005,
    currentCreditAmt: 762.409,
    payments: { Cash: 100.005 }
  }
  const { totals = [] } = printedCreditSheet(payment, shop)
  expect(totals.map(({ value }) => value)).toEqual(['KD 862.414', 'KD 100.005', 'KD -100.005', 'KD 762.409'])
})
