/**
 * Where the index lives between two starts: in local documents of the replica itself, which
 * are never replicated and end with it. Each part adds to those before it.
 */
import type { Database } from '../../platform/localDatabases'
import type { IndexChange } from './entryStore'

export interface SavedPart {
  /** How far the replica's changes were read. */
  since: number | string
  /** In their order. */
  changes: IndexChange[]
}

export interface SavedParts {
  /** In the order in which they were added. */
  read(): AsyncGenerator<SavedPart>
  add(part: SavedPart): Promise<void>
}

/** Raise the number when entries get another form: the index is then made anew. */
const idOf = (position: number) => `_local/transactionIndex5_${position}`

/** As one text: the database takes many times as long to hand over thousands of records, all in one task. */
type StoredPart = { json: string }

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
      await replica.put<StoredPart>({ _id: idOf(count), json: JSON.stringify(part) })
      count++
    }
  }
}

async function readPart(replica: Database, id: string): Promise<SavedPart | undefined> {
  try {
    return JSON.parse((await replica.get<StoredPart>(id)).json) as SavedPart
  } catch (error) {
    if ((error as PouchDB.Core.Error).status === 404) return undefined
    throw error
  }
}
