import type { SaleLineMoney } from '../../../src/transactions/money/saleLine'

export interface BillDiscount {
  value: number
  /** True: `value` is a percent. */
  bPercent: boolean
}

export type DiscountMethod = 'onTotal' | 'onTaxable'

interface SharedDiscount {
  /** Of the whole bill. */
  percent: number
  /** For each line, in percent of its full price: the form in which devices read it. */
  shares: number[]
}

/**
 * "onTotal" takes the discount off what the customer would pay, "onTaxable" off the full prices before tax.
 * Line discounts and bill discount together never pay the customer.
 */
export function shareDiscount(discount: BillDiscount, method: DiscountMethod, lines: SaleLineMoney[]): SharedDiscount {
  const onTotal = method === 'onTotal'
  const all = (amount: (line: SaleLineMoney) => number) => Math.abs(lines.reduce((sum, line) => sum + amount(line), 0))
  const left = all(line => line.totalWithoutCharges + (onTotal ? line.tax : 0))
  const base = onTotal ? left : all(line => line.priceWithoutDiscount)
  const percent = discount.bPercent ? discount.value : base && (Math.min(discount.value, left) * 100) / base

  const addsToLineDiscounts = !onTotal && lines.every(line => line.discountPercent + percent <= 100)
  const partOfLeft = left && Math.min(1, (base * percent) / 100 / left)
  const shares = lines.map(line => (addsToLineDiscounts ? percent : partOfLeft * (100 - line.discountPercent)))
  return { percent, shares }
}
