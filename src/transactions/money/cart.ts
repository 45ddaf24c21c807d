/** What the lines of a stored transaction come to. Lines are added up unrounded; only the totals are rounded. */
import { partDecimals } from '../../common/numbers/decimals'
import { roundOff, roundTo } from '../../common/numbers/rounding'
import type { TaxAmounts } from '../documents/fieldOrders'
import type { SaleLineMoney } from './saleLine'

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

/** `digits` and `roundOfMethod` are those of the transaction, for its total. */
export function cartMoney(lines: LineMoney[], digits: number, roundOfMethod?: string): ComputedCart {
  const round = roundTo(partDecimals(digits))
  const sum = (amount: (line: LineMoney) => number | undefined) =>
    lines.reduce((total, line) => total + Number(amount(line) ?? 0), 0)
  const rounded = Object.fromEntries(ROUNDED.map(name => [name, round(sum(line => line[name]))]))
  return {
    ...(rounded as RoundedSums),
    taxes: sumOfTaxes(lines),
    total: roundOff(
      sum(line => line.total),
      roundOfMethod,
      digits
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
