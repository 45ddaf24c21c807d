/**
 * Reads documents straight from a database handle (tendrikPouchSvc has them), for what no
 * list in memory holds. Failures reject with the database's own error.
 */
import { partsOfDocumentId } from '../../common/documentId'
import type { Database } from '../../platform/localDatabases'
import { readAhead } from './readAhead'
import { idsOfType, type StoredDocument } from './storedDocument'
import { takenOver } from './takenOver'

type Rows<Doc extends object> = PouchDB.Core.AllDocsResponse<Doc>['rows']
type Range = PouchDB.Core.AllDocsWithinRangeOptions
type WriteResult = PouchDB.Core.Response | PouchDB.Core.Error
export type ViewRow = PouchDB.Query.Response<object>['rows'][number]

export type ViewParameters = PouchDB.Query.Options<object, object>

/** Documents by what follows the type in their id: "customer_3" is under "3". */
export type DocumentsById<Doc> = Record<string, Doc>

export interface DocsQuery {
  selector: PouchDB.Find.Selector
  fields?: string[]
  limit?: number
  skip?: number
  index?: string
  sort?: PouchDB.Find.FindRequest<object>['sort']
}

export interface PouchQuerySvc {
  /** The documents that exist of those with these ids; `prefix` is put before each ("customer_"). */
  getBulkData<Doc extends StoredDocument>(
    prefix: string,
    ids: (string | number)[],
    db: Database
  ): Promise<DocumentsById<Doc>>
  /** The same as rows, one an id, in the order of the ids. */
  getBulkRows<Doc extends StoredDocument>(
    prefix: string,
    ids: (string | number)[],
    db: Database
  ): Promise<PouchDB.Core.AllDocsWithKeysResponse<Doc>['rows']>
  queryDocs<Doc extends StoredDocument>(db: Database, query: DocsQuery): Promise<Doc[]>
  queryDocById<Doc extends StoredDocument>(id: string, db: Database): Promise<Doc>
  queryDocsByViewName(design: string, view: string, parameters: ViewParameters, db: Database): Promise<ViewRow[]>
  /** All documents of a type, or those of the range. */
  queryAllDocsByType<Doc extends StoredDocument>(db: Database, type: string, range?: Range): Promise<DocumentsById<Doc>>
  /** The same as rows. */
  queryAllRowsByType<Doc extends StoredDocument>(db: Database, type: string, range?: Range): Promise<Rows<Doc>>
  /** @unused */
  getCount(db: Database, selector: PouchDB.Find.Selector, index?: string): Promise<number>
  /** @unused Deletes the rows' documents in one write. Not for replicas, whose documents are the store server's. */
  deleteDocs(db: Database, rows: readonly { doc?: StoredDocument }[]): Promise<WriteResult[]>
}

/** The store server takes no question of more than a megabyte. */
const IDS_A_QUESTION = 10_000

/** Without a limit a database answers with its first 25. */
const NO_LIMIT = 2 ** 31 - 1

export function pouchQuerySvc(): PouchQuerySvc {
  const queries: PouchQuerySvc = {
    async getBulkData<Doc extends StoredDocument>(prefix: string, ids: (string | number)[], db: Database) {
      const rows = await queries.getBulkRows<Doc>(prefix, ids, db)
      return byId(rows.flatMap(row => ('doc' in row && row.doc ? [row.doc] : [])))
    },
    async getBulkRows<Doc extends StoredDocument>(prefix: string, ids: (string | number)[], db: Database) {
      async function read(part: typeof ids) {
        const { rows } = await db.allDocs<Doc>({ keys: part.map(id => `${prefix}${id}`), include_docs: true })
        return rows.map(row => ('doc' in row && row.doc ? { ...row, doc: takenOver(row.doc) } : row))
      }
      const parts: Awaited<ReturnType<typeof read>>[] = []
      for await (const part of readAhead(ids, IDS_A_QUESTION, read)) parts.push(part)
      return parts.flat()
    },
    async queryDocs<Doc extends StoredDocument>(
      db: Database,
      { index, fields, limit = NO_LIMIT, ...query }: DocsQuery
    ) {
      const { docs } = await db.find({
        ...query,
        limit,
        ...(fields?.length && { fields }),
        ...(index && { use_index: index })
      })
      return docs as unknown as Doc[]
    },
    queryDocById: (id, db) => db.get(id),
    async queryDocsByViewName(design, view, parameters, db) {
      return (await db.query(`${design}/${view}`, parameters)).rows
    },
    async queryAllDocsByType<Doc extends StoredDocument>(db: Database, type: string, range?: Range) {
      return byId((await queries.queryAllRowsByType<Doc>(db, type, range)).map(row => row.doc!))
    },
    async queryAllRowsByType<Doc extends StoredDocument>(db: Database, type: string, range: Range = idsOfType(type)) {
      return (await db.allDocs<Doc>({ include_docs: true, ...range })).rows
    },
    getCount: async (db, selector, index) => (await queries.queryDocs(db, { selector, index, fields: ['_id'] })).length,
    deleteDocs: (db, rows) => db.bulkDocs(rows.flatMap(({ doc }) => (doc ? [{ ...doc, _deleted: true }] : [])))
  }
  return queries
}

function byId<Doc extends StoredDocument>(documents: Doc[]): DocumentsById<Doc> {
  const entries = documents.map(document => [keyOf(document._id), document] as const)
  return Object.fromEntries(entries.filter(([key]) => key !== undefined)) as DocumentsById<Doc>
}

/** Users are "org.couchdb.user:" and their name. */
const keyOf = (id: string) => (id.includes(':') ? id.slice(id.indexOf(':') + 1) : partsOfDocumentId(id).key)
