/** Copies a database of the server to the device and follows it, for as long as it is not cancelled. */
import type { Database } from '../../platform/localDatabases'
import { pagesOfFirstCopy } from './firstCopy'
import type { StoredDocument } from './storedDocument'

/** The library waits up to ten minutes, long after the server is back. */
const LONGEST_RETRY_DELAY_MS = 10_000

/** The account may only read, so the place reached is noted on the device alone. */
const OPTIONS = { batch_size: 250, checkpoint: 'target' } as const

/** Gets what a first copy writes, which saves reading it all back. */
export interface FirstCopyReader {
  written(documents: StoredDocument[]): void
  /** With the sequence of the replica up to which it has got everything; none when the copy broke off. */
  ended(sequence?: number | string): void
}

export interface Replication {
  isFilling(): boolean
  /** False when no first copy is under way. */
  readAlong(reader: FirstCopyReader): boolean
  cancel(): void
}

/** Fewer are copied before anybody could read about it. */
const DOCUMENTS_WORTH_TELLING = 3000

/**
 * `onError` gets what ends the copying, `onInterruption` is called before each new attempt, and
 * `onProgress` gets the percent of a long first copy, then nothing.
 */
export function replicate(
  from: Database,
  to: Database,
  onError: (error: unknown) => void,
  onInterruption = () => {},
  onProgress: (percent?: number) => void = () => {}
): Replication {
  let following: PouchDB.Replication.Replication<object> | undefined
  let isCancelled = false
  let isFilling = false
  /** Only while the pages of a first copy are being written. */
  let readers: FirstCopyReader[] | undefined

  async function start(): Promise<void> {
    try {
      isFilling = (await to.info()).doc_count === 0
      if (isFilling) await fill()
    } catch (error) {
      // What is missing comes with the replication, only slower.
      if (!isCancelled) onError(error)
    }
    isFilling = false
    if (!isCancelled) follow()
  }

  /** For an empty copy, three times as fast as the replication, which first looks for each document there. */
  async function fill(): Promise<void> {
    const { doc_count: amount, update_seq: since } = await from.info()
    const tell = (percent?: number) => amount > DOCUMENTS_WORTH_TELLING && onProgress(percent)
    let copied = 0
    let reached: number | string | undefined
    readers = []
    try {
      for await (const documents of pagesOfFirstCopy(from)) {
        if (isCancelled) return
        await to.bulkDocs(documents, { new_edits: false })
        for (const reader of readers) reader.written(documents)
        copied += documents.length
        tell(Math.min(100, Math.floor((copied * 100) / amount)))
      }
      reached = (await to.info()).update_seq
    } finally {
      for (const reader of readers) reader.ended(reached)
      readers = undefined
      tell(undefined)
    }
    await to.replicate.from(from, { ...OPTIONS, since })
  }

  function follow(): void {
    following = to.replicate.from(withLastingInfo(from), {
      ...OPTIONS,
      live: true,
      retry: true,
      back_off_function: delay => Math.min(delay * 2 || 1000, LONGEST_RETRY_DELAY_MS)
    })
    void following.on('error', onError).on('paused', failure => void (failure && onInterruption()))
  }

  void start()
  return {
    isFilling: () => isFilling,
    readAlong: reader => Boolean(readers?.push(reader)),
    cancel() {
      isCancelled = true
      following?.cancel()
    }
  }
}

/**
 * After each batch the library asks for `info`, only to count its progress, and catches no failure of that:
 * a server that has just gone would leave an uncaught error. Its next question for changes notices the outage.
 */
function withLastingInfo(database: Database): Database {
  const info = () => database.info().catch(() => ({ db_name: database.name, doc_count: 0, update_seq: 0 }))
  return new Proxy(database, {
    get: (target, name) => (name === 'info' ? info : (Reflect.get(target, name) as unknown))
  })
}
