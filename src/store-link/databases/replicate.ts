/** Copies a database of the server to the device and follows it, for as long as it is not cancelled. */
import type { Database } from '../../platform/localDatabases'
import { EVERY_TYPE, readDocuments } from './readDocuments'

/** The library waits up to ten minutes, long after the server is back. */
const LONGEST_RETRY_DELAY_MS = 10_000

/** The account may only read, so the place reached is noted on the device alone. */
const OPTIONS = { batch_size: 250, checkpoint: 'target' } as const

/** `onError` gets what ends the copying, `onInterruption` is called before each new attempt. */
export function replicate(
  from: Database,
  to: Database,
  onError: (error: unknown) => void,
  onInterruption = () => {}
): { cancel(): void; isFilling(): boolean } {
  let following: PouchDB.Replication.Replication<object> | undefined
  let isCancelled = false
  let isFilling = false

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
    const { update_seq: since } = await from.info()
    for await (const documents of readDocuments(from, EVERY_TYPE, { attachments: true })) {
      if (isCancelled) return
      await to.bulkDocs(documents, { new_edits: false })
    }
    await to.replicate.from(from, { ...OPTIONS, since })
  }

  function follow(): void {
    following = to.replicate.from(from, {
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
    cancel() {
      isCancelled = true
      following?.cancel()
    }
  }
}
