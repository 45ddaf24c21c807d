/** What the chosen lines come to, by the rules of the bill that they are from. */
import { roundFinely, sum } from '../../common/numbers/rounding'
import type { Services } from '../../core/services'
import type {
  AnyLine,
  FoundPurchase,
  FoundPurchaseLine,
  FoundRecord,
  FoundSale,
  FoundSaleLine
} from '../../return-lookup/foundRecords'
import { lineQuantities } from '../../return-lookup/lineQuantities'
import { refundOf } from '../../return-lookup/refundOf'
import type { ReturnLine, ReturnTotals } from '../../return-lookup/returnDataClass'
import { isSale, linesOf, settledBill } from '../returnSides'

/** Leaves each line's own figures on it, with the discount on the bill. */
export function returnTotals(services: Services, found: FoundRecord, lines: ReturnLine[]): ReturnTotals {
  const totals = isSale(found)
    ? salesComputeCart(services, found, lines as FoundSaleLine[])
    : purchaseComputeCart(services, found, lines as FoundPurchaseLine[])
  const { inBaseUnits } = lineQuantities(services)
  const countOf = (all: AnyLine[]) => sum(all.map(inBaseUnits), roundFinely)
  const total = refundOf({
    worth: totals.total,
    bill: settledBill(found),
    isLast: countOf(lines) === countOf(linesOf(found))
  })
  return { ...totals, total }
}

function salesComputeCart({ computeUtils }: Services, sale: FoundSale, lines: FoundSaleLine[]): ReturnTotals {
  const { globalDiscountInfo: discount, round_off_method, total } = sale.sales_info
  const cart = computeUtils.computeCart(lines, round_off_method, 1, total)
  // Without a discount the difference would be the round-off alone.
  if (!discount.percent) return cart
  const copies = lines.map(line => ({ ...line }))
  const undiscounted = computeUtils.computeCart(copies, undefined, 0, total)
  const key = discount.discountMethod === 'onTaxable' ? 'subTotal' : 'total'
  const amt = roundFinely(undiscounted[key] - cart[key])
  return { ...cart, globalDiscountInfo: { percent: discount.percent, amt } }
}

function purchaseComputeCart(
  { computeUtils }: Services,
  purchase: FoundPurchase,
  lines: FoundPurchaseLine[]
): ReturnTotals {
  const { discount, total } = purchase.receivings_info
  const cart = computeUtils.computePurchaseCart(lines, undefined, discount, total)
  if (typeof discount !== 'object') return cart
  return { ...cart, globalDiscountInfo: { percent: discount.percent, amt: discount.amount } }
}
