import type { Services } from '../core/services'
import type { Database } from '../platform/localDatabases'
import type { OnProgress } from '../store-link/databases/readAhead'
import type { TransDocs, TransKind } from './documents/transDoc'
import type { KeyRange } from './transactionIndex/indexedViews'

export interface Reading {
  /** The lists of lines stay empty: parsing them takes most of the time. */
  withoutLines?: boolean
  onProgress?: OnProgress
}

type Place<Kind> = [
  design: string,
  view: string,
  range: KeyRange & { include_docs?: boolean },
  db: Database,
  kind: Kind
]

export interface TransQuerySvc {
  /**
   * Stored sales, purchases and their returns, as records, in the order of a view. Rejected
   * ones are left out, except for detailed reports.
   */
  queryTransDocsByViewName<Kind extends TransKind>(
    ...query: [...Place<Kind>, isDetailRep?: boolean]
  ): Promise<TransDocs[Kind][]>
  /** The same a page at a time. */
  transDocPages<Kind extends TransKind>(
    ...query: [...Place<Kind>, reading: Reading & { isDetailRep?: boolean }]
  ): AsyncIterable<TransDocs[Kind][]>
}

export function transQuerySvc(services: Services): TransQuerySvc {
  const queries: TransQuerySvc = {
    queryTransDocsByViewName: (design, view, range, db, kind, isDetailRep) =>
      allOf(queries.transDocPages(design, view, range, db, kind, { isDetailRep })),
    async *transDocPages(design, view, range, db, kind, { isDetailRep, withoutLines, onProgress }) {
      const { computeUtils, pouchQuerySvc, transactionIndex } = services
      const pages = transactionIndex.query(design, view, range, db, onProgress) ?? [
        await pouchQuerySvc.queryDocsByViewName(design, view, range, db)
      ]
      for await (const rows of pages) yield computeUtils.parseTransDocs(rows, isDetailRep, kind, withoutLines)
    }
  }
  return queries
}

export async function allOf<Entry>(pages: AsyncIterable<Entry[]>): Promise<Entry[]> {
  const read: Entry[][] = []
  for await (const page of pages) read.push(page)
  return read.flat()
}
