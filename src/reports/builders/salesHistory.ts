/** A plain list of sales and returns, with their money worked out anew from their lines. */
import { fullName } from '../../people/fullName'
import type { Bill } from '../../transactions/documents/bill'
import type { SaleLine } from '../../transactions/documents/fieldOrders'
import { saleLineMoney } from '../../transactions/money/saleLine'
import { paymentsText } from './detailedRows'
import { sellerOf, startRun, type Builder, type Run } from './reportRun'

export type HistoryRow = ReturnType<typeof historyRow>

/**
 * Each bill that passes the run's checks of kind and employee becomes one row, in the order in
 * which the source gives them.
 */
export const salesHistory: Builder<HistoryRow[]> = async (parameters, source) => {
  const run = startRun(parameters, source)
  const rows: HistoryRow[] = []
  await run.forEachBill({ kind: 'sale' }, bill => rows.push(historyRow(bill, run)))
  return rows
}

function historyRow(bill: Bill, run: Run) {
  const { id, isReturn, time, header, lines, payments } = bill
  const priced = lines.map(line => saleLineMoney(line as SaleLine))
  // Adds one figure over the lines of this bill; a bill without lines gives 0.
  const sumOf = (figure: 'quantity' | 'subTotal' | 'discountAmt' | 'tax') =>
    priced.reduce((sum, line) => sum + line[figure], 0)
  // No `weightOf` here: a return's figures stand as its lines give them, marked by POSR. The
  // discount is shown but doesn't enter the total: a subtotal of 100, a discount of 10 and a tax
  // of 18 give 118.
  return {
    sale_id: `${isReturn ? 'POSR' : 'POS'} ${id}`,
    sale_date: run.day(time),
    customer: fullName(run.customer(header.customer_id ?? 0)),
    employee: sellerOf(bill, run),
    comment: header.comment ?? '',
    payment_type: paymentsText(payments, run.settings),
    quantity: String(sumOf('quantity')),
    sub: run.money(sumOf('subTotal')),
    discount: run.money(sumOf('discountAmt')),
    tax: run.money(sumOf('tax')),
    total: run.money(sumOf('subTotal') + sumOf('tax'))
  }
}
