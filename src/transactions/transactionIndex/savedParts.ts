/**
 * Where the index lives between two starts: in local documents of the replica itself, which
 * are never replicated and end with it. Each part adds to those before it.
 */
import type { Database } from '../../platform/localDatabases'
import type { IndexEntry } from './indexEntry'

export interface SavedPart {
  /** How far the replica's changes were read. */
  since: number | string
  /** By document id; null for those that are no longer there. */
  changed: Record<string, IndexEntry | null>
}

export interface SavedParts {
  /** In the order in which they were added. */
  read(): AsyncGenerator<SavedPart>
  add(part: SavedPart): Promise<void>
}

/** Raise the number when entries get another form: the index is then made anew. */
const idOf = (position: number) => `_local/transactionIndex1_${position}`

export function savedParts(replica: Database): SavedParts {
  let count = 0
  return {
    async *read() {
      for (;;) {
        const part = await readPart(replica, idOf(count))
        if (!part) return
        count++
        yield part
      }
    },
    async add(part) {
      await replica.put({ _id: idOf(count), ...part })
      count++
    }
  }
}

async function readPart(replica: Database, id: string): Promise<SavedPart | undefined> {
  try {
    return await replica.get<SavedPart>(id)
  } catch (error) {
    if ((error as PouchDB.Core.Error).status === 404) return undefined
    throw error
  }
}
