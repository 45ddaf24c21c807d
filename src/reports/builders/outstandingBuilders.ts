/** The transactions on credit, each with what is still due and what its customer or supplier owes now. */
import dayjs from 'dayjs'
import { figureText } from '../../common/numbers/money'
import type { Bill } from '../../transactions/documents/bill'
import { PURCHASE_ON_CREDIT, SALE_ON_CREDIT } from '../../transactions/documents/creditPayments'
import type { StoredPayment } from '../../transactions/documents/transDoc'
import { keptOf } from '../../transactions/money/settlement'
import { SALES } from './detailedBuilders'
import { detailedReport, type Detailed, type Figures } from './detailedReport'
import { saleRow } from './detailedRows'
import type { DetailedReportResult, ReportRow } from './reportRecords'
import { amount, startRun, type Builder, type Run } from './reportRun'

/**
 * `ChequeNo` is not read from storage here: `dues` copies it from the bill's header onto payments
 * by cheque.
 */
export interface OutstandingPayment extends StoredPayment {
  payment_sale_id?: unknown
  payment_receiving_id?: unknown
  ChequeNo?: string
}

/**
 * What differs between sales and purchases on credit; the rest is shared by `outstanding`.
 */
interface Side extends Pick<Detailed, 'needs' | 'gst'> {
  title: string
  editable: string
  idHeader: string
  /**
   * Also builds names: "customer" leads to the header field `customer_id`, to balance keys such as
   * "customer_12" and to the row field `customer_credit`.
   */
  person: 'customer' | 'supplier'
  creditPayment: string
  /** What the row calls these amounts. */
  names: { due: string; onCredit: string }
  row(bill: Bill, figures: Figures, run: Run): ReportRow
}

const isoDay = (date: number | string) => dayjs(date).format('YYYY-MM-DD')

/**
 * Runs the detailed report with a row function that also remembers each row by its person. When
 * all rows are made, the balances are fetched and written into those same row objects, which the
 * result already holds.
 */
const outstanding =
  (side: Side): Builder<DetailedReportResult> =>
  async (parameters, source) => {
    const { title, editable, needs, gst, person } = side
    // The first sales header gives way to the id header of this side, and cost and profit are left
    // out.
    const summary = [
      side.idHeader,
      ...SALES.fixed.headers.summary.slice(1).filter(header => !['Cost', 'Profit'].includes(header))
    ]
    // Grouped by person so that each balance is asked for once, however many bills the person has.
    const rowsOf = new Map<string, ReportRow[]>()

    function row(bill: Bill, figures: Figures, run: Run): ReportRow {
      // The order matters twice. `side.row` runs first because `purchaseOnCredit` fills in the
      // payment dates that `dues` then prints, and `dues` is spread last so that its
      // `payment_type` replaces the shorter text.
      const made = { ...side.row(bill, figures, run), ...dues(bill, figures, side, run) }
      const personId = `${person}_${bill.header[`${person}_id`]}`
      if (!rowsOf.has(personId)) rowsOf.set(personId, [])
      rowsOf.get(personId)!.push(made)
      return made
    }

    // Copied at both levels, so the headers of `SALES` itself stay as they are.
    const fixed = { ...SALES.fixed, title, editable, headers: { ...SALES.fixed.headers, summary } }
    const result = await detailedReport(
      { ...SALES, needs, gst, fixed, row },
      { ...parameters, OutStanding: true },
      source
    )
    // This second run reads no bills; it is started only for its `round`, as the first one stays
    // inside `detailedReport`.
    const { round } = startRun(parameters, source)
    for (const [personId, rows] of rowsOf) {
      const balance = round(await source.creditBalance(personId))
      for (const row of rows) row[`${person}_credit`] = balance
    }
    return result
  }

/**
 * What is due is the total less all payments that are not the credit itself. If a bill of 500 has
 * 200 in cash, 300 on credit and 100 paid later, all kept in full, 200 is due while the amount on
 * credit stays 300. Overpaying gives a negative amount.
 */
function dues(
  { header: { checkNo }, ...bill }: Bill,
  { date, total }: Figures,
  { creditPayment, names }: Side,
  { settings }: Run
) {
  // The same objects as in the bill and in the row's `payments`, so the dates and cheque numbers
  // set below show there too.
  const payments: OutstandingPayment[] = bill.payments
  for (const payment of payments) {
    const isLater = payment.dp ?? payment.payment_sale_id ?? payment.payment_receiving_id
    if (isLater && payment.date) payment.date = isoDay(payment.date)
    if (payment.payment_type === 'Cheque') payment.ChequeNo = checkNo
  }
  // If there are several credit payments, none counts as paid, and the amount on credit is that of
  // the last one.
  const isCredit = ({ payment_type }: StoredPayment) => payment_type === creditPayment
  const paid = payments.filter(payment => !isCredit(payment)).reduce((sum, payment) => sum + keptOf(payment), 0)
  return {
    outstandReport: true,
    checkNo,
    payment_type: payments
      .map(payment => paymentText(payment, figureText(payment.payment_amount, settings), date))
      .join(''),
    [names.due]: total - paid,
    [names.onCredit]: amount(payments.findLast(isCredit)?.payment_amount)
  }
}

/**
 * Closes with a bracket, which is why the texts can be joined without a separator. A payment
 * without a date shows the day of its bill.
 */
const paymentText = ({ payment_type, date, ChequeNo }: OutstandingPayment, paid: string, dayOfBill: string) =>
  `${payment_type}:${paid}( Date:${date ?? dayOfBill} )${ChequeNo ? `(Cheque No :${ChequeNo})` : ''}`

/**
 * Starts from the sale row and swaps the names that differ: the sale's number, date and buyer are
 * taken out, and the receiving's id, date and supplier are put in.
 */
function purchaseOnCredit(bill: Bill, figures: Figures, run: Run): ReportRow {
  const { recPrefix = '', recReturnPrefix = '' } = run.settings.invoiceDefaultCheckpoint ?? {}
  const { sale_id: _number, num: _num, sale_date, customer: _buyer, ...row } = saleRow(bill, figures, run)
  // Dates already there are kept. The others get the day of the bill here, so `dues` does not fall
  // back to the date in the shop's format.
  for (const payment of row.payments) payment.date ??= isoDay(bill.time)
  return {
    ...row,
    prefix: recPrefix,
    receiving_id: `${bill.isReturn ? recReturnPrefix : recPrefix}${bill.id}`,
    receiving_date: sale_date,
    supplier: bill.header.supplier ?? ''
  }
}

/**
 * Each `idField` has to be a field of the row made by the same entry: `sale_id` from `saleRow`,
 * `receiving_id` from `purchaseOnCredit`.
 */
export const outstandingBuilders = {
  salesOutReport: outstanding({
    needs: SALES.needs,
    gst: SALES.gst,
    title: 'OutStanding Sales Report',
    editable: 'sales',
    idHeader: 'Sale ID',
    person: 'customer',
    creditPayment: SALE_ON_CREDIT,
    names: { due: 'due_amount', onCredit: 'sale_on_credit' },
    row: saleRow
  }),
  recOutReport: outstanding({
    needs: { kind: 'purchase', withoutLines: true },
    gst: { title: 'Purchase Id', idField: 'receiving_id' },
    title: 'OutStanding Purchase Report',
    editable: 'purchase',
    idHeader: 'Purchase ID',
    person: 'supplier',
    creditPayment: PURCHASE_ON_CREDIT,
    names: { due: 'amount_due', onCredit: 'purchase_on_credit' },
    row: purchaseOnCredit
  })
}
