/** The purchase in progress, as the store server answers every change of it. */
import type { UnitsInfo } from '../catalogue/itemDocuments'
import type { UniqueDetails } from '../common/screenKit/uniqueNumbers'

export { PURCHASE_ON_CREDIT } from '../transactions/documents/creditPayments'
export const CHEQUE = 'Cheque'

export type PurchaseMode = 'receive' | 'return'
export type DiscountBy = 'percent' | 'value'

export interface PurchaseLine {
  /** Edits and removals name the line by it. */
  line: number
  item_id: number
  name: string
  skuName?: string
  /** In the line's unit; below 0 in the mode "return". */
  quantity: number
  unit?: string
  unitId: number
  baseUnitId: number
  /** The entry of `unitId` has the line's price. */
  unitsInfo: UnitsInfo
  multipleUnits?: boolean
  batchId?: string
  /** A date once the cart is loaded. */
  expiry?: string | Date
  hasBatchNumber?: boolean
  hasExpiryDate?: boolean
  hasVariants?: boolean
  is_serialized?: boolean
  imeiCount?: number
  uniqueDetails?: UniqueDetails[]
  purchasePrice?: number
  mrp?: number
  sellingPrice?: number
  price?: number
  receiving_quantity?: number
  /** A percent, or an amount where `discountBy` is "value". */
  discount?: number
  discountBy?: DiscountBy
  /** What the discount takes off the whole line. */
  discounted_price?: number
  total: number
  totalNoGlobalDiscount: number
  totalNoTaxNoDiscount: number
  totalNoTaxWithDiscount?: number
  subTotal: number
  totalTaxPercent: number
  itemTaxList?: { Amt: number }[] | Record<string, { Amt: number }>
  /** False: a field that the item demands is missing. */
  bReadyForCheckout?: boolean
}

export interface PurchasePayment {
  payment_type: string
  payment_amount: number
}

export interface BillDiscount {
  /** "onTotal": of the total with tax; any other: of the prices before tax. */
  method: string
  amount?: number
  percent?: number
  /** Which of the two was given last; `value` is that figure. */
  bPercent: boolean
  value: number
}

export interface ReceiveData {
  cart: readonly PurchaseLine[]
  payments: PurchasePayment[]
  /** Payment type to its label. */
  payment_options?: Record<string, string>
  payments_total?: number
  /** 1 or more when they do. */
  payments_cover_total?: number
  payment_type?: string
  total?: number
  totalNoGlobalDiscount?: number
  totalNoTaxNoDiscount?: number
  amountDue?: number
  /** The client's own: what is offered for the next payment. */
  amount_tendered?: number
  discount?: BillDiscount
  taxes?: Record<string, number>

  /** The name; absent without a supplier. */
  supplier?: string
  supplier_id?: number
  supplierGSTIN?: string
  supplier_isCreditAllowed?: boolean
  supplier_credit_limit?: number
  supplier_email?: string
  supplier_phone?: string
  /** False: bought from another state. */
  bLocalTax?: boolean
  /** The client's own: that other state. */
  state_name?: string

  mode?: PurchaseMode
  bReadyForCheckout?: boolean
  checkNo?: string
  invoice_number?: string
  print_after_sale?: boolean | number
  wcInfo?: object
  receiving_time?: string | number
  comment?: string
  /** Only in the answer to the edit of a line. */
  warning?: string
}

/** A completed or reprinted purchase. */
export interface PurchaseReceipt extends ReceiveData {
  receiving_id?: number | string
  employee?: string
  transaction_time?: string
  invoiceNumber?: string
}

/** A record without `imeiCount` counts as numbered: better asked once too often than stocked without numbers. */
export const isNumbered = ({ is_serialized, imeiCount }: Pick<PurchaseLine, 'is_serialized' | 'imeiCount'>) =>
  Boolean(is_serialized) || imeiCount !== 0

export const amountPaidBy = ({ payments }: ReceiveData, type: string): number =>
  payments.reduce((sum, payment) => (payment.payment_type === type ? sum + payment.payment_amount : sum), 0)

export const emptyPurchase = (): ReceiveData => ({ cart: [], payments: [], total: 0 })
