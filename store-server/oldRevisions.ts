/**
 * Of each document the main database keeps the last revisions: a device may ask for one that was replaced a moment ago.
 * Earlier versions kept a thousand. Each sale wrote the list of them anew, and they filled the disk.
 */
import { setTimeout as wait } from 'node:timers/promises'
import { ALL_IDS } from '../src/store-link/databases/readDocuments'
import type { StoredDocument } from './documents'
import { storedDocument } from './documentStore'
import type { ForgetfulDatabase } from './replacement'

export const REVISIONS_KEPT = 100

type Revisions = StoredDocument & Pick<PouchDB.Core.GetMeta, '_revs_info'>

const IDS_AT_ONCE = 1000
const LONGEST_HOLD_MS = 20
/** For each part of the time that this takes, the tills get so many. */
const PARTS_FOR_TILLS = 4

/**
 * For a shop that an earlier version has kept. The library reads each revision before it deletes it, and lets nobody
 * else into the database meanwhile: so it gets a few at a time. Gives whether there was anything to forget.
 */
export async function forgetOldRevisions(database: ForgetfulDatabase, signal: AbortSignal): Promise<boolean> {
  let hasForgotten = false
  for (let startkey = ALL_IDS.startkey; ;) {
    const { rows } = await database.allDocs({ startkey, limit: IDS_AT_ONCE })
    if (!rows.length) return hasForgotten
    for (const { id, value } of rows)
      if (Number.parseInt(value.rev) > REVISIONS_KEPT && (await forget(database, id, signal))) hasForgotten = true
    startkey = `${rows.at(-1)!.id}\0`
  }
}

async function forget(database: ForgetfulDatabase, id: string, signal: AbortSignal): Promise<boolean> {
  const document: Revisions | undefined = await storedDocument(database, id, { revs_info: true })
  // It may have been deleted since the list was read.
  const revisions = document?._revs_info ?? []
  const stored = revisions.filter(({ status }) => status === 'available').length
  for (let kept = stored, step = 1; kept > REVISIONS_KEPT;) {
    kept = Math.max(kept - step, REVISIONS_KEPT)
    const start = performance.now()
    await database.compactDocument(id, kept)
    const held = performance.now() - start
    step = held < LONGEST_HOLD_MS ? step * 2 : Math.ceil(step / 2)
    await wait(held * PARTS_FOR_TILLS, undefined, { signal })
  }
  return stored > REVISIONS_KEPT
}
