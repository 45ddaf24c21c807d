/** The rows of the detailed reports. Each report has its own names for the same figures. */
import { figureText } from '../../common/numbers/money'
import type { SettingsDocument } from '../../settings/settingsDocument'
import type { Bill, BillHeader } from '../../transactions/documents/bill'
import type { StoredPayment } from '../../transactions/documents/transDoc'
import type { Figures } from './detailedReport'
import { amount, type Run } from './reportRun'

/** What a return shows in place of a profit. */
const NO_PROFIT = '---'

/**
 * Payments keep their stored order, each as its type, a space and its amount, parted by commas; a
 * bill without payments gives an empty text.
 */
export const paymentsText = (payments: StoredPayment[], settings: SettingsDocument) =>
  payments
    .map(({ payment_type, payment_amount }) => `${payment_type} ${figureText(payment_amount, settings)}`)
    .join(', ')

/**
 * `||` passes over an empty name as well as a missing one, so the result is a text in either case.
 */
const buyerOf = ({ customer, wcInfo }: BillHeader) => customer || wcInfo?.name || ''

/**
 * The bill's own prefix wins over the one in the settings; an empty one counts as missing. The
 * brackets are required, as JavaScript does not allow `||` and `??` to be mixed without them.
 */
const salePrefix = ({ header }: Bill, { settings }: Run) =>
  header.invoicePrefix || (settings.invoiceDefaultCheckpoint?.prefix ?? '')

/**
 * With prefix "A", number 12 and id 340, a sale reads "A12". Without a number, or with 0, it reads
 * "A340". A return is always named by its id and has a default prefix of its own.
 */
function saleNumber(bill: Bill, run: Run): string {
  const { header, id } = bill
  if (!bill.isReturn) return `${salePrefix(bill, run)}${header.num || id}`
  return `${header.invoicePrefix || (run.settings.invoiceDefaultCheckpoint?.sReturnPrefix ?? '')}${id}`
}

/** Written out in one piece: rows that are put together from parts take twice the memory, and a year has 100,000. */
export function saleRow(bill: Bill, figures: Figures, run: Run) {
  // `payments` goes into the row as the bill's own array, not a copy: the outstanding reports
  // write dates into those same objects. The dashes for a return are only for show, because the
  // totals are added up from `figures` and still count its profit.
  const { doc, header, payments } = bill
  return {
    prefix: salePrefix(bill, run),
    id: bill.id,
    sale_id: saleNumber(bill, run),
    num: amount(header.num),
    invoiceCheckpoint: header.invoiceCheckpoint || 1,
    _id: doc._id,
    gstin: header.GSTIN ?? '',
    bReject: Boolean(doc.bRejected),
    bReturned: Boolean(doc.bReturned),
    bHomeDelivery: header.bHomeDelivery || false,
    sale_date: figures.date,
    customer: buyerOf(header),
    employee: header.employee ?? '',
    comment: header.comment ?? '',
    payment_type: paymentsText(payments, run.settings),
    payments,
    quantity: figures.quantity,
    cost: figures.cost,
    sub: figures.subtotal,
    total: figures.total,
    profit: bill.isReturn ? NO_PROFIT : figures.profit,
    tax: figures.tax,
    TotalTax: figures.tax,
    taxes: figures.taxes,
    discount: figures.discount,
    deliveryCharge: amount(header.deliveryCharge),
    details: []
  }
}

/**
 * `total` is the amount as the header has it, while `tot` is rounded. `recId` tells returns apart,
 * as "RECR 7" against "REC 7", and also names the bill in the entries by GST rate. `paytype` is
 * read from the header instead of being put together from the payments.
 */
export function purchaseRow({ doc, header, id, isReturn, payments }: Bill, figures: Figures) {
  return {
    id,
    gstin: header.GSTIN ?? '',
    bReject: Boolean(doc.bRejected),
    bReturned: Boolean(doc.bReturned),
    recId: `${isReturn ? 'RECR' : 'REC'} ${id}`,
    rec_date: figures.date,
    sup: header.supplier ?? '',
    emp: header.employee ?? '',
    comment: header.comment ?? '',
    paytype: header.payment_type ?? '',
    payments,
    invNo: header.invoice_number ?? '',
    qty: figures.quantity,
    sub: figures.subtotal,
    tax: figures.tax,
    total: header.total,
    tot: figures.total,
    taxes: figures.taxes,
    TotalTax: figures.tax,
    details: []
  }
}

/** Of the reports about one person. */
const shortSaleRow = (bill: Bill, { date, quantity, tax, cost, profit, taxes }: Figures, run: Run) => ({
  prefix: salePrefix(bill, run),
  id: bill.id,
  saleId: saleNumber(bill, run),
  sale_date: date,
  comment: bill.header.comment ?? '',
  paytype: paymentsText(bill.payments, run.settings),
  payments: bill.payments,
  qty: quantity,
  tax,
  cost,
  profit,
  taxes
})

/**
 * Adds to the object that `shortSaleRow` has just made, so no second copy of the row is needed. A
 * return keeps its profit figure here, without the dashes of `saleRow`.
 */
export const employeeRow = (bill: Bill, figures: Figures, run: Run) =>
  Object.assign(shortSaleRow(bill, figures, run), {
    cust: buyerOf(bill.header),
    subtotal: figures.subtotal,
    total: figures.total
  })

/**
 * Names the seller, since the buyer is already in the title, and has the amounts as `sub` and
 * `tot` where `employeeRow` has `subtotal` and `total`.
 */
export const customerRow = (bill: Bill, figures: Figures, run: Run) =>
  Object.assign(shortSaleRow(bill, figures, run), {
    emp: bill.header.employee ?? '',
    sub: figures.subtotal,
    tot: figures.total
  })

/**
 * This report is about no single person, so its row names both the seller and the buyer.
 */
export const discountRow = (bill: Bill, figures: Figures, run: Run) =>
  Object.assign(customerRow(bill, figures, run), { cust: buyerOf(bill.header) })
