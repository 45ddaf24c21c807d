/**
 * Reads documents straight from a database handle (tendrikPouchSvc has them), for what no
 * list in memory holds. Failures reject with the database's own error.
 */
import type { Services } from '../../app/services'
import type { Database } from '../../platform/localDatabases'
import type { StoredDocument } from './storedDocument'

type AllDocsAnswer<Doc extends object> = PouchDB.Core.AllDocsResponse<Doc>
export type ViewRow = PouchDB.Query.Response<StoredDocument>['rows'][number]

/** Documents by what follows the type in their id: "customer_3" is under "3". */
export type DocumentsById<Doc> = Record<string, Doc>

export interface DocsQuery {
  selector: PouchDB.Find.Selector
  fields?: string[]
  limit?: number
  skip?: number
  index?: string
  sort?: (string | Record<string, 'asc' | 'desc'>)[]
}

export interface PouchQuerySvc {
  /** The documents with these ids; `prefix` is put before each ("customer_"). */
  getBulkData<Doc extends StoredDocument>(prefix: string, ids: (string | number)[], db: Database): Promise<DocumentsById<Doc>>
  /** The same as rows, one an id, in the order of the ids. */
  getBulkRows<Doc extends StoredDocument>(prefix: string, ids: (string | number)[], db: Database): Promise<PouchDB.Core.AllDocsWithKeysResponse<Doc>['rows']>
  queryDocs<Doc extends StoredDocument>(db: Database, query: DocsQuery): Promise<Doc[]>
  queryDocById<Doc extends StoredDocument>(id: string, db: Database): Promise<Doc>
  queryDocsByViewName(design: string, view: string, parameters: PouchDB.Query.Options<StoredDocument, unknown>, db: Database): Promise<ViewRow[]>
  /** All documents of a type, or those that `parameters` name. */
  queryAllDocsByType<Doc extends StoredDocument>(db: Database, type: string, parameters?: PouchDB.Core.AllDocsWithinRangeOptions): Promise<DocumentsById<Doc>>
  /** The same as the database answers it: rows and counts. */
  queryAllRowsByType<Doc extends StoredDocument>(db: Database, type: string, parameters?: PouchDB.Core.AllDocsWithinRangeOptions): Promise<AllDocsAnswer<Doc>>
  getCount(db: Database, selector: PouchDB.Find.Selector, index?: string): Promise<number>
}

export function pouchQuerySvc(_services: Services): PouchQuerySvc {
  throw new Error('pouchQuerySvc is being written')
}
