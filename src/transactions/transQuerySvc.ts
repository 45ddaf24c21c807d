import type { Services } from '../core/services'
import type { Database } from '../platform/localDatabases'
import type { TransDocs, TransKind } from './documents/transDoc'
import type { KeyRange } from './transactionIndex/indexedViews'

export interface TransQuerySvc {
  /**
   * Stored sales, purchases and their returns, as records, in the order of a view. Rejected
   * ones are left out, except for detailed reports.
   */
  queryTransDocsByViewName<Kind extends TransKind>(
    design: string,
    view: string,
    range: KeyRange & { include_docs?: boolean },
    db: Database,
    kind: Kind,
    isDetailRep?: boolean
  ): Promise<TransDocs[Kind][]>
}

export function transQuerySvc(services: Services): TransQuerySvc {
  return {
    async queryTransDocsByViewName<Kind extends TransKind>(
      design: string,
      view: string,
      range: KeyRange,
      db: Database,
      kind: Kind,
      isDetailRep?: boolean
    ) {
      const { computeUtils, pouchQuerySvc, transactionIndex } = services
      const pages = transactionIndex.query(design, view, range, db) ?? [
        await pouchQuerySvc.queryDocsByViewName(design, view, range, db)
      ]
      const documents: TransDocs[Kind][] = []
      for await (const rows of pages) documents.push(...computeUtils.parseTransDocs(rows, isDetailRep, kind))
      return documents
    }
  }
}
