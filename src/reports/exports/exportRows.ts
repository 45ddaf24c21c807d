/** @unused The rows of reports as flat rows of a file. No report fills the file of "Export This Report". */
import dayjs from 'dayjs'
import type { UniqueDetails } from '../../common/screenKit'
import type { OutstandingPayment } from '../builders/outstandingBuilders'
import type { ReportRow } from '../builders/reportRecords'

const IMEI_COLUMNS = ['IMEI1', 'IMEI2', 'IMEI3', 'IMEI4']

const blank = (row: ReportRow) => Object.fromEntries(Object.keys(row).map(name => [name, '']))
const paymentsOf = (row: ReportRow) => row.payments as OutstandingPayment[]

/** A row for each unit of a batch; the batch's figures stand in the first. */
export function uniqueDetailsData(rows: (ReportRow & { uniqueDetails: UniqueDetails[] })[]): ReportRow[] {
  return rows.flatMap<ReportRow>(({ uniqueDetails: units, ...batch }) =>
    units.length === 0
      ? { ...batch, ...blank(unitColumns({})) }
      : units.map((unit, place) => ({ ...(place ? blank(batch) : batch), ...unitColumns(unit) }))
  )
}

const unitColumns = ({ serialnumber, imeiNumbers }: Partial<UniqueDetails>): ReportRow => ({
  'Serial No': serialnumber,
  ...Object.fromEntries(IMEI_COLUMNS.map((column, place) => [column, String(imeiNumbers?.[place] || '---')]))
})

export const formatOutstandCustomerReport = (rows: ReportRow[]) =>
  rows.flatMap(row =>
    paymentRows(row, ({ date }) => (date ? dayjs(date).format('DD-MM-YYYY') : row.sale_date), {
      'Sale Id': row.sale_id,
      'Sale Date': row.sale_date,
      Customer: row.customer,
      'Invoice Total': row.total,
      'Sale On Credit': row.sale_on_credit,
      'Due Amount': row.due_amount,
      'Total Receivable Amount': row.customer_credit,
      Comment: row.comment
    })
  )

export const formatOutstandSupplierReport = (rows: ReportRow[]) =>
  rows.flatMap(row =>
    paymentRows(row, ({ date }) => date, {
      'Purchase ID': row.receiving_id,
      'Purchase Date': row.receiving_date,
      Supplier: row.supplier,
      'Invoice Total': row.total,
      'Purchase On Credit': row.purchase_on_credit,
      'Amount Due': row.amount_due,
      'Total Payable Amount': row.supplier_credit,
      Comment: row.comment
    })
  )

/** A row for each payment; the bill's own columns are filled in the first. */
function paymentRows(row: ReportRow, dateOf: (payment: OutstandingPayment) => unknown, bill: ReportRow): ReportRow[] {
  return paymentsOf(row).map((payment, place) => ({
    ...(place ? blank(bill) : bill),
    'Payment Type': payment.payment_type,
    'Payment Amount': payment.payment_amount,
    'Payment Date': dateOf(payment),
    'Cheque No.': row.ChequeNo ?? '',
    'Reference No.': row.ref_no ?? ''
  }))
}

const LONG_NAMES = {
  emp: 'employee',
  qty: 'quantity',
  sup: 'supplier',
  sub: 'subtotal',
  invNo: 'invoice_number',
  tot: 'total'
}

/** Changes the rows themselves, like the next one. */
export function formatReceivingsExportData(rows: ReportRow[]): ReportRow[] {
  for (const row of rows) {
    row.payments = pairsText(paymentsOf(row).map(({ payment_type, payment_amount }) => [payment_type, payment_amount]))
    flatten(row, ['paytype', 'tax', 'details'], Object.entries(LONG_NAMES))
  }
  return rows
}

/** Each field of `from` gets the name at the same place of `to`, and moves to the end. */
export function formatSalesExportData(rows: ReportRow[], from: string[] = [], to: string[] = []): ReportRow[] {
  const moves = from.map((name, place): [string, string] => [name, to[place]])
  for (const row of rows) flatten(row, ['payments', 'hlink', 'details', 'tax'], moves)
  return rows
}

function flatten(row: ReportRow, dropped: string[], moves: [from: string, to: string][]): void {
  row.taxes = pairsText(Object.entries(row.taxes ?? {}))
  for (const name of dropped) delete row[name]
  for (const [from, to] of moves) {
    const value = row[from]
    delete row[from]
    row[to] = value
  }
}

const pairsText = (pairs: unknown[][]) => pairs.map(pair => pair.join(' - ')).join(',')
