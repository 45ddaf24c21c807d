import type { InvoiceSettings } from '../../settings/sections/invoiceSettings'
import type { ReceiptSale } from './receiptSale'

const COUNTED = [
  'showItemName',
  'showItemNumber',
  'showQuantity',
  'showHSN',
  'showUnit',
  'showMRP',
  'showPrice',
  'showPriceExTax',
  'showDiscTotal',
  'showDiscPrice',
  'showTaxableAmt',
  'showDiscount',
  'showTotalWithTax',
  'showWarranty'
] as const

/**
 * The value columns of the item table; serial number, batch and expiry don't count. No view reads the number: the
 * columns that are drawn stand in `itemTable.ts`.
 */
export function itemColumnCount(invoice: InvoiceSettings, { taxes = {} }: ReceiptSale): number {
  const hasTaxColumns = invoice.showGSTAmt || invoice.showGSTOnlyAmt || invoice.showGSTOnlyPercent
  return COUNTED.filter(column => invoice[column]).length + (hasTaxColumns ? Object.keys(taxes).length : 0)
}
