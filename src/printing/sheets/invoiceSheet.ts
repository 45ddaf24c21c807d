/** The plain invoice of a sale, of a delivery that was just saved, and of one that is looked up. */
import { percentText } from '../../common/numbers/money'
import type { ShopOnPaper } from '../paper/shopOnPaper'
import { shippingLines, supplyLines } from '../receipt/headLines'
import { itemColumns, itemDetails, type ItemColumn } from '../receipt/itemTable'
import { receiptOf, text } from '../receipt/receipt'
import type { ReceiptLine, ReceiptSale, ReceiptTax } from '../receipt/receiptSale'
import { roundOffOf } from '../receipt/saleTotals'
import {
  chargeLines,
  letterhead,
  line,
  mainLine,
  negated,
  present,
  withVariant,
  type Sheet,
  type SheetRow
} from './sheet'

export interface InvoiceLine extends ReceiptLine {
  /** Before the discount. */
  total?: number
  discountBy?: 'percent' | 'value'
  description?: string
  taxes?: readonly ReceiptTax[]
}

export interface InvoiceSale extends ReceiptSale {
  company_name?: string
  receipt_title?: string
  invoice_number?: number | string
  cart?: readonly InvoiceLine[]
  subtotal?: number
  tax_exclusive_subtotal?: number
  cur_customersLoyality_value?: number
}

export type InvoiceKind = 'invoice' | 'deliveryReceipt' | 'deliveryInvoice'

/** What the screen below the invoice may hold. */
export interface InvoiceHost {
  /** The cart's total before the delivery was saved. */
  homeDeliveryTotal?: number
  show_customersLoyality_remainder?: boolean
  loyalityAmtEdited?: { redeemAmt?: number }
  newLoyaltyBalance?: number
}

interface Invoice {
  sale: InvoiceSale
  kind: InvoiceKind
  host: InvoiceHost
  shop: ShopOnPaper
}

export function invoiceSheet(invoice: Invoice): Sheet {
  const { sale, shop } = invoice
  const receipt = receiptOf(sale, shop)
  const sold = (sale.cart ?? []).filter(({ quantity }) => Number(quantity) !== 0)
  const columns = itemColumns(receipt)
  return {
    ...head(invoice),
    subtitles: present(sale.transaction_time),
    facts: present(
      sale.customer && line('Customer:', sale.customer),
      ...shippingLines(receipt),
      ...supplyLines(receipt),
      line('SaleId:', sale.sale_id),
      line('InvoiceNumber:', sale.invoice_number),
      line('Employee:', sale.employee)
    ),
    tables: [{ headings: ['Desc', 'Price', 'Quantity', 'Total'], rows: sold.map(item => row(item, columns, invoice)) }],
    totals: [...sums(invoice), ...payments(invoice)],
    notes: present(shop.settings.returnPolicy?.policyMessage, ...savings(invoice))
  }
}

function head({ kind, sale, shop }: Invoice): Sheet {
  if (kind === 'deliveryReceipt') return { title: text(sale.receipt_title) }
  const { company, contact } = letterhead(shop)
  const logo = shop.settings.shopLogo?.path
  return { logo, company: logo ? undefined : (sale.company_name ?? company), contact, title: 'Sales Invoice' }
}

function row(
  item: InvoiceLine,
  columns: ItemColumn[],
  { kind, shop: { figure, price, quantity, settings, unitFigure } }: Invoice
): SheetRow {
  const amount = settings.show_total_discount ? item.total : item.discounted_total
  const discount = item.discountBy === 'value' ? 'Discount' : `${figure(Number(item.discount))} % Discount`
  const description = present(kind !== 'invoice' && item.description, item.serialnumber).join(' ')
  const taxes = kind === 'deliveryInvoice' ? [] : (item.taxes ?? item.itemTaxList ?? [])
  return {
    cells: [withVariant(item), price(item.price, unitFigure), quantity(item.quantity), price(amount)],
    details: present(
      description && line(description),
      ...itemDetails(item, columns),
      ...(item.imeiNumbers ?? []).map((number, index) => line(`IMEI ${index + 1}:`, number)),
      Number(item.discount) > 0 && line(discount, price(negated(item.discounted_price))),
      ...taxes.map(({ Amt, name, percent }) => line(`${name} tax ${percentText(percent, settings)} :`, price(Amt)))
    )
  }
}

function sums({ host, kind, sale, shop }: Invoice) {
  const { figure, price, settings } = shop
  const hasDiscount = Number(sale.discount) > 0
  const isDiscountShown = hasDiscount && settings.show_total_discount
  const taxed = settings.tax_included ? sale.tax_exclusive_subtotal : sale.discounted_subtotal
  const taxes = kind === 'invoice' ? {} : (sale.taxes ?? {})
  const roundOff = roundOffOf(sale, settings)
  return present(
    (kind === 'invoice' ? hasDiscount && sale.subtotal : isDiscountShown) && line('Subtotal:', figure(sale.subtotal)),
    isDiscountShown && line('Sale Discount:', figure(negated(sale.discount))),
    settings.receipt_show_taxes && line('Subtotal', figure(taxed)),
    ...Object.entries(taxes).map(([name, amount]) => line(`${name}:`, figure(amount))),
    ...chargeLines(sale.charges, shop),
    roundOff && line('Round Off:', figure(roundOff)),
    sale.total && mainLine('Sales Total:', price(kind === 'deliveryReceipt' ? host.homeDeliveryTotal : sale.total))
  )
}

function payments({ host, kind, sale, shop: { figure } }: Invoice) {
  const giftCard = host.show_customersLoyality_remainder && sale.cur_customersLoyality_value
  return present(
    ...(sale.payments ?? []).map(paid => line(paid.payment_type, figure(negated(paid.payment_amount)))),
    giftCard && line('Gift Card Balance:', figure(giftCard)),
    kind !== 'deliveryReceipt' && line('Change Due', figure(sale.amount_change))
  )
}

function savings({ host, kind, sale, shop: { figure, money } }: Invoice): string[] {
  if (kind === 'deliveryInvoice') return [`You Save ${money(sale.discount ?? 0)}`]
  if (!sale.customer) return []
  const redeemed = host.loyalityAmtEdited?.redeemAmt
  return [
    `Your Total Saving ${figure((Number(sale.discount) || 0) + (redeemed ?? 0))}`,
    `redeemed loyalty : ${figure(redeemed)}`,
    `Loyalty balance: ${figure(host.newLoyaltyBalance)}`
  ]
}
