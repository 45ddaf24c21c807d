/**
 * What the index knows of a transaction: enough to find it. There may be hundreds of thousands, so an entry
 * has no text of its own: each short text that is read back makes every full garbage collection longer.
 */
import { partsOfDocumentId } from '../../common/documentId'
import type { StoredDocument } from '../../store-link/databases/storedDocument'
import { CREDIT_PAYMENTS } from '../documents/creditPayments'
import { real, text, whole } from '../documents/fieldKinds'
import type { FieldOrder } from '../documents/fieldOrders'
import { readStored } from '../documents/readFields'
import type { StoredPayment } from '../documents/transDoc'
import { FORMS, type TransactionType } from '../documents/transactionForms'
import { paymentsOf, type StoredTransaction } from '../documents/transformSaleDoc'

/** The two parts of a document's id. */
export interface TransactionName {
  type: TransactionType
  /** A text only where it is no plain number. */
  number: number | string
}

export interface IndexEntry extends TransactionName {
  time: number
  /** Customer or supplier, 0 for none. */
  person: number
  employee: string
  /** Of sales: the run of invoices, and the number in it. */
  invoiceRun?: number
  invoice?: number
  /** Something was left on credit, and something of it is still due. */
  isOnCredit?: true
  isPending?: true
  /** When its credit was paid later: nothing of it where a payment does not say when. */
  paidLater?: number[] | 'undated'
}

/** All names that the header of any transaction has for these. */
interface Header {
  sale_time?: number
  receiving_time?: number
  time?: number
  customer_id?: number
  supplier_id?: number
  employee_id?: string
  pending_amount?: number
  num?: number
  invoiceCheckpoint?: number
}

/** So that all entries share these few texts. */
const TYPES = new Map(Object.keys(FORMS).map(type => [type, type as TransactionType]))

/**
 * The same headers with their records and lists as plain texts. That is faster, and finds
 * damaged transactions too: whoever asks for them must learn of the damage.
 */
const PLAIN_HEADERS = Object.fromEntries(
  Object.entries(FORMS).map(([type, { headerFields }]) => [type, plain(headerFields)])
)

function plain(order: FieldOrder): FieldOrder {
  return Object.fromEntries(
    Object.entries(order).map(([name, read]) => [name, read === whole || read === real ? read : text])
  )
}

export const idOf = ({ type, number }: TransactionName) => `${type}_${number}`

/** Both give nothing for documents that are no transactions. */
export function nameOf(id: string): TransactionName | undefined {
  const { type: prefix = '', key = '' } = partsOfDocumentId(id)
  const type = TYPES.get(prefix)
  return type && { type, number: /^[1-9]\d{0,14}$/.test(key) ? Number(key) : key }
}

export function indexEntry(doc: StoredDocument): IndexEntry | undefined {
  const stored = doc as unknown as StoredTransaction
  const name = nameOf(doc._id)
  if (!name || doc.deleted || !stored[FORMS[name.type].header]) return undefined
  const { type, number } = name
  const header = readStored(PLAIN_HEADERS[type], stored[FORMS[type].header]) as Header
  const payments = readablePayments(stored)
  const later = payments.filter(isPaidLater)
  return {
    type,
    number,
    time: header.sale_time ?? header.receiving_time ?? header.time ?? 0,
    person: header.customer_id ?? header.supplier_id ?? 0,
    employee: header.employee_id ?? '',
    // The first run has no number on some bills.
    invoiceRun: 'invoiceCheckpoint' in header ? header.invoiceCheckpoint || 1 : undefined,
    invoice: header.num,
    ...(payments.some(({ payment_type }) => CREDIT_PAYMENTS.includes(payment_type)) && { isOnCredit: true }),
    ...(!stored.bRejected && header.pending_amount! > 0 && { isPending: true }),
    ...(later.length > 0 && { paidLater: timesOf(later) })
  }
}

function timesOf(payments: StoredPayment[]): IndexEntry['paidLater'] {
  const times = payments.map(({ date }) => new Date(date ?? NaN).getTime())
  return times.some(Number.isNaN) ? 'undated' : times
}

function readablePayments(stored: StoredTransaction): StoredPayment[] {
  try {
    return paymentsOf(stored)
  } catch {
    return []
  }
}

export const isPaidLater = ({ dp }: StoredPayment) => dp === 'saleCredit' || dp === 'receivingCredit'
