/** Reads of the item documents in the local database. */
import type { Services } from '../../core/services'
import { openedMaindb } from '../../store-link/databases/openedDatabase'
import type { StoredDocument } from '../../store-link/databases/storedDocument'

export interface DocumentReads {
  /** Rejects when there is no such document. */
  readDocument<Doc extends StoredDocument>(id: string): Promise<Doc>
  /** In the order of the ids, with nothing in the place of a missing document. */
  readDocuments<Doc extends StoredDocument>(ids: string[]): Promise<(Doc | undefined)[]>
  /** A failure is logged, with this message behind it, and gives nothing. */
  orNothing<Result>(message: string, read: () => Promise<Result>): Promise<Result | undefined>
}

export function documentReads(services: Services): DocumentReads {
  const { loggerSvc, pouchQuerySvc } = services

  return {
    readDocument: async id => pouchQuerySvc.queryDocById(id, openedMaindb(services)),
    async readDocuments<Doc extends StoredDocument>(ids: string[]) {
      const rows = await pouchQuerySvc.getBulkRows<Doc>('', ids, openedMaindb(services))
      return rows.map(row => ('doc' in row && row.doc) || undefined)
    },
    async orNothing(message, read) {
      try {
        return await read()
      } catch (error) {
        loggerSvc.error(error)
        loggerSvc.error(message)
      }
    }
  }
}
