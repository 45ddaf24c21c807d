import type { Database } from '../../../platform/localDatabases'
import { idsOfType, type StoredDocument } from '../storedDocument'
import { EVERY_TYPE } from './changeListeners'

const PAGE_SIZE = 1000

/** All documents of a type, a page at a time in the order of their ids. */
export async function* readDocuments(database: Database, docType: string): AsyncGenerator<StoredDocument[]> {
  if (docType !== EVERY_TYPE) yield page(database, { key: docType })

  let range: PouchDB.Core.AllDocsWithinRangeOptions = docType === EVERY_TYPE ? { startkey: '', endkey: '\uffff' } : idsOfType(docType)
  for (;;) {
    const documents = await page(database, range)
    yield documents
    if (documents.length < PAGE_SIZE) return
    // Not by `skip`, which reads again all that it skips. No id can stand between these two.
    range = { ...range, startkey: documents[PAGE_SIZE - 1]._id + '\u0000' }
  }
}

async function page(database: Database, range: PouchDB.Core.AllDocsWithKeyOptions | PouchDB.Core.AllDocsWithinRangeOptions): Promise<StoredDocument[]> {
  const { rows } = await database.allDocs<StoredDocument>({ ...range, include_docs: true, limit: PAGE_SIZE })
  return rows.map(row => row.doc!)
}
