/*
 * Works out the money of one sale line, unrounded. The price without tax times the quantity is
 * lowered by the discounts; charges are a percentage of that result, and tax is reckoned on the
 * goods and on the charges apart. Cost plays no part in the total, only in the profit.
 */
import type { SaleLine, TaxAmounts } from '../documents/fieldOrders'
import { percentOf, priceWithoutTax, taxAmounts, totalPercent } from './rates'

/** What of a line decides its money. */
export type PricedSaleLine = Pick<
  SaleLine,
  'item_id' | 'quantity_purchased' | 'sellingPrice' | 'bSPTaxInclusive' | 'purchasePrice'
> &
  Partial<Pick<SaleLine, 'discount_percent' | 'gDiscountPercent' | 'itemTaxList' | 'chargesList' | 'chargesTaxList'>>

/** None of it is rounded. */
export interface SaleLineMoney {
  quantity: number
  itemId: number
  sellingPrice: number
  discountPercent: number
  cost: number
  priceWithoutDiscount: number
  discountAmt: number
  chargesAmt: number
  totalWithoutCharges: number
  /** Without tax. */
  subTotal: number
  tax: number
  /** By name, with `Total`. */
  taxes: TaxAmounts
  totalTaxPercent: number
  total: number
  profit: number
}

/** `billDiscountShare` 0 leaves the discount on the whole bill out. */
export function saleLineMoney(line: PricedSaleLine, billDiscountShare = 1): SaleLineMoney {
  const { item_id: itemId, quantity_purchased: quantity, sellingPrice, itemTaxList } = line
  const totalTaxPercent = totalPercent(itemTaxList)
  const price = line.bSPTaxInclusive ? priceWithoutTax(sellingPrice, totalTaxPercent) : sellingPrice
  // Both discounts add up to one percentage of the full price: 10 and 5 take off 15 %, not 14.5 %.
  const discountPercent = Number(line.discount_percent ?? 0) + Number(line.gDiscountPercent ?? 0) * billDiscountShare

  const cost = line.purchasePrice * quantity
  const priceWithoutDiscount = quantity * price
  const discountAmt = percentOf(discountPercent, priceWithoutDiscount)
  const totalWithoutCharges = priceWithoutDiscount - discountAmt
  const chargesAmt = percentOf(totalPercent(line.chargesList), totalWithoutCharges)
  const subTotal = totalWithoutCharges + chargesAmt
  // Charges have their own tax rates. For goods of 180 at 5 % with charges of 18 at 18 %, it is 9
  // + 3.24 = 12.24. The second part is in `Total`, but under no tax name.
  const tax = percentOf(totalTaxPercent, totalWithoutCharges) + percentOf(totalPercent(line.chargesTaxList), chargesAmt)

  return {
    quantity,
    itemId,
    sellingPrice,
    discountPercent,
    cost,
    priceWithoutDiscount,
    discountAmt,
    chargesAmt,
    totalWithoutCharges,
    subTotal,
    tax,
    taxes: { ...taxAmounts(itemTaxList, totalWithoutCharges), Total: tax },
    totalTaxPercent,
    total: subTotal + tax,
    profit: subTotal - cost
  }
}
