/** Copies a database of the server to the device and follows it, for as long as it is not cancelled. */
import type { Database } from '../../platform/localDatabases'
import { pagesOfFirstCopy } from './firstCopy'
import { followedSource, repeatingReader } from './replicationSources'
import type { StoredDocument } from './storedDocument'

const FIRST_RETRY_DELAY_MS = 1000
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
  /** From the start, and from each lost link, until all that the server has is here. */
  isBehind(): boolean
  /** False when no first copy is under way. */
  readAlong(reader: FirstCopyReader): boolean
  /** For when the server is back: one that lost its power never answers what it was asked before. */
  resume(): void
  cancel(): void
}

export interface ReplicationWatcher {
  /** Gets the first failure after all went well. */
  onError?(error: unknown): void
  /** Called at each failure. */
  onInterruption?(): void
  /** Gets the percent of a long first copy, then nothing. */
  onProgress?(percent?: number): void
  /** All that the server has is here. */
  onCaughtUp?(): void
  /** The server has gone back to an earlier state: the replica can never follow it again. */
  onLostHistory?(): void
  /** Asked after a lost link. Only what the replica was copied from may be followed. */
  isSameServer?(): Promise<boolean>
}

/** Fewer are copied before anybody could read about it. */
const DOCUMENTS_WORTH_TELLING = 3000

export function replicate(from: Database, to: Database, watcher: ReplicationWatcher = {}): Replication {
  const firstCopySource = repeatingReader(from)
  let following: PouchDB.Replication.Replication<object> | undefined
  let retryTimer: ReturnType<typeof setTimeout> | undefined
  let retryDelay = 0
  let isCancelled = false
  let isFilling = false
  let isBehind = true
  /** Only while the pages of a first copy are being written. */
  let readers: FirstCopyReader[] | undefined

  async function start(): Promise<void> {
    try {
      isFilling = (await to.info()).doc_count === 0
      if (isFilling) await fill()
    } catch (error) {
      // What is missing comes with the replication, only slower.
      if (!isCancelled) watcher.onError?.(error)
    }
    isFilling = false
    if (!isCancelled) follow()
  }

  /** For an empty copy, three times as fast as the replication, which first looks for each document there. */
  async function fill(): Promise<void> {
    const { doc_count: amount, update_seq: since } = await from.info()
    const tell = (percent?: number) => amount > DOCUMENTS_WORTH_TELLING && watcher.onProgress?.(percent)
    let copied = 0
    let reached: number | string | undefined
    readers = []
    try {
      for await (const documents of pagesOfFirstCopy(firstCopySource.database)) {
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

  /** The library could try again by itself, but would go on with whatever server answers there. */
  function follow(): void {
    const source = followedSource(from, to, () => watcher.onLostHistory?.())
    const attempt = to.replicate.from(source, { ...OPTIONS, live: true })
    following = attempt
    void attempt
      .on('paused', () => following === attempt && catchUp())
      .on('error', error => following === attempt && retryAfter(error))
  }

  function catchUp(): void {
    retryDelay = 0
    if (isBehind) watcher.onCaughtUp?.()
    isBehind = false
  }

  function retryAfter(error: unknown): void {
    if (isCancelled) return
    isBehind = true
    if (!retryDelay) watcher.onError?.(error)
    watcher.onInterruption?.()
    retryDelay = Math.min(retryDelay * 2 || FIRST_RETRY_DELAY_MS, LONGEST_RETRY_DELAY_MS)
    clearTimeout(retryTimer)
    retryTimer = setTimeout(followAgain, retryDelay)
  }

  async function followAgain(): Promise<void> {
    stopFollowing()
    isBehind = true
    try {
      const isSame = (await watcher.isSameServer?.()) ?? true
      if (isSame && !isCancelled && !following) follow()
    } catch (error) {
      retryAfter(error)
    }
  }

  function stopFollowing(): void {
    clearTimeout(retryTimer)
    const last = following
    following = undefined
    last?.cancel()
  }

  void start()
  return {
    isFilling: () => isFilling,
    isBehind: () => isBehind,
    readAlong: reader => Boolean(readers?.push(reader)),
    resume() {
      if (isFilling) firstCopySource.repeat()
      else if (!isCancelled) void followAgain()
    },
    cancel() {
      isCancelled = true
      stopFollowing()
    }
  }
}
