/** What the lines of a stored transaction come to. Lines are added up unrounded; only the totals are rounded. */
import type { TaxAmounts } from '../documents/fieldOrders'
import type { SaleLineMoney } from './saleLine'

export type RoundOff = (value: number, method?: string) => number

const ROUNDED = [
  'cost',
  'priceWithoutDiscount',
  'discountAmt',
  'chargesAmt',
  'totalWithoutCharges',
  'subTotal',
  'tax',
  'profit'
] as const

type RoundedSums = Pick<SaleLineMoney, (typeof ROUNDED)[number]>

/** Purchases have no costs, charges and profits: they are 0. */
export type ComputedCart = RoundedSums & Pick<SaleLineMoney, 'taxes' | 'total'> & { totalItems: number }

type LineMoney = Partial<RoundedSums> & Pick<SaleLineMoney, 'quantity' | 'taxes' | 'total'>

/** `roundOfMethod` is that of the transaction, for its total. */
export function cartMoney(lines: LineMoney[], roundOff: RoundOff, roundOfMethod?: string): ComputedCart {
  const sum = (amount: (line: LineMoney) => number | undefined) =>
    lines.reduce((total, line) => total + Number(amount(line) ?? 0), 0)
  const rounded = Object.fromEntries(
    ROUNDED.map(name => [
      name,
      roundOff(
        sum(line => line[name]),
        'none'
      )
    ])
  )
  return {
    ...(rounded as RoundedSums),
    taxes: sumOfTaxes(lines),
    total: roundOff(
      sum(line => line.total),
      roundOfMethod
    ),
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
