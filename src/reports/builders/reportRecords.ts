/** What a report is asked, and what it answers: the same on the device and from the store server. */
import type { TaxAmounts } from '../../transactions/documents/fieldOrders'
import type { PurchaseQuery, SalesQuery } from '../../transactions/viewChoice'

export interface RepoStruct extends SalesQuery, PurchaseQuery {
  employee?: { name?: string; first_name?: string; last_name?: string }
  /** Comes back in the result. */
  export_excel?: string
  /** "hsn": the item summary has a row for each HSN code. */
  groupBy?: string
  /** The least line discount of the discount report, in percent. */
  dis?: string
}

/** Amounts with the shop's currency. */
export interface ReportTotals {
  subtotal: string
  tax: string
  total: string
  cost?: string
  profit?: string
  totalDiscount?: string
  deliveryCharge?: string | number
  taxes?: TaxAmounts
}

export interface ReportHead {
  title: string
  /** In the shop's date format; empty for no bound. */
  start: string
  end: string
  export_excel?: string
}

export interface GraphReportResult extends ReportHead {
  lab: string[]
  /** Payments have their amounts as texts. */
  val: (number | string)[]
  data: Record<string, unknown>
  summary_data: ReportTotals
}

export interface SupplierGraphResult extends ReportHead {
  suplabs: string[]
  supdata: number[]
  summary_data: ReportTotals
}

export type ReportRow = Record<string, unknown>

export interface SummaryReportResult extends ReportHead {
  subtitle: string
  headers: string[]
  data: ReportRow[]
  summary_data: ReportTotals
}

/** Each report has its rows under one of the two names. */
export interface DetailedReportResult extends ReportHead {
  subtitle: string
  headers: { summary: string[]; details: string[] }
  header_width: number
  editable?: string
  summ_data?: ReportRow[]
  summary_data?: ReportRow[]
  details_data?: []
  overall_summary_data: ReportTotals
  /** By GST rate: what each transaction has of it. */
  taxPercentFilter?: Record<string, ReportRow[]>
}

export type ServerStockRow = {
  /** Not every store server tells it. */
  item_id?: number
  name: string
  itemNum: string
  description: string
  quantity: number
  reorder: number
  /** How much is usually ordered. */
  receiving_quantity: number
  location: string
  cost: number
  /** The selling price. */
  unit: number
  subtotal: number
}

export interface ServerStockResult {
  title: string
  subtitle: string
  data: ServerStockRow[]
  /** What the rows are worth. */
  summary_data: number
}
