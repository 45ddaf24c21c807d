/*
 * Pins what stored sale and purchase lines come to, singly and in carts, and how amounts are
 * rounded and dates shown or turned into keys. One set of services, with two decimals and a
 * day-first date format, serves all the tests. The computing methods write results back onto the
 * lines they get, so the tests pass copies of the stored ones and look both at the returned money
 * and at what was left on the lines.
 */
import { expect, it } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'
import type { ComputedPurchaseLine, ComputedSaleLine } from './computeUtils'
import type { RateBuckets } from './money/rateBuckets'
import { MARCH_5, TEA, TEA_BOUGHT } from '../../test/harness/storedTransactions'

const { appState, computeUtils } = createTestServices()
appState.mergedConfigurationsData = {
  numberFormat: { decimalDigits: 2 },
  dateTime: { dateformat: 'DD-MM-YYYY', timeformat: 'HH:mm' }
}

const GST = TEA.itemTaxList

// Each row changes some fields of the tea line and gives the share of the bill discount.
// Unchanged, the line comes to 236 with 18% tax inside: 236 / 1.18 = 200, tax 36, and 200 - 140 =
// 60 profit. A bill discount of 10% leaves 180, and 180 * 1.18 = 212.4. With share 0 only the
// line's own 5% counts: 190 * 1.18 = 224.2. The charge of 10% adds 20 and its tax of 5% adds 1, so
// 220 + 37 = 257.
it.each<[string, Partial<ComputedSaleLine>, number, object]>([
  [
    'tax in the price',
    {},
    1,
    {
      priceWithoutDiscount: 200,
      taxes: { CGST: 18, SGST: 18, IGST: 0, CESS: 0, Total: 36 },
      total: 236,
      cost: 140,
      profit: 60
    }
  ],
  [
    'a null among the taxes',
    { itemTaxList: JSON.parse(`[null, ${JSON.stringify(GST).slice(1)}`) as typeof GST },
    1,
    { total: 236, profit: 60 }
  ],
  ['tax on the price', { bSPTaxInclusive: false, sellingPrice: 100 }, 1, { priceWithoutDiscount: 200, total: 236 }],
  ['a share of the bill discount', { gDiscountPercent: 10 }, 1, { discountAmt: 20, subTotal: 180, total: 212.4 }],
  ['the bill discount left out', { gDiscountPercent: 10, discount_percent: 5 }, 0, { discountAmt: 10, total: 224.2 }],
  [
    'discounts that came as texts',
    { gDiscountPercent: '10' as never, discount_percent: '5' as never },
    1,
    { discountPercent: 15 }
  ],
  [
    'taxes of certain items',
    { itemTaxList: [...GST, { name: 'CESS', percent: 12, item_id: 4 }] },
    1,
    { totalTaxPercent: 18, total: 236 }
  ],
  [
    'a charge and its tax',
    { chargesList: [{ percent: 10 }], chargesTaxList: [{ percent: '5' }] },
    1,
    { chargesAmt: 20, subTotal: 220, tax: 37, total: 257 }
  ],
  ['no taxes at all', { itemTaxList: {}, sellingPrice: 50 }, 1, { total: 100, tax: 0 }]
])('computes a sale line with %s', (_what, line, share, money) => {
  const computed: [string, unknown][] = Object.entries(computeUtils.computeItem({ ...TEA, ...line }, share))
  // Single lines keep all their decimals, so numbers are rounded here before they are compared.
  // Objects such as `taxes` pass through unchanged.
  expect(Object.fromEntries(computed.map(([name, value]) => [name, computeUtils.mathRoundOf(value)]))).toMatchObject(
    money
  )
})

it.each([
  ['round', 21],
  ['upward', 21],
  ['downward', 20],
  ['none', 20.6],
  [undefined, 20.6]
])('rounds only the totals of a cart, its bill by the method "%s"', (method, total) => {
  const plain = { ...TEA, itemTaxList: [], bSPTaxInclusive: false, purchasePrice: 0.333, quantity_purchased: 1 }
  const lines: ComputedSaleLine[] = [
    { ...plain, sellingPrice: 10.2 },
    { ...plain, sellingPrice: 10.4 }
  ]
  // The lines add up to 20.6, and the method changes only `total`. The cost is rounded after
  // adding: 0.333 + 0.333 = 0.666 gives 0.67, where lines rounded first would give 0.66.
  expect(computeUtils.computeCart(lines, method)).toMatchObject({
    total,
    cost: 0.67,
    subTotal: 20.6,
    totalItems: 2,
    globalDiscountInfo: { amt: 0, percent: 0 }
  })
  expect(lines[0]).toMatchObject({ cost: 0.333, computations: { total: 10.2, totalWithTax: 10.2 } })
})

it('does not tax the charges of a line in a cart as it taxes its goods', () => {
  const lines: ComputedSaleLine[] = [{ ...TEA, chargesList: [{ percent: 10 }] }]
  // Goods 200, their tax 36 and the charge 20 make 256. Taxing the charge at 18% as well would
  // give 259.6.
  expect(computeUtils.computeCart(lines).total).toBe(256)
  expect(lines[0].computations!.totalWithTax).toBeCloseTo(256)
})

// The line's own 10% takes 70 off 700. On the taxable amount, the bill's 10% is also reckoned from
// 700, which leaves 560. On the total it is reckoned from the remaining 630, which leaves 567. Tax
// of 18% comes on top.
it.each([
  ['none', undefined, { subTotal: 630, tax: 113.4, total: 743.4 }],
  ['on the taxable amount', { method: 'onTaxable', percent: 10 }, { subTotal: 560, tax: 100.8, total: 660.8 }],
  ['on the total', { method: 'onTotal', percent: 10 }, { subTotal: 567, tax: 102.06, total: 669.06 }]
])('takes a bill discount off purchases: %s', (_what, billDiscount, money) => {
  const lines: ComputedPurchaseLine[] = [{ ...TEA_BOUGHT, bPPTaxInclusive: false, discount: 10 }]
  const cart = computeUtils.computePurchaseCart(lines, undefined, billDiscount)
  expect(cart).toMatchObject({
    ...money,
    discountAmt: 70,
    cost: 0,
    profit: 0,
    chargesAmt: 0,
    totalWithoutCharges: 0,
    discount: 0
  })
  expect(cart.taxes.Total).toBeCloseTo(money.tax)
  // This figure leaves the bill discount out, so it is the same in all three rows: 630 * 1.18.
  expect(lines[0].computations!.totWithTaxNoGD).toBeCloseTo(743.4)
})

it('adds lines up by their GST rate', () => {
  const buckets: RateBuckets = {}
  const half = computeUtils.computeItem({ ...TEA }, 1, buckets)
  computeUtils.computeItem({ ...TEA, itemTaxList: [{ name: 'IGST', percent: 18 }] }, 1, buckets)
  computeUtils.computeItem({ ...TEA, itemTaxList: [{ name: 'VAT', percent: 18 }] }, 1, buckets)
  expect(half.taxForExport).toEqual({ 18: { 'CGST-9': 18, 'SGST-9': 18 } })
  // CGST and SGST of 9 each share the rate 18 with an IGST of 18, so two lines of 200 meet in one
  // bucket. The VAT line is computed but joins no bucket.
  expect(buckets).toEqual({ 18: { subTotal: 400, total: 472, taxes: { 'CGST-9': 18, 'SGST-9': 18, 'IGST-18': 36 } } })
})

// Halves go upward, below zero too, so -0.125 becomes -0.12. In binary arithmetic 2.675 * 100 is
// exactly 267.5, while 1.005 * 100 falls just short of 100.5, hence the 1. Text comes back as it
// is.
it.each([
  [2.345, 2.35],
  [2.675, 2.68],
  [1.005, 1],
  [-0.125, -0.12],
  ['7', '7']
])('rounds %s to %s', (value, rounded) => {
  expect(computeUtils.mathRoundOf(value)).toBe(rounded)
})

it.each([
  [MARCH_5, '05-03-2026 10:07'],
  [String(MARCH_5), '05-03-2026 10:07'],
  [new Date(MARCH_5), '05-03-2026 10:07'],
  ['2026-03-05', '05-03-2026 00:00'],
  ['', ''],
  ['no date', ''],
  [undefined, '']
])('shows %s as "%s"', (date, text) => {
  expect(computeUtils.getFormattedDateTimeForReportDisplay(date)).toBe(text)
  // The date alone is the part before the blank. For the empty text the split gives the empty text
  // again.
  expect(computeUtils.getFormattedDateForReportDisplay(date)).toBe(text.split(' ')[0])
})

it('keys views by whole seconds of a date value, and finds the edges of a day', () => {
  const { getEndOfDayDateFormat, getFormattedDateForQuery, getStartOfDayDateFormat } = computeUtils
  // The 999 ms are cut off, not rounded up to the next second.
  expect(getFormattedDateForQuery(new Date(MARCH_5 + 999), 1)).toBe(MARCH_5)
  expect(getFormattedDateForQuery('', 1)).toBe('')
  // The day edge 0 moves nothing here, as the settings don't ask for reports by whole days: the
  // key stays close to the present moment.
  expect(Date.now() - Number(getFormattedDateForQuery(undefined, 0, true))).toBeLessThan(2000)
  // A day ends 1 ms before the next local midnight, so neighbouring days never share an instant.
  expect([getStartOfDayDateFormat(MARCH_5), getEndOfDayDateFormat(MARCH_5)]).toEqual([
    new Date(2026, 2, 5).getTime(),
    new Date(2026, 2, 6).getTime() - 1
  ])
})
