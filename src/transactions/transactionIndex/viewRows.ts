import type { Database } from '../../platform/localDatabases'
import { readAhead, type OnProgress } from '../../store-link/databases/readAhead'
import type { StoredDocument } from '../../store-link/databases/storedDocument'
import { takenOver } from '../../store-link/databases/takenOver'
import type { TransViewRow } from '../documents/parseTransDocs'
import type { StoredPayment } from '../documents/transDoc'
import type { StoredTransaction } from '../documents/transformSaleDoc'
import { isPaidLater } from './indexEntry'
import type { FoundRow } from './indexedViews'

/** Reading and parsing more at once would hold up the screen. */
const PAGE_SIZE = 100

export function viewRows(found: FoundRow[], db: Database, onProgress?: OnProgress): AsyncGenerator<TransViewRow[]> {
  return readAhead(found, PAGE_SIZE, page => readRows(page, db), onProgress)
}

async function readRows(page: FoundRow[], db: Database): Promise<TransViewRow[]> {
  const { rows } = await db.allDocs<StoredDocument>({ keys: page.map(({ id }) => id), include_docs: true })
  // A document may have been deleted in the meantime.
  return rows.flatMap((row, position) => ('doc' in row && row.doc ? rowOf(page[position], takenOver(row.doc)) : []))
}

const rowOf = ({ id, payment }: FoundRow, doc: StoredDocument): TransViewRow =>
  payment === undefined ? { id, doc } : { id, value: paymentRow(doc as unknown as StoredTransaction, payment) }

/** A payment that was made later, in the form that the shop's views have for it. */
function paymentRow({ sale_id, payments, mods, bRejected }: StoredTransaction, position: number): string {
  const { payment_type, payment_amount, date } = (JSON.parse(payments as string) as StoredPayment[]).filter(
    isPaidLater
  )[position]
  const header = JSON.stringify({ time: date })
  return JSON.stringify([
    JSON.stringify({ sale_id, bCredit: true }),
    header,
    '[]',
    [{ payment_type, payment_amount, date }],
    (mods as number[])?.length,
    bRejected
  ])
}
