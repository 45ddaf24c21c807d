import { PURCHASE_ON_CREDIT, SALE_ON_CREDIT } from '../../../src/transactions/documents/creditPayments'
import { PURCHASE_HEADER, SALE_HEADER } from './transactionFields'

/*
 * The views by which stored sales and purchases are listed. Their functions stand here as text, since the
 * databases of the devices run them too, in whatever browser there is: plain old JavaScript.
 *
 * A row's value is a JSON text of [id record, header, lines, payments, returned, rejected], the parts being
 * the texts that the document holds. Whoever reads the rows needs no document.
 */

interface Transactions {
  type: string
  returnType: string
  /** Where the document holds its number, its header and its lines. */
  id: string
  header: string
  lines: string
  time: number
  person: number
  employee: number
  pendingAmount: number
  creditPayment: string
  laterPayment: string
}

const SALES: Transactions = {
  type: 'sale',
  returnType: 'saleReturn',
  id: 'sale_id',
  header: 'sales_info',
  lines: 'sale_items',
  time: SALE_HEADER.indexOf('sale_time'),
  person: SALE_HEADER.indexOf('customer_id'),
  employee: SALE_HEADER.indexOf('employee_id'),
  pendingAmount: SALE_HEADER.indexOf('pending_amount'),
  creditPayment: SALE_ON_CREDIT,
  laterPayment: 'saleCredit'
}

const PURCHASES: Transactions = {
  type: 'receiving',
  returnType: 'receivingReturn',
  id: 'receiving_id',
  header: 'receivings_info',
  lines: 'receiving_items',
  time: PURCHASE_HEADER.indexOf('receiving_time'),
  person: PURCHASE_HEADER.indexOf('supplier_id'),
  employee: PURCHASE_HEADER.indexOf('employee_id'),
  pendingAmount: PURCHASE_HEADER.indexOf('pending_amount'),
  creditPayment: PURCHASE_ON_CREDIT,
  laterPayment: 'receivingCredit'
}

/** Runs `emits` for each transaction; see the names that it can use. */
const view = (of: Transactions, emits: string) => ({
  map: `function (doc) {
  var type = doc._id.split('_')[0]
  var isReturn = type === '${of.returnType}'
  if ((type !== '${of.type}' && !isReturn) || doc.deleted) return
  var header = isReturn ? doc.info : doc.${of.header}
  if (typeof header !== 'string') return
  var field = header.split(';')
  var time = Number(field[${of.time}])
  var person = Number(field[${of.person}])
  var employee = field[${of.employee}]
  var id = isReturn ? { id: doc.id } : { ${of.id}: doc.${of.id} }
  var marks = [doc.mods && doc.mods.length ? 1 : 0, doc.bRejected ? 1 : 0]
  var row = function () {
    return JSON.stringify([JSON.stringify(id), header, JSON.stringify(isReturn ? doc.items : doc.${of.lines}), doc.payments].concat(marks))
  }
  ${emits}
}`
})

const KINDS = { all: 'true', own: '!isReturn', returns: 'isReturn' }

/** With a person or an employee the key is a text: both, then the time, joined by "-". */
const byTime = (of: Transactions, kind: keyof typeof KINDS, filters: ('person' | 'employee')[] = []) =>
  view(of, `if (${KINDS[kind]}) emit(${[...filters, 'time'].join(" + '-' + ")}, row())`)

const onCredit = (of: Transactions) =>
  view(
    of,
    `if (JSON.parse(doc.payments || '[]').some(function (payment) { return payment.payment_type === '${of.creditPayment}' })) emit(time, row())`
  )

const pendingPayments = (of: Transactions) =>
  view(of, `if (!isReturn && !doc.bRejected && person && Number(field[${of.pendingAmount}]) > 0) emit(person, row())`)

/** What was paid later against a sale's credit has a row of its own, on the day when it was paid. */
const payments = (of: Transactions) =>
  view(
    of,
    `emit(time, row())
  JSON.parse(doc.payments || '[]').forEach(function (payment) {
    if (payment.dp !== '${of.laterPayment}') return
    id.bCredit = true
    var paid = { payment_type: payment.payment_type, payment_amount: payment.payment_amount, date: payment.date }
    emit(new Date(payment.date).getTime(), JSON.stringify([JSON.stringify(id), JSON.stringify({ time: payment.date }), '[]', [paid]].concat(marks)))
  })`
  )

const byInvoiceNumber = view(
  SALES,
  `if (!isReturn) emit(field[${SALE_HEADER.indexOf('invoiceCheckpoint')}] + '_' + field[${SALE_HEADER.indexOf('num')}], row())`
)

export const transactionViews: { _id: string; views: Record<string, { map: string }> }[] = [
  {
    _id: '_design/all_sales_info',
    views: {
      all_time: byTime(SALES, 'all'),
      all_sale_time: byTime(SALES, 'own'),
      all_sale_return_time: byTime(SALES, 'returns'),
      all_employee_time: byTime(SALES, 'all', ['employee']),
      all_sale_employee_time: byTime(SALES, 'own', ['employee']),
      all_sale_return_employee_time: byTime(SALES, 'returns', ['employee']),
      all_customer_time: byTime(SALES, 'all', ['person']),
      all_sale_customer_time: byTime(SALES, 'own', ['person']),
      all_sale_return_customer_time: byTime(SALES, 'returns', ['person']),
      all_employee_customer_time: byTime(SALES, 'all', ['person', 'employee']),
      all_sale_employee_customer_time: byTime(SALES, 'own', ['person', 'employee']),
      all_sale_return_employee_customer_time: byTime(SALES, 'returns', ['person', 'employee']),
      all_time_payments: payments(SALES),
      all_trans_with_salesOnCredit: onCredit(SALES),
      invoiceNumber_checkPoint: byInvoiceNumber,
      all_customer_pending_payments: pendingPayments(SALES)
    }
  },
  {
    _id: '_design/all_receivings_info',
    views: {
      all_time: byTime(PURCHASES, 'all'),
      all_recv_time: byTime(PURCHASES, 'own'),
      all_recv_return_time: byTime(PURCHASES, 'returns'),
      all_supplier_time: byTime(PURCHASES, 'all', ['person']),
      all_recv_supplier_time: byTime(PURCHASES, 'own', ['person']),
      all_recv_return_supplier_time: byTime(PURCHASES, 'returns', ['person']),
      all_trans_with_purchaseOnCredit: onCredit(PURCHASES),
      all_supplier_pending_payments: pendingPayments(PURCHASES)
    }
  }
]
