/*
 * Works out the money of one purchase line from its unit's price, its own discount, its taxes and
 * the discount on the bill. The price is first freed of tax, then the line's discount comes off,
 * then the bill's, and the tax is taken from what is left. Nothing is rounded on the way, so
 * callers have to round.
 */
import type { PurchaseDiscount, PurchaseLine, TaxAmounts } from '../documents/fieldOrders'
import { percentOf, priceWithoutTax, taxAmounts, totalPercent } from './rates'

/** What of a line decides its money. */
export type PricedPurchaseLine = Pick<
  PurchaseLine,
  'item_id' | 'quantity_purchased' | 'unitId' | 'unitsInfo' | 'bPPTaxInclusive'
> &
  Partial<Pick<PurchaseLine, 'discount' | 'itemTaxList'>>

/** None of it is rounded. */
export interface PurchaseLineMoney {
  quantity: number
  itemId: number
  purchasePrice: number
  discount: PurchaseLine['discount']
  discountPercent: number
  priceWithoutDiscount: number
  /** What the line's own discount takes off. */
  discountAmt: number
  /** Without tax. */
  subTotal: number
  /** The same without the discount on the bill. */
  subTotalWithoutGD: number
  tax: number
  /** By name, with `Total`. */
  taxes: TaxAmounts
  totalTaxPercent: number
  total: number
}

export function purchaseLineMoney(
  line: PricedPurchaseLine,
  billDiscount?: PurchaseDiscount | number
): PurchaseLineMoney {
  const { item_id: itemId, quantity_purchased: quantity, itemTaxList, discount = 0 } = line
  // The entry of the line's unit must exist: reading the price from a missing one throws.
  const { purchasePrice } = line.unitsInfo[line.unitId ?? '']
  const totalTaxPercent = totalPercent(itemTaxList)
  // A discount that is no number counts as 0.
  const discountPercent = Number(discount) || 0

  const priceWithoutDiscount =
    quantity * (line.bPPTaxInclusive ? priceWithoutTax(purchasePrice, totalTaxPercent) : purchasePrice)
  const discountAmt = percentOf(discountPercent, priceWithoutDiscount)
  const subTotalWithoutGD = priceWithoutDiscount - discountAmt
  const { subTotal, total } = afterBillDiscount(
    { priceWithoutDiscount, discountPercent, subTotalWithoutGD, totalTaxPercent },
    billDiscount
  )
  const tax = percentOf(totalTaxPercent, subTotal)

  return {
    quantity,
    itemId,
    purchasePrice,
    discount,
    discountPercent,
    priceWithoutDiscount,
    discountAmt,
    subTotal,
    subTotalWithoutGD,
    tax,
    taxes: { ...taxAmounts(itemTaxList, subTotal), Total: tax },
    totalTaxPercent,
    total
  }
}

type Discounted = Pick<
  PurchaseLineMoney,
  'priceWithoutDiscount' | 'discountPercent' | 'subTotalWithoutGD' | 'totalTaxPercent'
>

/** On the taxable amount both discounts add up; on the total the second is taken off what the first has left. */
function afterBillDiscount(
  line: Discounted,
  billDiscount?: PurchaseDiscount | number
): { subTotal: number; total: number } {
  // A bill discount that is a plain number has no method, so it leaves the line as it is.
  const { method, percent = 0 } = typeof billDiscount === 'object' ? billDiscount : {}
  const withTax = (subTotal: number) => ({ subTotal, total: subTotal + percentOf(line.totalTaxPercent, subTotal) })

  // 200 with 10 % on the line and 5 % on the bill leaves 200 * 0.85 = 170.
  if (method === 'onTaxable')
    return withTax(line.priceWithoutDiscount * (1 - (Number(percent) + line.discountPercent) * 0.01))
  if (method !== 'onTotal') return withTax(line.subTotalWithoutGD)
  // The same 200 with 5 % tax: 180 after the line's discount, 189 with tax, 179.55 after the
  // bill's. Taking the tax out again gives a taxable 171, so that `subTotal` and tax still come to
  // the total.
  const total = withTax(line.subTotalWithoutGD).total * (1 - Number(percent) * 0.01)
  return { subTotal: priceWithoutTax(total, line.totalTaxPercent), total }
}
