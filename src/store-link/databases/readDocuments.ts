import type { Database } from '../../platform/localDatabases'
import { idsOfType, type StoredDocument } from './storedDocument'

/** Asks for the documents of all types. */
export const EVERY_TYPE = ''

/** Pages of 250 and more hold up the screen on slow devices and are hardly faster. */
const PAGE_SIZE = 100

type Range = PouchDB.Core.AllDocsWithKeyOptions | PouchDB.Core.AllDocsWithinRangeOptions

/** All documents of a type in the order of their ids, a page at a time. The next page is read while one is used. */
export async function* readDocuments(
  database: Database,
  docType: string,
  { attachments = false } = {}
): AsyncGenerator<StoredDocument[]> {
  const readPage = async (part: Range) => {
    const { rows } = await database.allDocs<StoredDocument>({
      ...part,
      attachments,
      include_docs: true,
      limit: PAGE_SIZE
    })
    return rows.map(row => row.doc!)
  }
  if (docType !== EVERY_TYPE) yield readPage({ key: docType })

  const range = docType === EVERY_TYPE ? { startkey: '', endkey: '\uffff' } : idsOfType(docType)
  let next = readPage(range)
  for (;;) {
    const documents = await next
    const isLast = documents.length < PAGE_SIZE
    if (!isLast) {
      // Not by `skip`, which reads again all that it skips. No id can stand between these two.
      next = readPage({ ...range, startkey: documents[PAGE_SIZE - 1]._id + '\u0000' })
      // Its failure is thrown when its turn comes, not before.
      next.catch(() => {})
    }
    yield documents
    if (isLast) return
  }
}
