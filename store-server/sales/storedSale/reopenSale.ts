import { refuse } from '../../refusal'
import type { SettingsDocument } from '../../settings/defaultSettings'
import { sum } from '../arithmetic/rounding'
import { totalPercent, type Tax, type TaxSlab } from '../arithmetic/taxes'
import {
  creditOf,
  newSale,
  type CheckoutDetails,
  type OpenSale,
  type Payment,
  type SaleLine
} from '../openSale/openSale'
import { roundingOf } from '../openSale/saleAnswer'
import { saleLine, type Documents } from '../openSale/saleLine'
import type { SaleDocument } from './saleDocument'
import { SALE_HEADER, SALE_LINE, splitFields } from './transactionFields'

type StoredPayment = Payment & { dp?: string }

export const storedPayments = ({ payments }: SaleDocument) => JSON.parse(payments) as StoredPayment[]

/** A stored sale as a cart again, to be changed and stored anew under its numbers. */
export async function reopenSale(
  documents: Documents,
  settings: SettingsDocument,
  stored: SaleDocument
): Promise<OpenSale> {
  checkUnsettled(stored)
  return storedCart(documents, settings, stored)
}

/** The same to be read only, whatever has happened to the sale since. */
export async function storedCart(
  documents: Documents,
  settings: SettingsDocument,
  stored: SaleDocument
): Promise<OpenSale> {
  const header = splitFields(SALE_HEADER, stored.sales_info)
  const payments = storedPayments(stored)
  const lines = await Promise.all(stored.sale_items.map(text => storedLine(documents, settings, text)))
  const billDiscount = parsed<{ percent: number }>(header.globalDiscountInfo)
  const round = roundingOf(settings)
  const kept = payments.map(({ returnAmt = 0, ...payment }) => ({
    ...payment,
    payment_amount: sum([payment.payment_amount, -returnAmt], round)
  }))
  const customer_id = Number(header.customer_id) || undefined
  return {
    ...newSale(),
    lines,
    lastLine: Math.max(0, ...lines.map(line => line.line)),
    mode: Number(header.total) < 0 ? 'return' : 'sale',
    payments: kept,
    ...(billDiscount && { billDiscount: { value: billDiscount.percent, bPercent: true } }),
    bLocalTax: !stored.sale_items.some(isInterstate),
    customer_id,
    ...(header.tableNo && { table: { tableNo: header.tableNo, order_no: Number(header.order_no) } }),
    ...(header.bHomeDelivery === 'true' && { delivery: {} }),
    edited: {
      sale_id: stored.sale_id,
      num: Number(header.num),
      prefix: header.invoicePrefix,
      invoiceCheckpoint: Number(header.invoiceCheckpoint),
      details: checkoutDetails(header),
      credit: creditOf(payments),
      debtor: customer_id
    }
  }
}

/** What later documents build on must stay as it is. */
function checkUnsettled(stored: SaleDocument): void {
  const { bRejected, mods = [] } = stored
  if (bRejected) refuse("This sale was rejected. It can't be changed any more.")
  if (mods.length) refuse("Goods of this sale were returned. It can't be changed any more.")
  if (storedPayments(stored).some(payment => payment.dp))
    refuse("Credit of this sale was paid since. It can't be changed any more.")
}

const checkoutDetails = (header: Record<(typeof SALE_HEADER)[number], string>): CheckoutDetails => ({
  sale_time: Number(header.sale_time),
  comment: header.comment,
  checkNo: header.checkNo,
  vehicle_phNo: header.vehicle_phNo,
  vehicleNo: header.vehicleNo,
  wcInfo: parsed(header.wcInfo),
  shippingDetails: parsed(header.shippingDetails),
  state_name: header.state_name
})

async function storedLine(documents: Documents, settings: SettingsDocument, text: string): Promise<SaleLine> {
  const fields = splitFields(SALE_LINE, text)
  const unitId = Number(fields.unitId)
  const asNow = await saleLine(documents, settings, {
    item_id: Number(fields.item_id),
    stockKey: fields.stockKey,
    unitId
  })
  const slab = parsed<TaxSlab>(fields.slab)
  return {
    ...asNow,
    line: Number(fields.line),
    name: fields.name,
    hsn: fields.hsn,
    quantity: Number(fields.quantity_purchased),
    price: Number(fields.sellingPrice),
    bSPTaxInclusive: fields.bSPTaxInclusive === 'true',
    discount: Number(fields.discount_percent),
    discountBy: 'percent',
    taxes: unnamedTaxes(parsed<Tax[]>(fields.itemTaxList) ?? [], slab),
    slab,
    charges: parsed<Tax[]>(fields.chargesList),
    mrp: Number(fields.mrp),
    purchasePrice: Number(fields.purchasePrice),
    unitsInfo: parsed(fields.unitsInfo) ?? asNow.unitsInfo,
    serialnumber: fields.serialnumber,
    imeiNumbers: parsed(fields.imeiNumbers) ?? []
  }
}

/** One GST again, since the buyer's state may change. That of a slab follows from the price. */
export function unnamedTaxes(taxes: Tax[], slab?: TaxSlab): Tax[] {
  const gst = taxes.filter(({ name }) => name.endsWith('GST'))
  const others = taxes.filter(({ name }) => !name.endsWith('GST'))
  return gst.length && !slab ? [{ name: 'GST', percent: totalPercent(gst) }, ...others] : others
}

const isInterstate = (line: string) =>
  (parsed<Tax[]>(splitFields(SALE_LINE, line).itemTaxList) ?? []).some(({ name }) => name === 'IGST')

export const parsed = <Value>(json: string): Value | undefined => (json ? (JSON.parse(json) as Value) : undefined)
