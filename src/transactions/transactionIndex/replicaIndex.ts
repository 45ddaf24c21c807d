/**
 * The index of one replica. It reads the replica's changes in their order, so that it only
 * needs to know how far it came; the first time that is every document.
 */
import { inTurn } from '../../core/inTurn'
import type { Database } from '../../platform/localDatabases'
import type { StoredDocument } from '../../store-link/databases/storedDocument'
import { takenOver } from '../../store-link/databases/takenOver'
import { entryStore, type EntryStore, type IndexChange } from './entryStore'
import { indexEntry } from './indexEntry'
import { savedParts, type SavedPart } from './savedParts'

/** More at once hold up the screen on slow devices and are hardly faster. */
const BATCH_SIZE = 100

/** What came after the last saved part is read again at the next start. */
const CHANGES_A_PART = 2000

export interface ReplicaIndex {
  entriesOf: EntryStore['ofType']
  /** Reads all changes up to now, as fast as it can. */
  readOn(): Promise<void>
  /** The same while nobody waits for it: after each batch the screen comes first. */
  readOnInIdleTime(): Promise<void>
}

export interface IndexWatcher {
  /** Called after each batch, with the places reached and to reach in the replica's changes. */
  onProgress(since: number, end: number): void
  onError(error: unknown): void
}

export function replicaIndex(replica: Database, { onProgress, onError }: IndexWatcher): ReplicaIndex {
  const entries = entryStore()
  const saved = savedParts(replica)
  const run = inTurn()
  let unsaved: SavedPart = { since: 0, changes: [] }
  let unsavedChanges = 0
  let canSave = true
  let waiting = 0
  let nextRead: Promise<void> | undefined

  function apply({ since, changes }: SavedPart): void {
    entries.apply(changes)
    unsaved.since = since
  }

  async function load(): Promise<void> {
    for await (const part of saved.read()) apply(part)
  }

  /** False after the last one. */
  async function readBatch(): Promise<boolean> {
    const { results, last_seq } = await replica.changes<StoredDocument>({
      since: unsaved.since,
      limit: BATCH_SIZE,
      include_docs: true
    })
    const changes = results.flatMap<IndexChange>(({ id, doc, deleted }) => {
      const entry = deleted ? undefined : indexEntry(takenOver(doc!))
      return entry ?? (entries.has(id) ? id : [])
    })
    apply({ since: last_seq, changes })
    unsaved.changes.push(...changes)
    unsavedChanges += results.length
    if (unsavedChanges >= CHANGES_A_PART) await save()
    return results.length === BATCH_SIZE
  }

  /** When another window of this device saves the same, or the disk is full, the index goes on in memory. */
  async function save(): Promise<void> {
    try {
      if (canSave) await saved.add(unsaved)
    } catch (error) {
      canSave = false
      onError(error)
    }
    unsaved = { since: unsaved.since, changes: [] }
    unsavedChanges = 0
  }

  async function readToEnd(): Promise<void> {
    nextRead = undefined
    let end = 0
    while (await readBatch()) {
      end ||= Number((await replica.info()).update_seq)
      onProgress(Number(unsaved.since), end)
      if (!waiting) await idleMoment()
    }
    onProgress(end, end)
  }

  /** Callers that ask before the read has begun share it. */
  const readOn = () => (nextRead ??= run(readToEnd))

  void run(load).catch(onError)
  return {
    entriesOf: entries.ofType,
    async readOn() {
      waiting++
      await readOn().finally(() => waiting--)
    },
    readOnInIdleTime: readOn
  }
}

/** Not every browser tells when it is idle. */
function idleMoment(): Promise<unknown> {
  return new Promise(resolve => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(resolve, { timeout: 1000 })
    else setTimeout(resolve, 0)
  })
}
