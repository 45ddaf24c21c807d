/** What the print service takes and its pages draw: plain records, of which any field may be missing. */
import type { ReceiptPayment, ReceiptSale, TaxAmounts } from './receipt/receiptSale'

type Time = string | number | Date

interface PrintedWhenAsked {
  /** Without it nothing is printed; a reprint sets it. */
  print_after_sale?: boolean | number
}

export interface PrintedSale extends ReceiptSale, PrintedWhenAsked {
  bRePrint?: boolean
}

export interface PrintedPurchaseLine {
  line?: number
  name?: string
  skuName?: string
  quantity?: number | string
  unit?: string
  unitId?: number | string
  unitsInfo?: Readonly<Record<number | string, { purchasePrice?: number | string }>>
  totalNoGlobalDiscount?: number
}

export interface PrintedPurchase extends PrintedWhenAsked {
  receiving_id?: number | string
  invoiceNumber?: number | string
  transaction_time?: string
  /** "return", or else a purchase. */
  mode?: string
  supplier?: string
  supplierGSTIN?: string
  employee?: string
  cart?: readonly PrintedPurchaseLine[]
  totalNoGlobalDiscount?: number
  taxes?: TaxAmounts
  total?: number
  payments?: readonly ReceiptPayment[]
  amountDue?: number
}

interface NamedPerson {
  first_name?: string
  last_name?: string
  company_name?: string
}

export interface PrintedCreditPayment extends PrintedWhenAsked {
  paymentId?: number | string
  customer?: NamedPerson
  supplier?: NamedPerson
  employee?: string
  /** What was owed before, what is paid now, and what is left. */
  balanceCredit?: number
  paidAmount?: number
  currentCreditAmt?: number
  /** Payment type → amount. */
  payments?: Readonly<Record<string, number>>
  comment?: string
}

export interface KotLine {
  name?: string
  skuName?: string
  /** Below 0: taken back from an earlier ticket. */
  quantity?: number | string
  unit?: string
  /** The waiter's note for the cook. */
  description?: string
}

/** A kitchen order ticket with the lines for one printer. */
export interface KotPrintRequest {
  kotInfo: { kot_items: readonly KotLine[] }
  user?: string
  /** Empty for an order without a table. */
  tableNo: string | number
  order_no: string | number
  sale_time?: string
  customer?: string
  /** The waiter's, for the whole order. */
  note?: string
}

export interface PlanLine {
  name?: string
  bomQuantity?: number | string
  /** Of an ingredient; it goes before `bomQuantity`. */
  orderQuantity?: number | string
  bomUnitName?: string
  ingUnitName?: string
}

export interface PrintedPlan {
  bomListReceiptData: readonly PlanLine[]
  ingListReceiptData: readonly PlanLine[]
  ppModalData: { name?: string | null; status?: string | null; ppTimeStamp?: Time | null; createdTs?: Time | null }
}

export interface ReportSummary {
  title?: string
  subtitle?: string
  /** Without them the rows' field names head the columns. */
  headers?: readonly string[]
  /** The totals by name. */
  summary_data?: object
}

/** A row is a list of cells, or a record whose values are the cells in order. */
export type ReportRows = readonly object[]

export interface PrintedExpense {
  id?: number | string
  date?: Time
  category?: string
  description?: string
  employee?: string
  amount?: number
}

/** The texts of one label, by the keys that label designs use. */
export type LabelRecord = object

export interface BarcodePrintParams {
  /** One record a label: three copies stand three times. */
  item?: readonly LabelRecord[]
  /** Places that stay empty on the first sheet, which is partly used up. */
  offset?: number | string
  bulkBarcode?: boolean
  print?: boolean
  preview?: boolean
}
