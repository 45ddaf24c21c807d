/** What the chosen lines come to, by the rules of the bill that they are from. */
import { roundFinely, roundTo, sum } from '../../common/numbers/rounding'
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
import type { TaxAmounts } from '../../transactions/documents/fieldOrders'
import { taxBreakups, withTotal } from '../../transactions/money/breakups'
import { exactLine, TAX_ON_CHARGES } from '../../transactions/money/exactLine'
import { inCoins, withCharges } from '../../transactions/money/inCoins'
import { saleLineMoney } from '../../transactions/money/saleLine'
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
  return { ...totals, total, taxes: inStoredCoins(found, lines) }
}

/** Rounds the lines as the store server stores them, so that they add up on the screen and on paper. Gives their taxes. */
function inStoredCoins(found: FoundRecord, lines: ReturnLine[]): TaxAmounts {
  const round = roundTo(found.decimals)
  const discount = isSale(found) ? undefined : found.receivings_info.discount
  const exact = lines.map(line => exactLine(line, discount))
  const coined = inCoins(exact, found.decimals)
  for (const [index, line] of coined.entries()) {
    const money = lines[index].computations!
    money.totalWithTax = withCharges(line.total, line.charges, round)
    if ('totWithTaxNoGD' in money && !discount) money.totWithTaxNoGD = money.totalWithTax
  }
  const taxes = withTotal(taxBreakups(coined, round).taxes, round)
  const onCharges = coined.flatMap(line => line.charges).filter(({ name }) => name === TAX_ON_CHARGES)
  return { ...taxes, Total: withCharges(taxes.Total, onCharges, round) }
}

function salesComputeCart({ computeUtils }: Services, sale: FoundSale, lines: FoundSaleLine[]): ReturnTotals {
  const { globalDiscountInfo: discount, round_off_method, total } = sale.sales_info
  const cart = computeUtils.computeCart(lines, round_off_method, 1, total)
  if (!discount.percent) return cart
  const key = discount.discountMethod === 'onTaxable' ? 'subTotal' : 'total'
  // Neither is rounded off: that is no discount.
  const [before, after] = [0, 1].map(share =>
    sum(
      lines.map(line => saleLineMoney(line, share)[key]),
      roundTo(sale.decimals)
    )
  )
  const amt = roundFinely(before - after)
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
