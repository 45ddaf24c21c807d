import type { Database } from '../../platform/localDatabases'
import { idsOfType, type StoredDocument } from './storedDocument'
import { takenOver } from './takenOver'

/** Asks for the documents of all types. */
export const EVERY_TYPE = ''

/** Pages of 250 and more hold up the screen on slow devices and are hardly faster. */
const PAGE_SIZE = 100

export interface IdRange {
  startkey: string
  endkey: string
}

export const ALL_IDS: IdRange = { startkey: '', endkey: '\uffff' }

/** All documents of a type in the order of their ids, a page at a time. */
export async function* readDocuments(database: Database, docType: string): AsyncGenerator<StoredDocument[]> {
  if (docType !== EVERY_TYPE) yield readPage(database, { key: docType })
  yield* readRange(database, docType === EVERY_TYPE ? ALL_IDS : idsOfType(docType))
}

/** The next page is read while one is used. `limit` is the size of a page. */
export async function* readRange(
  database: Database,
  range: IdRange,
  options: { attachments?: boolean; inclusive_end?: boolean; limit?: number } = {}
): AsyncGenerator<StoredDocument[]> {
  const { limit = PAGE_SIZE } = options
  let next = readPage(database, { ...range, ...options })
  for (;;) {
    const documents = await next
    const isLast = documents.length < limit
    if (!isLast) {
      // Not by `skip`, which reads again all that it skips. No id can stand between these two.
      next = readPage(database, { ...range, ...options, startkey: documents[limit - 1]._id + '\u0000' })
      // Its failure is thrown when its turn comes, not before.
      next.catch(() => {})
    }
    yield documents
    if (isLast) return
  }
}

async function readPage(
  database: Database,
  part: PouchDB.Core.AllDocsWithKeyOptions | PouchDB.Core.AllDocsWithinRangeOptions
): Promise<StoredDocument[]> {
  const { rows } = await database.allDocs<StoredDocument>({ limit: PAGE_SIZE, ...part, include_docs: true })
  return rows.map(row => takenOver(row.doc!))
}
