/*
 * Checks the money arithmetic of a sale from priced lines to tax breakups. Small builders fill in
 * a plain line and plain terms, so an example states just what differs from them; `saleAmounts`
 * turns both into amounts, and `taxBreakups` groups the amounts of its lines by tax, rate and HSN
 * code. Fixed examples pin exact figures, while sales drawn from a seeded generator check that
 * lines, taxes and totals still add up when no figure is known beforehand. The tests share
 * constants but no changing state, so they can run in any order.
 */
import { describe, expect, it } from 'vitest'
import { taxBreakups } from '../../../src/transactions/money/breakups'
import { roundTo, sum } from '../../../src/common/numbers/rounding'
import { saleAmounts, type PricedLine, type SaleAmounts, type SaleTerms } from './saleAmounts'

const GST_18 = [{ name: 'GST', percent: 18 }]
const GST_5 = [{ name: 'GST', percent: 5 }]
/**
 * The rate follows from the price of one unit. The ranges leave a gap between 1000 and 1001: the
 * slab example below puts 1000.4 into it and expects 5 %, which is 50.02.
 */
const CLOTHES = {
  taxName: 'GST',
  rates: [
    { min: 0, max: 1000, percent: 5 },
    { min: 1001, max: 99999, percent: 12 }
  ]
}

/**
 * One unit at 100 with 18 % on top, 118 to pay. `changes` is spread last and so wins; a line taxed
 * by a slab has to pass `taxes: []` as well, or the GST of 18 % stays on it.
 */
const line = (changes: Partial<PricedLine>): PricedLine => ({
  quantity: 1,
  price: 100,
  bSPTaxInclusive: false,
  discount: 0,
  discountBy: 'percent',
  taxes: GST_18,
  ...changes
})
/**
 * A local sale in money with two decimals, without round-off. The sums checked on random sales
 * rely on that `none`: a rounded-off total would no longer be taxable plus tax.
 */
const terms = (changes: Partial<SaleTerms> = {}): SaleTerms => ({
  bLocalTax: true,
  discountMethod: 'onTotal',
  roundOffMethod: 'none',
  decimalDigits: 2,
  ...changes
})
const percentOff = (value: number) => ({ value, bPercent: true })
const amountOff = (value: number) => ({ value, bPercent: false })
/**
 * Together exactly 100, or 118 with tax. A third of a paisa rounds to nothing on each line, so a
 * discount of 0.01 shows whether the bill as a whole still becomes 117.99.
 */
const threeThirds = [line({ price: 33.33 }), line({ price: 33.33 }), line({ price: 33.34 })]

interface Example {
  name: string
  lines: PricedLine[]
  terms?: Partial<SaleTerms>
  /**
   * Just the fields named here are compared. Amounts of single lines are left out, and have tests
   * of their own further down.
   */
  gives: Partial<Omit<SaleAmounts, 'lines'>>
}

/**
 * Figures are worked out by hand. For 36 off a bill of 236, the customer pays 200; the tax inside
 * is 200 × 18 / 118 = 30.51, which leaves 169.49 taxable. For the returned sale, −78.67 less 10 %
 * is −70.80, and "upward" goes away from zero to −71, as it would for the sale itself.
 */
const examples: Example[] = [
  { name: 'tax on top of the price', lines: [line({ quantity: 2 })], gives: { taxable: 200, tax: 36, total: 236 } },
  {
    name: 'tax inside the price',
    lines: [line({ quantity: 2, price: 118, bSPTaxInclusive: true })],
    gives: { fullPrice: 200, taxable: 200, tax: 36, total: 236 }
  },
  {
    name: 'a price with tax that does not divide evenly is still what the customer pays',
    lines: [line({ price: 99.99, bSPTaxInclusive: true })],
    gives: { taxable: 84.73, tax: 15.26, total: 99.99 }
  },
  {
    name: 'interstate: one tax, the same amount',
    lines: [line({ quantity: 2 })],
    terms: { bLocalTax: false },
    gives: { taxable: 200, tax: 36, total: 236 }
  },
  {
    name: 'several rates and an untaxed line',
    lines: [line({}), line({ taxes: GST_5, price: 40 }), line({ taxes: [], price: 10 })],
    gives: { taxable: 150, tax: 20, total: 170 }
  },
  {
    name: 'cess beside GST',
    lines: [line({ taxes: [...GST_18, { name: 'CESS', percent: 2 }] })],
    gives: { tax: 20, total: 120 }
  },
  {
    name: 'the bill is rounded once, not its lines: 3 × 0.336 is 1.01, not 1.02',
    lines: [line({ price: 0.336, taxes: [] }), line({ price: 0.336, taxes: [] }), line({ price: 0.336, taxes: [] })],
    gives: { taxable: 1.01, total: 1.01 }
  },
  {
    name: 'nor its taxes: twice 9.0045 is 18.01',
    lines: [line({ price: 100.05 })],
    gives: { taxable: 100.05, tax: 18.01, total: 118.06 }
  },
  {
    name: 'weighed goods',
    lines: [line({ quantity: 0.755, price: 89.9, taxes: GST_5 })],
    gives: { taxable: 67.87, tax: 3.4, total: 71.27 }
  },
  {
    name: 'line discount in percent',
    lines: [line({ quantity: 2, discount: 12.5 })],
    gives: { fullPrice: 200, lineDiscount: 25, taxable: 175, tax: 31.5, total: 206.5 }
  },
  {
    name: 'half a coin of a line discount: the full price is still the marked one',
    lines: [line({ price: 7.5, discount: 5 })],
    gives: { fullPrice: 7.5, lineDiscount: 0.37, taxable: 7.13 }
  },
  {
    name: 'line discount as an amount off each unit',
    lines: [line({ quantity: 4, discount: 5, discountBy: 'value' })],
    gives: { lineDiscount: 20, taxable: 380, total: 448.4 }
  },
  {
    name: 'an amount off a price with tax lowers the bill by that amount',
    lines: [line({ price: 118, bSPTaxInclusive: true, discount: 18, discountBy: 'value' })],
    gives: { lineDiscount: 18, total: 100, taxable: 84.74, tax: 15.26 }
  },
  {
    name: 'bill discount on the total, in percent',
    lines: [line({ quantity: 2 })],
    terms: { billDiscount: percentOff(10) },
    gives: { totalBeforeBillDiscount: 236, billDiscount: 23.6, taxable: 180, tax: 32.4, total: 212.4 }
  },
  {
    name: 'bill discount on the total, as an amount',
    lines: [line({ quantity: 2 })],
    terms: { billDiscount: amountOff(36) },
    gives: { billDiscount: 36, billDiscountPercent: 3600 / 236, total: 200, tax: 30.51, taxable: 169.49 }
  },
  {
    name: 'bill discount on the taxable amount',
    lines: [line({ quantity: 2 })],
    terms: { billDiscount: percentOff(10), discountMethod: 'onTaxable' },
    gives: { billDiscount: 20, taxable: 180, tax: 32.4, total: 212.4 }
  },
  {
    name: 'bill discount beside a line discount: both off the full price',
    lines: [line({ quantity: 2, discount: 50 })],
    terms: { billDiscount: percentOff(10), discountMethod: 'onTaxable' },
    gives: { fullPrice: 200, lineDiscount: 100, billDiscount: 20, taxable: 80, total: 94.4 }
  },
  {
    name: 'discounts never pay the customer',
    lines: [line({ discount: 60 })],
    terms: { billDiscount: percentOff(60), discountMethod: 'onTaxable' },
    gives: { billDiscount: 40, taxable: 0, tax: 0, total: 0 }
  },
  {
    name: 'a bill discount of one paisa over three lines',
    lines: threeThirds,
    terms: { billDiscount: amountOff(0.01) },
    gives: { totalBeforeBillDiscount: 118, billDiscount: 0.01, total: 117.99 }
  },
  {
    name: 'round off upward',
    lines: [line({ price: 10.2, taxes: [] }), line({ price: 10.1, taxes: [] })],
    terms: { roundOffMethod: 'upward' },
    gives: { taxable: 20.3, total: 21 }
  },
  {
    name: 'round off downward',
    lines: [line({ price: 20.9, taxes: [] })],
    terms: { roundOffMethod: 'downward' },
    gives: { total: 20 }
  },
  {
    name: 'round off to the nearest',
    lines: [line({ price: 10.2, taxes: [] }), line({ price: 10.3, taxes: [] })],
    terms: { roundOffMethod: 'round' },
    gives: { total: 21 }
  },
  { name: 'no round-off', lines: [line({ price: 20.6, taxes: [] })], gives: { total: 20.6 } },
  {
    name: 'money with three decimals',
    lines: [line({ price: 1.2345, taxes: GST_5 })],
    terms: { decimalDigits: 3 },
    gives: { taxable: 1.234, tax: 0.062, total: 1.296 }
  },
  {
    name: 'money without decimals',
    lines: [line({ price: 99, taxes: GST_5 })],
    terms: { decimalDigits: 0 },
    gives: { taxable: 99, tax: 5, total: 104 }
  },
  {
    name: 'a returned sale mirrors the sale',
    lines: [line({ quantity: -2, price: 33.335 })],
    terms: { billDiscount: percentOff(10), roundOffMethod: 'upward' },
    gives: { totalBeforeBillDiscount: -78.67, billDiscount: -7.87, total: -71 }
  },
  {
    name: 'a slab taxes by the price of one unit after its discount',
    lines: [
      line({ price: 1000.4, taxes: [], slab: CLOTHES }),
      line({ price: 1001, taxes: [], slab: CLOTHES }),
      line({ price: 1100, taxes: [], slab: CLOTHES }),
      line({ price: 1100, discount: 10, taxes: [], slab: CLOTHES })
    ],
    gives: { tax: 50.02 + 120.12 + 132 + 49.5 }
  },
  {
    name: 'an empty cart',
    lines: [],
    terms: { billDiscount: percentOff(10) },
    gives: { billDiscount: 0, billDiscountPercent: 10, total: 0 }
  }
]

describe('the amounts of a sale', () => {
  it.each(examples)('$name', ({ lines, terms: changes, gives }) => {
    // Numbers are matched without tolerance, so a trace of binary fractions in a result fails the
    // example.
    expect(saleAmounts(lines, terms(changes))).toMatchObject(gives)
  })

  // Each row has to bring the unit to 960, below the limit of 1000, so that 5 % applies and not
  // the 12 % of the marked price. For 252 off the bill: 1200 with 5 % is 1260, less 252 is 1008,
  // which is 960 plus 48. In the last row 1080 with 5 % is 1134, less 126 again 1008.
  it.each<[string, Partial<PricedLine>, Partial<SaleTerms>]>([
    ['20 % off the line', { discount: 20 }, {}],
    ['240 off the line', { discount: 240, discountBy: 'value' }, {}],
    ['20 % off the bill', {}, { billDiscount: percentOff(20) }],
    ['20 % off the taxable bill', {}, { billDiscount: percentOff(20), discountMethod: 'onTaxable' }],
    ['240 off the taxable bill', {}, { billDiscount: amountOff(240), discountMethod: 'onTaxable' }],
    ['252 off the bill, with the lower tax', {}, { billDiscount: amountOff(252) }],
    ['10 % off the line and as much off the bill', { discount: 10 }, { billDiscount: amountOff(126) }]
  ])('a shirt of 1200 costs the same with %s', (_discount, changes, saleTerms) => {
    const shirt = line({ price: 1200, taxes: [], slab: CLOTHES, ...changes })
    expect(saleAmounts([shirt], terms(saleTerms))).toMatchObject({ taxable: 960, tax: 48, total: 1008 })
  })

  it('takes a slab by the price to the last coin, whatever binary fractions leave of it', () => {
    // The price of 1000 lies both in the range 0 to 1000 at 5 % and in this one at 12 %, and the
    // narrow one is expected to win. A unit price of a hair less than 1000 would miss it and give
    // a tax of 50.
    const slab = { taxName: 'GST', rates: [...CLOTHES.rates, { min: 1000, max: 1000, percent: 12 }] }
    const shirt = line({ price: 1200, discount: 200, discountBy: 'value', taxes: [], slab })
    expect(saleAmounts([shirt], terms())).toMatchObject({ taxable: 1000, tax: 120 })
  })

  it('gives the odd coin to a line that was rounded, never to a plain price', () => {
    // The sum 30.667 is shown as 30.67, but the lines rounded singly give 30.66. The missing 0.01
    // goes to 0.334, which lost more by rounding than 0.333; 10 and 20 lost nothing and stay as
    // they are.
    const prices = [10, 0.334, 20, 0.333]
    const { lines } = saleAmounts(
      prices.map(price => line({ price, taxes: [] })),
      terms()
    )
    expect(lines.map(({ total }) => total)).toEqual([10, 0.34, 20, 0.33])
  })

  it('adds up, for any mix of prices, discounts and taxes, and shares GST equally', () => {
    const round = roundTo(2)
    for (let seed = 1; seed <= 400; seed++) {
      const { lines, terms: saleTerms } = randomSale(seed)
      const sale = saleAmounts(lines, saleTerms)
      // All lines of one sale get the same code here, whatever their rates; the checks below read
      // only `taxes` and `taxDetailed`.
      const breakups = taxBreakups(
        sale.lines.map(amounts => ({ ...amounts, hsn: String(seed % 3) })),
        round
      )
      const total = (amounts: number[]) => sum(amounts, round)
      sale.lines.forEach((amounts, index) => {
        expect(total([amounts.taxable, ...amounts.taxes.map(tax => tax.amount)])).toBe(amounts.total)
        const { bSPTaxInclusive, discount, price, quantity } = lines[index]
        // With tax inside, the marked price is what the customer would pay before discounts;
        // otherwise it is the full price before tax.
        const marked = bSPTaxInclusive ? total([amounts.totalBeforeBillDiscount, amounts.discount]) : amounts.fullPrice
        // Lines without a discount are left out, because one may carry the odd coin: 0.334 became
        // 0.34 above, which is not its own rounding.
        if (discount) expect(marked).toBe(round(quantity * price))
      })
      expect(total(sale.lines.map(amounts => amounts.total))).toBe(sale.total)
      expect(total([sale.taxable, sale.tax])).toBe(sale.total)
      expect(total(Object.values(breakups.taxes))).toBe(sale.tax)
      expect(total(Object.values(breakups.taxDetailed).map(rate => rate.taxable))).toBe(sale.taxable)
      // An odd paisa can't be halved: 0.05 becomes 0.03 and 0.02. The difference is rounded first,
      // since binary fractions could lift it slightly above 0.01. The defaults serve rates and
      // sales without GST.
      for (const { CGST = 0, SGST = 0 } of [breakups.taxes, ...Object.values(breakups.taxDetailed)])
        expect(Math.abs(round(CGST - SGST))).toBeLessThanOrEqual(0.01)
      // Holds because `randomSale` draws no negative quantities; a returned sale would fail it.
      expect(sale.lines.every(amounts => amounts.taxable >= 0 && amounts.total >= amounts.taxable)).toBe(true)
      // On the taxable amount the discount comes off before tax, so the bill falls by more than
      // the discount: 10 % of 200 is 20, yet 236 becomes 212.4.
      if (saleTerms.discountMethod === 'onTotal')
        expect(total([sale.totalBeforeBillDiscount, -sale.billDiscount])).toBe(sale.total)
    }
  })
})

describe('tax breakups', () => {
  // Codes are put back by position, so this needs `saleAmounts` to return its lines in the order
  // given.
  const breakupsOf = (lines: (PricedLine & { hsn: string })[], bLocalTax = true) =>
    taxBreakups(
      saleAmounts(lines, terms({ bLocalTax })).lines.map((amounts, index) => ({ ...amounts, hsn: lines[index].hsn })),
      roundTo(2)
    )

  it('lists a local sale by name, rate and HSN code', () => {
    // At 18 %, 150 gives 27, or 13.5 for each half; at 5 %, 100 gives 2.5 each, together 16.
    // `taxDetailed` is keyed by the whole rate, the other lists by the half. Unlike the examples
    // above, `toEqual` also fails on an extra entry.
    expect(
      breakupsOf([
        { ...line({}), hsn: '8517' },
        { ...line({ price: 50 }), hsn: '8517' },
        { ...line({ taxes: GST_5 }), hsn: '0902' }
      ])
    ).toEqual({
      taxes: { CGST: 16, SGST: 16 },
      taxesWithPercents: { 'CGST 9%': 13.5, 'SGST 9%': 13.5, 'CGST 2.5%': 2.5, 'SGST 2.5%': 2.5 },
      taxNames: { CGST: 'CGST', SGST: 'SGST' },
      taxDetailed: { 18: { taxable: 150, CGST: 13.5, SGST: 13.5 }, 5: { taxable: 100, CGST: 2.5, SGST: 2.5 } },
      hsnTaxes: {
        8517: { taxable: 150, CGST: { 9: 13.5 }, SGST: { 9: 13.5 } },
        '0902': { taxable: 100, CGST: { 2.5: 2.5 }, SGST: { 2.5: 2.5 } }
      }
    })
  })

  it('keeps one HSN code apart by rate when it is sold at two', () => {
    const { hsnTaxes } = breakupsOf(
      [
        { ...line({ taxes: GST_5 }), hsn: '6109' },
        { ...line({}), hsn: '6109' }
      ],
      false
    )
    // The rate joins the key only when a code occurs at several; in the test before, each code had
    // one rate and stayed plain. A sale that is not local has the whole tax as IGST.
    expect(hsnTaxes).toEqual({
      '6109 (5%)': { taxable: 100, IGST: { 5: 5 } },
      '6109 (18%)': { taxable: 100, IGST: { 18: 18 } }
    })
  })
})

/** The same sale for the same seed. */
function randomSale(seed: number): { lines: PricedLine[]; terms: SaleTerms } {
  // The seed must not be 0: the state would stay 0 and every draw with it.
  let state = seed * 7919
  // Gives whole numbers from 0 to `limit` − 1. The product stays far below 2^53, so it is exact.
  // Each call moves the state on, so adding or reordering draws changes the sales of all seeds.
  const upTo = (limit: number) => (state = (state * 48271) % 2147483647) % limit
  // One to twelve lines, with quantities from 0.001 to 5000, prices from 0 to 999.99 and discounts
  // from 0 to 100 %. Free lines and fully discounted ones can thus occur.
  const lines = Array.from({ length: 1 + upTo(12) }, () =>
    line({
      quantity: (1 + upTo(5000)) / [1, 10, 1000][upTo(3)],
      price: upTo(100000) / 100,
      bSPTaxInclusive: upTo(2) === 0,
      discount: upTo(10001) / 100,
      taxes: [GST_5, GST_18, [], [...GST_18, { name: 'CESS', percent: 1.25 }]][upTo(4)]
    })
  )
  // About a third of the sales have no bill discount. An amount can be more than a small bill
  // comes to, which tests that totals stop at 0.
  const billDiscount = upTo(3) ? { value: upTo(10001) / 100, bPercent: upTo(2) === 0 } : undefined
  return { lines, terms: terms({ billDiscount, discountMethod: upTo(2) ? 'onTotal' : 'onTaxable' }) }
}
