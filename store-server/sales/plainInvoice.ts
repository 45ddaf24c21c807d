import type { SettingsDocument } from '../settings/defaultSettings'
import { roundingOf, type SaleAnswer } from './openSale/saleAnswer'

/** A sale with what the plain invoices read besides. An order has no number yet. */
export function plainInvoice<Sale extends SaleAnswer>(sale: Sale, invoice_number: string, settings: SettingsDocument) {
  const round = roundingOf(settings)
  return {
    ...sale,
    invoice_number,
    company_name: settings.ownersInfo.company,
    receipt_title: invoice_number ? 'Sales Invoice' : 'Delivery Order',
    tax_exclusive_subtotal: sale.discounted_subtotal,
    cart: sale.cart.map(line => ({ ...line, total: round(line.price * line.quantity), taxes: line.itemTaxList }))
  }
}
