/** One database of the shop on the device, with its twin on the server that it is copied from. */
import type { Services } from '../../core/services'
import type { Database, RemoteAccount } from '../../platform/localDatabases'
import { replicate, type Replication } from './replicate'
import { wholeCopyMark } from './wholeCopyMark'
import { wait } from '../../core/wait'

export interface ReplicaParameters {
  localPouchDBName: string
  /** The twin; absent where there is none to copy from. */
  twin?: { couchUrl: string; couchInfo?: RemoteAccount }
  /** Changes may take seconds to arrive. */
  isPolled?: boolean
}

export interface TendrikPouch {
  readonly localPouchDB: Database
  readonly remotePouchDB?: Database
  /** The first copy is under way: the replica still lacks documents of any age. */
  isFilling(): boolean
  /** The shop may have more than the replica: since the start or a lost link it has not caught up. Always so without a twin. */
  isBehind(): boolean
  /** The twin, when it answers. */
  answeringTwin(): Promise<Database | undefined>
  /** The same, when the replica is behind it. */
  twinAhead(): Promise<Database | undefined>
  /** Whether it has ever held all of the shop. */
  wasEverWhole(): Promise<boolean>
  readAlong: Replication['readAlong']
  /** For when the server is back after a silence. */
  resume(): void
  /** Opens a feed that ends with the replica. */
  changes(options: PouchDB.Core.ChangesOptions): PouchDB.Core.Changes<object>
  closeLocalAndRemoteDBs(): Promise<void>
  /** Closes it and deletes what the device holds of it. */
  destroy(): Promise<void>
}

export interface ReplicaEnds {
  /** The device has closed it for good: another tab cleared the storage, or the system did. */
  onClosed?(): void
  /** The server was put back to an earlier state: only a new copy can follow it. */
  onLostHistory?(): void
}

export interface TendrikPouchSvcHelper {
  /** Opens the replica and begins to copy. */
  tendrikPouch(parameters: ReplicaParameters, ends?: ReplicaEnds): TendrikPouch
}

declare module '../../core/appState' {
  interface AppState {
    /** In percent, while a new device copies a big shop. */
    firstCopyProgress?: number
  }
}

const LONGEST_ANSWER_MS = 3000
const STORAGE_FULL =
  'The storage of this device is full: it no longer gets what the shop books. Please free some space, then open the shop again.'

export function tendrikPouchSvcHelper(services: Services): TendrikPouchSvcHelper {
  const { appState, localDatabases, loggerSvc, popups } = services
  const tellProgress = (percent?: number) => void (appState.firstCopyProgress = percent)
  /** Then the browser has closed all databases and opens none: the lists in memory and the server are left to work with. */
  let isStorageFull = false

  function noteFullStorage(): void {
    if (!isStorageFull) popups.tell('Message', STORAGE_FULL)
    isStorageFull = true
  }

  return {
    tendrikPouch({ localPouchDBName, twin, isPolled }, { onClosed, onLostHistory } = {}) {
      const localPouchDB = localDatabases.open(localPouchDBName)
      const remotePouchDB = twin && localDatabases.openRemote(twin.couchUrl, twin.couchInfo, { isPolled })
      const mark = wholeCopyMark(localPouchDB)
      const replication =
        remotePouchDB &&
        replicate(remotePouchDB, localPouchDB, {
          onError: logFailure,
          onInterruption: () => void (isStorageFull || localPouchDB.info().catch(onClosed)),
          onProgress: tellProgress,
          onCaughtUp: () => void mark.set().catch(logFailure),
          onLostHistory,
          isSameServer: () => services.storeLink.isSameServer()
        })
      const feeds: PouchDB.Core.Changes<object>[] = []

      function logFailure(error: unknown): void {
        loggerSvc.error(error)
        loggerSvc.error(`Replication Failed<${twin?.couchUrl}>`)
        if (isOfFullStorage(error)) noteFullStorage()
      }

      function cancelAll(): void {
        replication?.cancel()
        for (const feed of feeds) feed.cancel()
      }

      const isBehind = () => replication?.isBehind() ?? true
      const answeringTwin = async () => (remotePouchDB && (await answers(remotePouchDB)) ? remotePouchDB : undefined)

      return {
        localPouchDB,
        remotePouchDB,
        readAlong: reader => Boolean(replication?.readAlong(reader)),
        isFilling: () => Boolean(replication?.isFilling()),
        isBehind,
        answeringTwin,
        twinAhead: async () => (isBehind() ? answeringTwin() : undefined),
        wasEverWhole: mark.isSet,
        resume: () => replication?.resume(),
        changes(options) {
          const feed = localPouchDB.changes(options)
          feeds.push(feed)
          return feed
        },
        async closeLocalAndRemoteDBs() {
          cancelAll()
          await Promise.all([localPouchDB.close(), remotePouchDB?.close()])
        },
        async destroy() {
          cancelAll()
          await Promise.all([localPouchDB.destroy(), remotePouchDB?.close()])
        }
      }
    }
  }
}

function answers(database: Database): Promise<boolean> {
  const hasAnswer = database.info().then(
    () => true,
    () => false
  )
  return Promise.race([hasAnswer, wait(LONGEST_ANSWER_MS).then(() => false)])
}

/** Browsers put it into the name, the message or the reason. */
const isOfFullStorage = (error: unknown) => /quota/i.test(`${String(error)} ${JSON.stringify(error)}`)
