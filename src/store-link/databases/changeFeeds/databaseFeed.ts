/**
 * Follows one replica: first every document of the registered types, then each change. After
 * a failure it goes on where it stopped.
 */
import type { Services } from '../../../core/services'
import type { DocumentChange } from '../pouchPreChangesHelper'
import { readDocuments } from '../readDocuments'
import type { DatabaseName, StoredDocument } from '../storedDocument'
import type { TendrikPouch } from '../tendrikPouchSvcHelper'
import type { ChangeListeners } from './changeListeners'
import { slicedQueue } from './slicedQueue'

const MAX_RETRY_COUNT = 10
const RETRY_DELAY_MS = 2000
/** A feed that held this long works: what fails later is a new failure. */
const WORKS_AFTER_MS = 10_000
export const NO_LONGER_FOLLOWS = 'The lists on this device no longer follow the shop. Please restart the application.'

export interface DatabaseFeed {
  /** For a type that was registered after the start. */
  addType(docType: string): void
  /** Whether all that the replica holds has been handed on. */
  isCurrent(): Promise<boolean>
  stop(): void
}

export function databaseFeed(
  services: Services,
  database: DatabaseName,
  replica: TendrikPouch,
  listeners: ChangeListeners
): DatabaseFeed {
  const { loggerSvc, popups, tendrikPouchSvc } = services
  const { localPouchDB } = replica
  const typesToRead = listeners.typesOf(database)
  // Everything passes this one queue, so that the newest version of a document comes last.
  const changes = slicedQueue<DocumentChange>(change => listeners.hand(database, change))
  let feed: PouchDB.Core.Changes<object> | undefined
  let lastSequence: number | string | undefined
  let openedAt = Infinity
  let retryCount = 0
  let retryTimer: ReturnType<typeof setTimeout> | undefined
  let isStopped = false
  /** All is read, and what the first copy writes is all that is new. */
  let waitsForCopy = false
  let isReadingAlong = replica.readAlong({
    written: documents => isStopped || changes.push(documents.map(changeTo)),
    ended(sequence) {
      isReadingAlong = false
      lastSequence = sequence ?? lastSequence
      if (waitsForCopy) runAgain()
    }
  })

  async function run(): Promise<void> {
    try {
      // Taken before the first read: what changes meanwhile comes again.
      lastSequence ??= await firstSequence()
      await readAndFollow()
    } catch (error) {
      retry(error)
    }
  }

  async function firstSequence(): Promise<number | string> {
    if (database === 'maindb') await tendrikPouchSvc.compareLocalPouchWithCouchDB(localPouchDB)
    return (await localPouchDB.info()).update_seq
  }

  /** Follows in the moment in which nothing is left to read, so that no type can slip in between. */
  async function readAndFollow(): Promise<void> {
    while (typesToRead.length > 0) {
      for await (const documents of readDocuments(localPouchDB, typesToRead[0])) {
        if (isStopped) return
        changes.push(documents.map(changeTo))
      }
      typesToRead.shift()
    }
    if (isReadingAlong) waitsForCopy = true
    else if (!isStopped) openFeed()
  }

  function runAgain(): void {
    feed?.cancel()
    feed = undefined
    waitsForCopy = false
    if (!isStopped) void run()
  }

  function openFeed(): void {
    feed = replica.changes({ live: true, include_docs: true, return_docs: false, since: lastSequence })
    void feed
      .on('change', ({ doc, seq }) => {
        lastSequence = seq
        changes.push([changeTo(doc as StoredDocument)])
      })
      .on('error', retry)
    openedAt = Date.now()
  }

  function retry(error: unknown): void {
    if (isStopped) return
    feed = undefined
    if (Date.now() - openedAt > WORKS_AFTER_MS) retryCount = 0
    openedAt = Infinity
    retryCount++
    loggerSvc.error(error)
    loggerSvc.error(`${database}  Retry Count ${retryCount}`)
    if (retryCount <= MAX_RETRY_COUNT) retryTimer = setTimeout(run, RETRY_DELAY_MS)
    else popups.tell('Message', NO_LONGER_FOLLOWS)
  }

  void run()
  return {
    addType(docType) {
      typesToRead.push(docType)
      if (feed || waitsForCopy) runAgain()
    },
    async isCurrent() {
      if (waitsForCopy) return changes.isEmpty()
      const { results } = await localPouchDB.changes({ since: lastSequence ?? 'now', limit: 1 })
      return feed !== undefined && results.length === 0 && changes.isEmpty()
    },
    stop() {
      isStopped = true
      changes.clear()
      clearTimeout(retryTimer)
      feed?.cancel()
    }
  }
}

function changeTo(doc: StoredDocument & { _deleted?: boolean }): DocumentChange {
  return { id: doc._id, doc, isRemoved: doc._deleted === true || doc.deleted === '1' }
}
