/**
 * Customers owe money to the shop, and the shop owes money to its suppliers. Both work in the same way, and only the
 * names differ.
 */
import { PURCHASE_ON_CREDIT, SALE_ON_CREDIT } from '../transactions/documents/creditPayments'
import type { TransKind } from '../transactions/documents/transDoc'

export interface CreditSide {
  /** The type of the person's document. */
  person: 'customer' | 'supplier'
  kind: TransKind
  design: string
  pendingView: string
  returnType: 'saleReturn' | 'receivingReturn'
  /** Where a transaction has its number, its header, and there its time and its person. */
  id: string
  header: string
  time: string
  personId: 'customer_id' | 'supplier_id'
  /** The payment type that stands for credit. */
  credit: string
}

export const CUSTOMERS = {
  person: 'customer',
  kind: 'sale',
  design: 'all_sales_info',
  pendingView: 'all_customer_pending_payments',
  returnType: 'saleReturn',
  id: 'sale_id',
  header: 'sales_info',
  time: 'sale_time',
  personId: 'customer_id',
  credit: SALE_ON_CREDIT
} as const satisfies CreditSide

export const SUPPLIERS = {
  person: 'supplier',
  kind: 'purchase',
  design: 'all_receivings_info',
  pendingView: 'all_supplier_pending_payments',
  returnType: 'receivingReturn',
  id: 'receiving_id',
  header: 'receivings_info',
  time: 'receiving_time',
  personId: 'supplier_id',
  credit: PURCHASE_ON_CREDIT
} as const satisfies CreditSide
