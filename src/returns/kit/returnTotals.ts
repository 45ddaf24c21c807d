/** What the chosen lines come to, by the rules of the bill that they are from. */
import type { Services } from '../../core/services'
import type {
  FoundPurchase,
  FoundPurchaseLine,
  FoundRecord,
  FoundSale,
  FoundSaleLine
} from '../../return-lookup/foundRecords'
import type { ReturnLine, ReturnTotals } from '../../return-lookup/returnDataClass'
import { isSale } from '../returnSides'

/** Leaves each line's own figures on it, with the discount on the bill. */
export const returnTotals = (services: Services, found: FoundRecord, lines: ReturnLine[]): ReturnTotals =>
  isSale(found)
    ? salesComputeCart(services, found, lines as FoundSaleLine[])
    : purchaseComputeCart(services, found, lines as FoundPurchaseLine[])

function salesComputeCart({ computeUtils, utilsSvc }: Services, sale: FoundSale, lines: FoundSaleLine[]): ReturnTotals {
  const { globalDiscountInfo: discount, round_off_method } = sale.sales_info
  const cart = computeUtils.computeCart(lines, round_off_method, 1)
  // Without a discount the difference would be the round-off alone.
  if (!discount.percent) return cart
  const copies = lines.map(line => ({ ...line }))
  const undiscounted = computeUtils.computeCart(copies, undefined, 0)
  const key = discount.discountMethod === 'onTaxable' ? 'subTotal' : 'total'
  const amt = utilsSvc.numberRoundOffFormat(undiscounted[key] - cart[key], 'none')
  return { ...cart, globalDiscountInfo: { percent: discount.percent, amt } }
}

function purchaseComputeCart(
  { computeUtils }: Services,
  purchase: FoundPurchase,
  lines: FoundPurchaseLine[]
): ReturnTotals {
  const { discount } = purchase.receivings_info
  const cart = computeUtils.computePurchaseCart(lines, undefined, discount)
  if (typeof discount !== 'object') return cart
  return { ...cart, globalDiscountInfo: { percent: discount.percent, amt: discount.amount } }
}
