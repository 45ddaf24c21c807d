import { moneyDecimals } from '../../src/common/numbers/decimals'
import { roundTo } from '../../src/common/numbers/rounding'
import type { SettingsDocument } from '../settings/defaultSettings'
import type { SaleAnswer } from './openSale/saleAnswer'

type Invoiced = Pick<SaleAnswer, 'cart' | 'discounted_subtotal'>

/** A sale with what the plain invoices read besides. An order has no number yet. */
export function plainInvoice<Sale extends Invoiced>(sale: Sale, invoice_number: string, settings: SettingsDocument) {
  const round = roundTo(moneyDecimals(settings.numberFormat.decimalDigits))
  const { cart, ...rest } = sale
  return {
    ...rest,
    invoice_number,
    company_name: settings.ownersInfo.company,
    receipt_title: invoice_number ? 'Sales Invoice' : 'Delivery Order',
    tax_exclusive_subtotal: sale.discounted_subtotal,
    cart: cart.map(line => ({ ...line, total: round(line.price * line.quantity), taxes: line.itemTaxList }))
  }
}
