import type { StoredDocument } from './documents'
import { isSameContent, storedDocument, writeRevisions } from './documentStore'

/** Other content for one database, given a part at a time. */
export interface Replacement {
  /** Stores what differs from what is there: clients copy no more than that. */
  take(documents: StoredDocument[]): Promise<void>
  /** Deletes all that was not given. */
  end(): Promise<void>
  /** Earlier revisions of what has stayed as it was can't be read any more either. */
  forgetHistory(): Promise<void>
}

/** It drops the earlier revisions of all that it writes: who was deleted is not to be found there. */
export type ForgetfulDatabase = PouchDB.Database & {
  /** The library's type lacks it. */
  compactDocument(id: string, revisionsKept: number): Promise<unknown>
}

const BATCH = 1000

export async function replacementIn(database: ForgetfulDatabase): Promise<Replacement> {
  const begin = Number((await database.info()).update_seq)
  const given = new Set<string>()

  return {
    async take(documents) {
      const stored = await Promise.all(documents.map(({ _id }) => storedDocument(database, _id)))
      for (const { _id } of documents) given.add(_id)
      await writeRevisions(
        database,
        documents.flatMap((document, index) =>
          isSameContent(document, stored[index]) ? [] : { ...document, _rev: stored[index]?._rev }
        )
      )
    },

    async end() {
      for (let startkey = ''; ;) {
        const { rows } = await database.allDocs({ startkey, limit: BATCH })
        if (!rows.length) return
        const others = rows.filter(({ id }) => !given.has(id))
        await writeRevisions(
          database,
          others.map(({ id, value }) => ({ _id: id, _rev: value.rev, _deleted: true }))
        )
        startkey = `${rows.at(-1)!.id}\0`
      }
    },

    async forgetHistory() {
      // What was written since then comes later in the feed.
      for (let since = 0; since < begin;) {
        const { results } = await database.changes({ since, limit: BATCH })
        for (const { id } of results) await database.compactDocument(id, 0)
        since = Number(results.at(-1)?.seq ?? begin)
      }
    }
  }
}
