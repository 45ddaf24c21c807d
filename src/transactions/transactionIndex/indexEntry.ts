/** What the index knows of a transaction: enough to find it. There may be hundreds of thousands. */
import { partsOfDocumentId } from '../../common/documentId'
import type { StoredDocument } from '../../store-link/databases/storedDocument'
import { real, text, whole } from '../documents/fieldKinds'
import type { FieldOrder } from '../documents/fieldOrders'
import { readStored } from '../documents/readFields'
import type { StoredPayment } from '../documents/transDoc'
import { FORMS, type TransactionType } from '../documents/transactionForms'
import type { StoredTransaction } from '../documents/transformSaleDoc'

export interface IndexEntry {
  id: string
  type: TransactionType
  time: number
  /** Customer or supplier, 0 for none. */
  person: number
  employee: string
  /** Sales only: the run of invoices, "_" and the number in it. */
  invoice?: string
  /** Something was left on credit, and something of it is still due. */
  isOnCredit?: true
  isPending?: true
  /** When its credit was paid later. */
  paidLater?: number[]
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

const CREDIT_PAYMENTS = ['Sale on credit', 'Purchase On Credit']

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

/** Nothing for documents that are no transactions. */
export function indexEntry(doc: StoredDocument): IndexEntry | undefined {
  const stored = doc as unknown as StoredTransaction
  const type = partsOfDocumentId(doc._id).type as TransactionType
  if (!Object.hasOwn(FORMS, type) || doc.deleted || !stored[FORMS[type].header]) return undefined
  const header = readStored(PLAIN_HEADERS[type], stored[FORMS[type].header]) as Header
  const payments = paymentsOf(stored)
  const later = payments.filter(isPaidLater)
  return {
    id: doc._id,
    type,
    time: header.sale_time ?? header.receiving_time ?? header.time ?? 0,
    person: header.customer_id ?? header.supplier_id ?? 0,
    employee: header.employee_id ?? '',
    ...(type === 'sale' && { invoice: `${header.invoiceCheckpoint}_${header.num}` }),
    ...(payments.some(({ payment_type }) => CREDIT_PAYMENTS.includes(payment_type)) && { isOnCredit: true }),
    ...(!stored.bRejected && header.pending_amount! > 0 && { isPending: true }),
    ...(later.length > 0 && { paidLater: later.map(({ date }) => new Date(date!).getTime()) })
  }
}

function paymentsOf({ payments }: StoredTransaction): StoredPayment[] {
  try {
    return JSON.parse(payments as string) as StoredPayment[]
  } catch {
    return []
  }
}

export const isPaidLater = ({ dp }: StoredPayment) => dp === 'saleCredit' || dp === 'receivingCredit'
