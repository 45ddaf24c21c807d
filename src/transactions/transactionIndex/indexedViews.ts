/**
 * The shop's views of its transactions, as the index answers them: which transactions each
 * lists, and under which keys. Names and keys are those of the shop's databases.
 */
import type { TransactionType } from '../documents/transactionForms'
import type { EntryStore } from './entryStore'
import { idOf, type IndexEntry } from './indexEntry'

export type Key = number | string

export interface IndexedView {
  types: readonly TransactionType[]
  /** Nothing for a transaction that the view leaves out. */
  keyOf(entry: IndexEntry): Key | undefined
  /** A quick test that every entry with this key passes, where the key takes long to put together. */
  mayHave?(key: Key): (entry: IndexEntry) => boolean
  /** A payment that was made later has a row of its own, under its time. */
  listsPayments?: true
}

const view = (types: IndexedView['types'], keyOf: IndexedView['keyOf']): IndexedView => ({ types, keyOf })

/** By time alone, and with a filter before the time. */
const byTime = (name: string, person: 'customer' | 'supplier', types: readonly TransactionType[]) => ({
  [`${name}_time`]: view(types, ({ time }) => time),
  [`${name}_employee_time`]: view(types, ({ employee, time }) => `${employee}-${time}`),
  [`${name}_${person}_time`]: view(types, entry => `${entry.person}-${entry.time}`),
  [`${name}_employee_${person}_time`]: view(types, entry => `${entry.person}-${entry.employee}-${entry.time}`)
})

const onCredit = ({ isOnCredit, time }: IndexEntry) => (isOnCredit ? time : undefined)
const pending = ({ isPending, person }: IndexEntry) => (isPending && person ? person : undefined)

const byInvoice: IndexedView = {
  types: ['sale'],
  keyOf: ({ invoiceRun, invoice }) => `${invoiceRun}_${invoice}`,
  mayHave(key) {
    const wanted = Number(String(key).split('_')[1])
    return ({ invoice }) => invoice === wanted
  }
}

const SALES = ['sale', 'saleReturn'] as const
const PURCHASES = ['receiving', 'receivingReturn'] as const

export const INDEXED_VIEWS: Record<string, Record<string, IndexedView>> = {
  all_sales_info: {
    ...byTime('all', 'customer', SALES),
    ...byTime('all_sale', 'customer', ['sale']),
    ...byTime('all_sale_return', 'customer', ['saleReturn']),
    all_time_payments: { ...view(SALES, ({ time }) => time), listsPayments: true },
    all_trans_with_salesOnCredit: view(SALES, onCredit),
    all_customer_pending_payments: view(['sale'], pending),
    invoiceNumber_checkPoint: byInvoice
  },
  all_receivings_info: {
    ...byTime('all', 'supplier', PURCHASES),
    ...byTime('all_recv', 'supplier', ['receiving']),
    ...byTime('all_recv_return', 'supplier', ['receivingReturn']),
    all_trans_with_purchaseOnCredit: view(PURCHASES, onCredit),
    all_supplier_pending_payments: view(['receiving'], pending)
  }
}

export interface KeyRange {
  key?: Key
  startkey?: Key
  endkey?: Key
}

export interface FoundRow {
  id: string
  key: Key
  /** Which of the later payments the row is about. */
  payment?: number
}

/** In the order of the keys, then of the ids. */
export function findRows(entriesOf: EntryStore['ofType'], view: IndexedView, range: KeyRange): FoundRow[] {
  const isInside = rangeTest(range)
  const mayBeInside = range.key === undefined ? undefined : view.mayHave?.(range.key)
  const rows: FoundRow[] = []
  for (const type of view.types) {
    for (const entry of entriesOf(type)) {
      if (mayBeInside && !mayBeInside(entry)) continue
      const key = view.keyOf(entry)
      if (key !== undefined && isInside(key)) rows.push({ id: idOf(entry), key })
      if (view.listsPayments) rows.push(...paymentRows(entry).filter(row => isInside(row.key)))
    }
  }
  return rows.sort((one, other) => compareKeys(one.key, other.key) || compare(one.id, other.id))
}

function paymentRows(entry: IndexEntry): FoundRow[] {
  const { paidLater = [] } = entry
  return paidLater === 'undated' ? [] : paidLater.map((key, payment) => ({ id: idOf(entry), key, payment }))
}

/** False where a payment does not say when it was made. The shop's own view knows. */
export function canFindRows(entriesOf: EntryStore['ofType'], { listsPayments, types }: IndexedView): boolean {
  if (!listsPayments) return true
  for (const type of types) for (const { paidLater } of entriesOf(type)) if (paidLater === 'undated') return false
  return true
}

function rangeTest({ key: only, startkey = only, endkey = only }: KeyRange): (key: Key) => boolean {
  // Telling texts apart is much quicker than ordering them.
  if (startkey !== undefined && startkey === endkey) return key => key === startkey
  return key =>
    (startkey === undefined || compareKeys(key, startkey) >= 0) &&
    (endkey === undefined || compareKeys(key, endkey) <= 0)
}

const compare = <Value extends Key>(one: Value, other: Value) => (one < other ? -1 : Number(one > other))

/** Numbers stand before texts. */
const compareKeys = (one: Key, other: Key) =>
  typeof one === typeof other ? compare(one, other) : typeof one === 'number' ? -1 : 1
