/** Which view answers a question about stored transactions, and between which keys. */
import type { SettingsDocument } from '../settings/settingsDocument'
import { END_OF_DAY, queryKey, START_OF_DAY, type ReportDate } from './reportDates'
import type { Key } from './transactionIndex/indexedViews'

export interface ReportPeriod {
  /** Empty for no bound. */
  start_date?: ReportDate
  end_date?: ReportDate
  /** Rejected transactions stay in the result. */
  isDetailRep?: boolean
  /** Asks for the transactions on credit. Cleared when it was used. */
  OutStanding?: boolean
}

export interface SalesQuery extends ReportPeriod {
  /** "sales"; any text with "returns"; anything else for both. */
  sale_type?: string
  employee?: { name?: string }
  selectedCustomer?: number | string
}

export interface PurchaseQuery extends ReportPeriod {
  /** "purchases"; any text with "returns"; anything else for both. */
  sale_type?: string
  selectedSupplier?: number | string
}

export interface ViewChoice {
  view: string
  range: { startkey: Key; endkey: Key }
}

/** `bCreditPayment`: with a row for each payment made later. */
export function salesView(query: SalesQuery, settings?: SettingsDocument, bCreditPayment?: boolean): ViewChoice {
  const employee = query.employee?.name ?? ''
  const customer = query.selectedCustomer ?? ''
  const parts = [
    'all',
    kindIn(query.sale_type, 'sales', 'sale'),
    employee && 'employee',
    customer !== '' && 'customer',
    'time'
  ]
  const special = bCreditPayment ? 'all_time_payments' : query.OutStanding && 'all_trans_with_salesOnCredit'
  return { view: special || viewName(parts), range: periodKeys(query, [customer, employee], settings) }
}

export function purchasesView(query: PurchaseQuery, settings?: SettingsDocument): ViewChoice {
  const supplier = query.selectedSupplier || ''
  const parts = ['all', kindIn(query.sale_type, 'purchases', 'recv'), supplier && 'supplier', 'time']
  const special = query.OutStanding && 'all_trans_with_purchaseOnCredit'
  return { view: special || viewName(parts), range: periodKeys(query, [supplier], settings) }
}

const viewName = (parts: unknown[]) => parts.filter(Boolean).join('_')

function kindIn(asked = '', own: string, name: string): string {
  if (asked === own) return name
  return /returns/i.test(asked) ? `${name}_return` : ''
}

/** Keys of filtered views are texts: the filters, then the time. Numbers stand before texts, so "z" is behind all. */
function periodKeys(
  { start_date, end_date }: ReportPeriod,
  filters: Key[],
  settings?: SettingsDocument
): ViewChoice['range'] {
  const key = (time: Key) => (filters.some(isSet) ? [...filters.filter(isSet), timeText(time)].join('-') : time)
  return {
    startkey: key(queryKey(start_date, START_OF_DAY, settings) || 1),
    endkey: key(queryKey(end_date, END_OF_DAY, settings) || 'z')
  }
}

const isSet = (filter: Key) => filter !== ''

/** Stored times have 13 digits. As a text, a bound with fewer or more would be sorted among them. */
const TIME_DIGITS = 13

function timeText(time: Key): Key {
  if (time === 1 || typeof time === 'string') return time
  return String(Math.min(Math.max(time, 0), 10 ** TIME_DIGITS - 1)).padStart(TIME_DIGITS, '0')
}
