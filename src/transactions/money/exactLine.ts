import { entriesOf } from '../documents/fieldKinds'
import type { PurchaseDiscount, PurchaseLine, SaleLine } from '../documents/fieldOrders'
import type { ExactLine, Tax } from './inCoins'
import { purchaseLineMoney } from './purchaseLine'
import { percentOf, totalPercent } from './rates'
import { saleLineMoney, type SaleLineMoney } from './saleLine'

/** Purchases know no cost. */
export type LineMoney = ExactLine & Pick<SaleLineMoney, 'discountAmt'> & { cost?: number }

/** One more charge: it is in the total of the taxes, and goes by none of their names. */
export const TAX_ON_CHARGES = 'Tax on charges'

/** What a stored line, or a part of it, comes to by the rules of its bill. `billDiscount` is that of a purchase. */
export function exactLine(line: SaleLine | PurchaseLine, billDiscount?: PurchaseDiscount | number): LineMoney {
  const taxes = entriesOf(line.itemTaxList) as Tax[]
  if (!('sellingPrice' in line)) {
    const money = purchaseLineMoney(line, billDiscount)
    return { ...money, taxable: money.subTotal, taxes, isTaxInclusive: line.bPPTaxInclusive, charges: [] }
  }
  const money = saleLineMoney(line)
  const charges = entriesOf(line.chargesList) as Tax[]
  const taxOnThem = percentOf(totalPercent(line.chargesTaxList), totalPercent(charges))
  if (taxOnThem) charges.push({ name: TAX_ON_CHARGES, percent: taxOnThem })
  return { ...money, taxable: money.totalWithoutCharges, taxes, isTaxInclusive: line.bSPTaxInclusive, charges }
}
