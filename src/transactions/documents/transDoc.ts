/** Stored sales, purchases and returns, as everything reads them that is computed on the device. */
import type {
  PurchaseHeader,
  PurchaseLine,
  PurchaseReturnHeader,
  SaleHeader,
  SaleLine,
  SaleReturnHeader
} from './fieldOrders'

export interface StoredPayment {
  payment_type: string
  payment_amount: number
  /** Of a payment made after the transaction. */
  date?: number | string
  /** Given back as change. */
  returnAmt?: number
  /** Paid later, against the credit of the transaction. */
  dp?: 'saleCredit' | 'receivingCredit'
  ref_no?: string
}

/** What rows of the shop's views and whole documents both have. Reports read from either. */
interface TransactionMarks {
  _id?: string
  payments: StoredPayment[]
  /** Goods of it came back. */
  bReturned?: boolean
  /** Cancelled: counts in no total. */
  bRejected?: boolean
}

/** What only a document has that was read whole. */
export interface WholeDocument {
  _rev?: string
  status?: string
  /** Numbers of the returns made against it. */
  mods?: number[]
}

export interface SaleDoc extends TransactionMarks {
  sale_id: number
  sales_info: SaleHeader
  sale_items: SaleLine[]
}

export interface SaleReturnDoc extends TransactionMarks {
  id: number
  info: SaleReturnHeader
  items: SaleLine[]
}

export interface PurchaseDoc extends TransactionMarks {
  receiving_id: number
  receivings_info: PurchaseHeader
  receiving_items: PurchaseLine[]
}

export interface PurchaseReturnDoc extends TransactionMarks {
  id: number
  info: PurchaseReturnHeader
  items: PurchaseLine[]
}

/** What a query gives for each kind that a caller can ask for. Returns have `info`. */
export interface TransDocs {
  sale: SaleDoc | SaleReturnDoc
  purchase: PurchaseDoc | PurchaseReturnDoc
}

export type TransKind = keyof TransDocs
export type TransDoc = TransDocs[TransKind]
