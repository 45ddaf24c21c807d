/** What happens to a stored sale or purchase afterwards: goods come back, credit is paid off, its header is changed. */
import { PURCHASE_LINE, SALE_LINE } from '../documents/transactions'
import {
  any,
  billText,
  exactly,
  fields,
  flag,
  list,
  map,
  number,
  optional,
  record,
  text,
  unread,
  type PromisedCalls
} from '../promises'

const payment = exactly({ payment_type: text, payment_amount: number, ref_no: optional(text) })

/** The bill's line, with what is taken back of it in place of what was sold. */
const returnedLine = (names: string) =>
  exactly({
    ...fields(`${names} computations discount_percent retUnit`),
    line: number,
    quantity: number,
    discount: any
  })

const returnRequest = {
  payments: list(payment),
  parentId: number,
  employee_id: text,
  comment: billText,
  total: number,
  subtotal: number,
  taxes: map(number),
  cost: number,
  profit: number,
  quantity: number,
  creditAmt: number,
  ...fields('state_name round_off_method')
}

const creditPayment = {
  /** Payment type to amount. */
  payments: map(number),
  comment: billText,
  print_after_sale: flag,
  paymentsView: list(payment)
}

/** The bills that are paid off, as the dues list them. */
const pendingBill = (names: string) => exactly(fields(`${names} payments bReturned bRejected _id checked`))

/** `error` is why it was refused. */
const paid = record(fields('error employee'))

/** A text when it was done. */
const rejected = record(fields('error'))

const sale = fields('sale_id sale_time invoice_number customer_id employee_id comment')
const purchase = fields('receiving_id receiving_time invoice_number supplier_id employee_id comment')
const employees = list(record(fields('emp_id emp_name')))
const done = record({ message: text })

export const settlements: PromisedCalls = {
  'POST sales/completeReturn': [
    {
      ...returnRequest,
      items: list(returnedLine(SALE_LINE).extend({ price: number })),
      customer_id: any,
      globalDiscountInfo: any,
      t_no: optional(text)
    },
    unread
  ],
  'POST receivings/completeReturn': [
    {
      ...returnRequest,
      items: list(returnedLine(`${PURCHASE_LINE} globalDiscountInfo`)),
      supplier_id: optional(any),
      interState: flag,
      discount: any
    },
    unread
  ],

  'POST sales/makeCustomerCreditPayment': [
    { ...creditPayment, customerId: number, pendingTransactions: list(pendingBill('sale_id sales_info sale_items')) },
    paid
  ],
  'POST receivings/makeCreditPaymentForSupplierApi': [
    {
      ...creditPayment,
      supplierId: number,
      pendingTransactions: list(pendingBill('receiving_id receivings_info receiving_items'))
    },
    paid
  ],

  'PUT sales/rejectSale': [any, rejected],
  /** The ids of their documents. */
  'PUT receivings/rejectPurchase': [list(text), rejected],

  'GET sales/getEditRestApi': [
    { saleid: text },
    record({ data: record({ employees, my_info: record(sale), selected_customer: any }) })
  ],
  'GET sales/saveEditSalesRestApi': [
    fields(`sale_id sale_date invoice_number customer_id employee_id comment recv_id date supplier_id submit`),
    done
  ],
  'GET sales/deleteSaleRestApi': [sale, done],
  'GET receivings/getEditRestApi': [
    { recv_id: text },
    record({ data: record({ employees, my_info: record(purchase), selected_supplier: any }) })
  ],
  'GET receivings/saveRecvEditRestApi': [
    fields('invoice_number employee_id comment recv_id date supplier_id submit'),
    done
  ],
  'GET receivings/deleteRecvRestApi': [purchase, done]
}
