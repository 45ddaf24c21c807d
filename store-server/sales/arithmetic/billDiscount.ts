import type { SaleLineMoney } from '../../../src/transactions/money/saleLine'

export interface BillDiscount {
  value: number
  /** True: `value` is a percent. */
  bPercent: boolean
}

export type DiscountMethod = 'onTotal' | 'onTaxable'

export interface SharedDiscount {
  /** Of the whole bill. */
  percent: number
  /** For each line, in percent of its full price: the form in which devices read it. */
  shares: number[]
}

const allOf = (lines: SaleLineMoney[], amount: (line: SaleLineMoney) => number) =>
  Math.abs(lines.reduce((sum, line) => sum + amount(line), 0))

/** What a percent of the bill is a percent of. */
export const discountBase = (method: DiscountMethod, lines: SaleLineMoney[]): number =>
  allOf(lines, line => (method === 'onTotal' ? line.totalWithoutCharges + line.tax : line.priceWithoutDiscount))

/**
 * "onTotal" takes the discount off what the customer would pay, "onTaxable" off the full prices before tax. Together,
 * the discounts of the lines and of the bill are never more than the price.
 */
export function shareDiscount(discount: BillDiscount, method: DiscountMethod, lines: SaleLineMoney[]): SharedDiscount {
  const onTotal = method === 'onTotal'
  const left = allOf(lines, line => line.totalWithoutCharges + (onTotal ? line.tax : 0))
  const base = discountBase(method, lines)
  const percent = discount.bPercent ? discount.value : base && (Math.min(discount.value, left) * 100) / base

  const addsToLineDiscounts = !onTotal && lines.every(line => line.discountPercent + percent <= 100)
  const partOfLeft = left && Math.min(1, (base * percent) / 100 / left)
  const shares = lines.map(line => (addsToLineDiscounts ? percent : partOfLeft * (100 - line.discountPercent)))
  return { percent, shares }
}
