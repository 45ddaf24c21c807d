/**
 * Brings documents from the replicas to the data services: each registers the types it
 * keeps, and after a login gets every document of them, then every change.
 *
 *   pouchPreChangesHelper.listenToMainDBChanges<ItemDocument>('item', {
 *     handle: ({ id, doc, isRemoved }) => (isRemoved ? items.remove(id) : items.put(formatted(doc))),
 *     reset: () => items.clear(),
 *     batchDone: () => items.raiseVersion()
 *   })
 *
 * A list that just holds the documents needs only pouchChangesEventHelper.initCollection2().
 */
import { ref } from 'vue'
import type { Services } from '../../core/services'
import { changeListeners } from './changeFeeds/changeListeners'
import { databaseFeed, NO_LONGER_FOLLOWS, type DatabaseFeed } from './changeFeeds/databaseFeed'
import { EVERY_TYPE } from './readDocuments'
import type { DatabaseName, StoredDocument } from './storedDocument'
import { wait } from '../../core/wait'

/** One document that arrived. The same may come twice: a known id is an update. */
export interface DocumentChange<Doc extends StoredDocument = StoredDocument> {
  id: string
  /** Of a deleted document only `_id` and `_rev` are left. */
  doc: Doc
  /** Deleted from the database, or marked as removed by the shop (`deleted` "1"). */
  isRemoved: boolean
}

export interface ChangeListener<Doc extends StoredDocument = StoredDocument> {
  handle(change: DocumentChange<Doc>): void
  /** Forgets everything made from earlier documents: those that follow may be another shop's. */
  reset(): void
  /** Called once after each batch of changes and after a reset: the time to tell the screens. */
  batchDone?(): void
}

export interface PouchPreChangesHelper {
  /** A later listener of the same type replaces the earlier one. The order of registration is that of the first read. */
  listenToMainDBChanges<Doc extends StoredDocument>(docType: string, listener: ChangeListener<Doc>): void
  listenToCoreDBChanges<Doc extends StoredDocument>(docType: string, listener: ChangeListener<Doc>): void
  listenToLicenceDBChanges<Doc extends StoredDocument>(docType: string, listener: ChangeListener<Doc>): void
  /** Gets every document of the users database. */
  listenToUsersDBChanges<Doc extends StoredDocument>(listener: ChangeListener<Doc>): void
  /** Called by login: the feeds start as soon as the shop's replicas are open too, and again for each new set of them. */
  loadData(): void
  /** @unused Whether the lists show all that the replicas hold, for tests. The server may have more. */
  areListsCurrent(): Promise<boolean>
  /** Until the shop's lists have been whole once, after a first copy too: what they lack may still come. Reactive. */
  areListsComing(): boolean
  /**
   * Await it before you count what a list holds, such as all customers. It resolves when the lists show everything that
   * the shop has, or everything that the replica has while no server answers. Rejects when the signal is aborted, and
   * with a text when the lists no longer follow the replica.
   */
  untilListsAreWhole(signal?: AbortSignal, database?: DatabaseName): Promise<void>
}

declare module '../../core/appState' {
  interface AppState {
    /** Somebody waits for figures, and they for the lists. */
    areListsAwaited?: boolean
  }
}

const LOOK_EVERY_MS = 250
const DATABASES = ['coredb', 'maindb', 'licencedb', '_users'] as const

export function pouchPreChangesHelper(services: Services): PouchPreChangesHelper {
  const { appEvents, appLifetime, appState, tendrikPouchSvc } = services
  const listeners = changeListeners(services)
  const feeds = new Map<DatabaseName, DatabaseFeed>()
  const isComing = ref(true)

  function register(database: DatabaseName, docType: string, listener: ChangeListener<never>): void {
    listeners.add(database, docType, listener)
    feeds.get(database)?.addType(docType)
  }

  async function watchUntilWhole(feed: DatabaseFeed): Promise<void> {
    const isFilling = () => tendrikPouchSvc.getThisLocalPouchDBContoller('maindb')?.isFilling()
    while (feeds.get('maindb') === feed) {
      if (!isFilling() && (await feed.isCurrent().catch(() => false))) return void (isComing.value = false)
      await wait(LOOK_EVERY_MS)
    }
  }

  async function areListsCurrent(): Promise<boolean> {
    const answers = await Promise.all([...feeds.values()].map(feed => feed.isCurrent()))
    return answers.length > 0 && answers.every(Boolean) && !listeners.isInBatch()
  }

  async function isMoreComing(database: DatabaseName): Promise<boolean> {
    const replica = tendrikPouchSvc.getThisLocalPouchDBContoller(database)
    if (!replica || !(isComing.value || replica.isBehind())) return false
    const areCurrent = await areListsCurrent().catch(() => Promise.reject(NO_LONGER_FOLLOWS))
    return !areCurrent || Boolean(await replica.twinAhead())
  }

  function startFeeds(): void {
    const before = feeds.get('maindb')
    for (const database of DATABASES) {
      const replica = tendrikPouchSvc.getThisLocalPouchDBContoller(database)
      if (replica && !feeds.has(database)) feeds.set(database, databaseFeed(services, database, replica, listeners))
    }
    const feed = feeds.get('maindb')
    if (feed && !before) void watchUntilWhole(feed)
  }

  function stopFeeds(): void {
    for (const feed of feeds.values()) feed.stop()
    feeds.clear()
    isComing.value = true
  }

  appEvents.on('pouchSvcInitDone', () => appState.isLoggedIn && startFeeds())
  appEvents.on('pouchSvcClosed', () => {
    stopFeeds()
    listeners.reset()
  })
  appLifetime.onStop(stopFeeds)

  return {
    listenToMainDBChanges: (docType, listener) => register('maindb', docType, listener),
    listenToCoreDBChanges: (docType, listener) => register('coredb', docType, listener),
    listenToLicenceDBChanges: (docType, listener) => register('licencedb', docType, listener),
    listenToUsersDBChanges: listener => register('_users', EVERY_TYPE, listener),
    loadData: startFeeds,
    areListsComing: () => isComing.value,
    areListsCurrent,
    async untilListsAreWhole(signal, database = 'maindb') {
      try {
        while (feeds.size > 0 && (await isMoreComing(database))) {
          appState.areListsAwaited = true
          await wait(LOOK_EVERY_MS)
          signal?.throwIfAborted()
        }
      } finally {
        appState.areListsAwaited = undefined
      }
    }
  }
}
