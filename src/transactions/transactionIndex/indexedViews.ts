/**
 * The shop's views of its transactions, as the index answers them: which transactions each
 * lists, and under which keys. Names and keys are those of the shop's databases.
 */
import type { TransactionType } from '../documents/transactionForms'
import type { IndexEntry } from './indexEntry'

export type Key = number | string

export interface IndexedView {
  types: readonly TransactionType[]
  /** The first key is the transaction's own; those after it belong to its later payments. */
  keysOf(entry: IndexEntry): Key[]
}

const view = (types: readonly TransactionType[], keysOf: (entry: IndexEntry) => Key[]): IndexedView => ({
  types,
  keysOf
})

/** By time alone, and with a filter before the time. */
const byTime = (name: string, person: 'customer' | 'supplier', types: readonly TransactionType[]) => ({
  [`${name}_time`]: view(types, ({ time }) => [time]),
  [`${name}_employee_time`]: view(types, ({ employee, time }) => [`${employee}-${time}`]),
  [`${name}_${person}_time`]: view(types, entry => [`${entry.person}-${entry.time}`]),
  [`${name}_employee_${person}_time`]: view(types, entry => [`${entry.person}-${entry.employee}-${entry.time}`])
})

const onCredit = ({ isOnCredit, time }: IndexEntry) => (isOnCredit ? [time] : [])
const pending = ({ isPending, person }: IndexEntry) => (isPending && person ? [person] : [])

const SALES = ['sale', 'saleReturn'] as const
const PURCHASES = ['receiving', 'receivingReturn'] as const

export const INDEXED_VIEWS: Record<string, Record<string, IndexedView>> = {
  all_sales_info: {
    ...byTime('all', 'customer', SALES),
    ...byTime('all_sale', 'customer', ['sale']),
    ...byTime('all_sale_return', 'customer', ['saleReturn']),
    all_time_payments: view(SALES, ({ time, paidLater = [] }) => [time, ...paidLater]),
    all_trans_with_salesOnCredit: view(SALES, onCredit),
    all_customer_pending_payments: view(['sale'], pending),
    invoiceNumber_checkPoint: view(['sale'], ({ invoice }) => [invoice!])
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
export function findRows(entries: Iterable<IndexEntry>, { types, keysOf }: IndexedView, range: KeyRange): FoundRow[] {
  const { startkey = range.key, endkey = range.key } = range
  const isBetween = (key: Key) =>
    (startkey === undefined || compareKeys(key, startkey) >= 0) &&
    (endkey === undefined || compareKeys(key, endkey) <= 0)
  // Telling texts apart is much quicker than ordering them.
  const isInside = startkey !== undefined && startkey === endkey ? (key: Key) => key === startkey : isBetween
  const rows: FoundRow[] = []
  for (const entry of entries) {
    if (!types.includes(entry.type)) continue
    const { id } = entry
    const keys = keysOf(entry)
    for (let position = 0; position < keys.length; position++) {
      const key = keys[position]
      if (isInside(key)) rows.push(position ? { id, key, payment: position - 1 } : { id, key })
    }
  }
  return rows.sort((one, other) => compareKeys(one.key, other.key) || compare(one.id, other.id))
}

const compare = <Value extends Key>(one: Value, other: Value) => (one < other ? -1 : Number(one > other))

/** Numbers stand before texts. */
const compareKeys = (one: Key, other: Key) =>
  typeof one === typeof other ? compare(one, other) : typeof one === 'number' ? -1 : 1
