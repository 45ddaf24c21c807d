/*
 * Turns the rows that the index found into rows like those of the database's views. The documents
 * are read in batches, and each row gets either its document or, for a later payment, a text built
 * from it. The order of the found rows is kept.
 */
import type { Database } from '../../platform/localDatabases'
import type { StoredDocument } from '../../store-link/databases/storedDocument'
import type { TransViewRow } from '../transactions/parseTransDocs'
import type { StoredPayment } from '../transactions/transDoc'
import type { StoredTransaction } from '../transactions/transformSaleDoc'
import { isPaidLater } from './indexEntry'
import type { FoundRow } from './indexedViews'

/** All at once would hold up the screen. */
const DOCUMENTS_A_READ = 200

/**
 * The batches run one after another: 450 found rows take three reads, of 200, 200 and 50.
 */
export async function viewRows(found: FoundRow[], db: Database): Promise<TransViewRow[]> {
  const rows: TransViewRow[] = []
  for (let start = 0; start < found.length; start += DOCUMENTS_A_READ) {
    const part = found.slice(start, start + DOCUMENTS_A_READ)
    const read = await db.allDocs<StoredDocument>({ keys: part.map(({ id }) => id), include_docs: true })
    // With `keys`, the database answers one row for each key in the order given, also for missing
    // documents. That is why `position` still points to the right entry of `part`.
    for (const [position, row] of read.rows.entries()) {
      // Deleted in the meantime.
      if (!('doc' in row) || !row.doc) continue
      const { id, payment } = part[position]
      // Compared with undefined because 0 is a valid position, that of the first later payment.
      rows.push(payment === undefined ? { id, doc: row.doc } : { id, value: paymentRow(row.doc as unknown as StoredTransaction, payment) })
    }
  }
  return rows
}

/** A payment that was made later, in the form that the shop's views have for it. */
function paymentRow({ sale_id, payments, mods, bRejected }: StoredTransaction, position: number): string {
  // `position` counts only the payments that `isPaidLater` accepts, so the filter has to come
  // before the index.
  const { payment_type, payment_amount, date } = (JSON.parse(payments as string) as StoredPayment[]).filter(isPaidLater)[position]
  const header = JSON.stringify({ time: date })
  // The first two elements are JSON texts inside the JSON. A missing `mods` or `bRejected` becomes
  // null and keeps its place.
  return JSON.stringify([JSON.stringify({ sale_id, bCredit: true }), header, '[]', [{ payment_type, payment_amount, date }], (mods as number[])?.length, bRejected])
}
