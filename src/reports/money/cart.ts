/** What the lines of a stored transaction come to. Lines are added up unrounded; only the totals are rounded. */
import type { TaxAmounts } from '../transactions/fieldOrders'

export type RoundOff = (value: number, method?: string) => number

export interface ComputedCart {
  cost: number
  priceWithoutDiscount: number
  discountAmt: number
  chargesAmt: number
  totalWithoutCharges: number
  subTotal: number
  tax: number
  /** By name, with `Total`. */
  taxes: TaxAmounts
  total: number
  profit: number
  totalItems: number
}

const ROUNDED = ['cost', 'priceWithoutDiscount', 'discountAmt', 'chargesAmt', 'totalWithoutCharges', 'subTotal', 'tax', 'profit'] as const

type LineMoney = { quantity: number; total: number; taxes: TaxAmounts } & Partial<Pick<ComputedCart, (typeof ROUNDED)[number]>>

/** `roundOfMethod` is that of the transaction, for its total. */
export function cartMoney(lines: LineMoney[], roundOff: RoundOff, roundOfMethod?: string): ComputedCart {
  const sum = (amount: (line: LineMoney) => number | undefined) => lines.reduce((total, line) => total + Number(amount(line) ?? 0), 0)
  const rounded = Object.fromEntries(ROUNDED.map(name => [name, roundOff(sum(line => line[name]), 'none')]))
  return {
    ...(rounded as Pick<ComputedCart, (typeof ROUNDED)[number]>),
    taxes: sumOfTaxes(lines),
    total: roundOff(sum(line => line.total), roundOfMethod),
    totalItems: sum(line => line.quantity)
  }
}

function sumOfTaxes(lines: LineMoney[]): TaxAmounts {
  const sums: TaxAmounts = {}
  for (const { taxes } of lines) {
    for (const [name, amount] of Object.entries(taxes)) sums[name] = (sums[name] ?? 0) + amount
  }
  return sums
}
