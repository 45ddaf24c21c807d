/**
 * Stored sales, purchases and their returns. Headers and lines are flat texts: their fields in the order below, joined by
 * ";", which no field can hold.
 */
import { any, fields, list, record, text } from '../promises'

const SALE = `_id num invoicePrefix invoiceCheckpoint sale_time refBookingId checkNo wcInfo customer_id employee_id customer
  employee comment vehicle_phNo vehicleNo total subtotal taxes taxDetailed cost profit quantity deliveryCharge deliveryBoy
  bHomeDelivery pending_amount type state_name GSTIN round_off_method shippingDetails globalDiscountInfo tableNo pProfileId
  order_no loyaltyEarned rmPnts discount t_no purchaseOrderDocId`
const SALE_RETURN = SALE.replace('sale_time', 'time').replace('loyaltyEarned', 'parentId')

const PURCHASE = `_id receiving_time checkNo supplier_id employee_id supplier employee comment invoice_number payment_type
  pending_amount total subtotal taxes taxDetailed quantity receiving_id type round_off_method amount_tendered GSTIN
  state_name discount interState`
const PURCHASE_RETURN = `${PURCHASE.replace('receiving_time', 'time').replace('receiving_id', 'id')} parentId`

export const SALE_LINE = `name category hsn item_id uniqueItemCode ItemType stockKey batchId skuName unit unitId baseUnitId
  unitsInfo line quantity_purchased discount_percent gDiscountPercent purchasePrice sellingPrice mrp item_location
  bSPTaxInclusive bPPTaxInclusive taxes itemTaxList slab expiry stock_name chargesList chargesTaxList warranty
  warrantyTerms total subTotal cost profit imeiNumbers serialnumber`

export const PURCHASE_LINE = `name hsn item_id batchId stockKey skuName line description quantity_purchased taxes total
  subTotal expiry unitId baseUnitId unitsInfo bPPTaxInclusive item_location itemTaxList slab unit hasExpiryDate
  is_serialized hasBatchNumber imeiCount hasVariants discount uniqueDetails`

/** Those fields that are JSON texts, where only a part of the record is promised. */
const RECORDS = new Map([
  ['wcInfo', record(fields('name phone_number'))],
  ['globalDiscountInfo', record(fields('percent discountMethod'))]
])

const flat = (order: string) =>
  text.transform(stored => {
    const parts = stored.split(';')
    return order
      .split(/\s+/)
      .map((name, place) =>
        parts[place] && RECORDS.has(name) ? promisedJson(RECORDS.get(name)!, parts[place]) : parts[place]
      )
      .join(';')
  })

const promisedJson = (shape: { parse(value: unknown): unknown }, json: string) =>
  JSON.stringify(shape.parse(JSON.parse(json)))

/**
 * `dp` marks what was paid off later. The day of that is known to the view "all_time_payments" alone: a stored payment
 * need not have one.
 */
export const payment = record(fields('payment_type payment_amount returnAmt dp'))

const rest = {
  payments: text.transform(json => promisedJson(list(payment), json)),
  ...fields('bRejected mods status deleted')
}

type Row = [
  id: string,
  header: string,
  lines: string,
  payments: string | object[],
  isReturned: unknown,
  isRejected: unknown
]

/**
 * What the views of transactions give of one without its document. What was paid off later has a row of its own, under
 * its time; nothing is promised of its header.
 */
export function promisedRow(value: string): string {
  const [id, header, lines, payments, ...marks] = JSON.parse(value) as Row
  const isLaterPayment = typeof payments !== 'string'
  const promised = isLaterPayment ? list(payment).parse(payments) : rest.payments.parse(payments)
  return JSON.stringify([id, isLaterPayment ? '{}' : header, lines, promised, ...marks])
}

export const transactions = {
  sale_: record({ sale_id: any, sales_info: flat(SALE), sale_items: list(flat(SALE_LINE)), ...rest }),
  saleReturn_: record({ id: any, info: flat(SALE_RETURN), items: list(flat(SALE_LINE)), ...rest }),
  receiving_: record({
    receiving_id: any,
    receivings_info: flat(PURCHASE),
    receiving_items: list(flat(PURCHASE_LINE)),
    ...rest
  }),
  receivingReturn_: record({ id: any, info: flat(PURCHASE_RETURN), items: list(flat(PURCHASE_LINE)), ...rest })
}
