/** What one customer owes the shop, or the shop one supplier. */
import type { PurchaseDoc, SaleDoc } from '../transactions/documents/transDoc'

/** A transaction that is not paid in full: its header has the amount still due, and its time as a text for screens. */
type Pending<Doc, Header extends keyof Doc, Time extends keyof Doc[Header]> = Omit<Doc, Header> & {
  [Name in Header]: Omit<Doc[Header], Time> & Record<Time, string>
}

export type PendingSale = Pending<SaleDoc, 'sales_info', 'sale_time'>
export type PendingPurchase = Pending<PurchaseDoc, 'receivings_info', 'receiving_time'>

export interface Indebted {
  first_name?: string
  last_name?: string
  company_name?: string
  email?: string
  phone?: string
  /** `periodValue`: days from a transaction until it is due. `date`: when the last one is, "March 5, 2024 4:07 PM". */
  dueDate: { periodValue: number; periodType: 'day'; date: string }
}

export interface Dues<Transaction> {
  /** Of the pending transactions, as they were sold. */
  total: number
  /** What is still due of it, and the parts that are due soon, and today or earlier. */
  pendingAmount: number
  nearDueDateAmt: number
  overDueDateAmt: number
  /** In the order of time. */
  pendingTransactions: Transaction[]
}

export type CustomerDues = Dues<PendingSale> & { customer: Indebted }
export type SupplierDues = Dues<PendingPurchase> & { supplier: Indebted }

/** By person id, in the order of the ids. */
export type CreditDetails<PaymentResp> = Map<number, PaymentResp>
