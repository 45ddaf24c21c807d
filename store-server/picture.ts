import { ALL_IDS } from '../src/store-link/databases/readDocuments'
import type { StoredDocument } from './documents'
import { readAside } from './documentStore'

/** A database as it is at one moment. Calls may go on writing while it is read. */
export interface Picture {
  /** A few at a time: all of them may not fit into memory. To be read once. */
  documents(): AsyncGenerator<StoredDocument>
  /** Has to be called, or later writes would go on keeping notes for it. */
  end(): void
}

export interface Pictures {
  take(): Picture
  /** To be told before each write which revisions it replaces; of a new document none. */
  keep(revisions: [id: string, rev: string | undefined][]): void
  /** Then earlier revisions may still be read. */
  areTaken(): boolean
}

export function picturesOf(database: PouchDB.Database): Pictures {
  const pending = new Set<Map<string, string | undefined>>()

  return {
    take() {
      /** What is still to be read of documents that were written since. Nothing for those that are done or new. */
      const former = new Map<string, string | undefined>()
      pending.add(former)

      async function* documents(): AsyncGenerator<StoredDocument> {
        for await (const page of readAside(database, ALL_IDS))
          for (const document of page) {
            if (former.has(document._id)) continue
            former.set(document._id, undefined)
            yield document
          }
        for (const [id, rev] of former) if (rev) yield await database.get<StoredDocument>(id, { rev })
      }
      return { documents, end: () => void pending.delete(former) }
    },

    areTaken: () => pending.size > 0,

    keep(revisions) {
      for (const former of pending) for (const [id, rev] of revisions) if (!former.has(id)) former.set(id, rev)
    }
  }
}
