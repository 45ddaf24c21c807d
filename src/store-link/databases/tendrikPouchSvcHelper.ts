/** One database of the shop on the device, with its twin on the server that it is copied from. */
import type { Services } from '../../core/services'
import type { Database, RemoteAccount } from '../../platform/localDatabases'
import { replicate, type Replication } from './replicate'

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
  readAlong: Replication['readAlong']
  /** Opens a feed that ends with the replica. */
  changes(options: PouchDB.Core.ChangesOptions): PouchDB.Core.Changes<object>
  closeLocalAndRemoteDBs(): Promise<void>
  /** Closes it and deletes what the device holds of it. */
  destroy(): Promise<void>
}

export interface TendrikPouchSvcHelper {
  /**
   * Opens the replica and begins to copy. `onLost` is called when the device has closed it for
   * good: another tab cleared the storage, or the system did.
   */
  tendrikPouch(parameters: ReplicaParameters, onLost?: () => void): TendrikPouch
}

declare module '../../core/appState' {
  interface AppState {
    /** In percent, while a new device copies a big shop. */
    firstCopyProgress?: number
  }
}

export function tendrikPouchSvcHelper({ appState, localDatabases, loggerSvc }: Services): TendrikPouchSvcHelper {
  const tellProgress = (percent?: number) => void (appState.firstCopyProgress = percent)
  return {
    tendrikPouch({ localPouchDBName, twin, isPolled }, onLost) {
      const localPouchDB = localDatabases.open(localPouchDBName)
      const remotePouchDB = twin && localDatabases.openRemote(twin.couchUrl, twin.couchInfo, { isPolled })
      const replication =
        remotePouchDB &&
        replicate(remotePouchDB, localPouchDB, logFailure, () => void localPouchDB.info().catch(onLost), tellProgress)
      const feeds: PouchDB.Core.Changes<object>[] = []

      function logFailure(error: unknown): void {
        loggerSvc.error(error)
        loggerSvc.error(`Replication Failed<${twin?.couchUrl}>`)
      }

      function cancelAll(): void {
        replication?.cancel()
        for (const feed of feeds) feed.cancel()
      }

      return {
        localPouchDB,
        remotePouchDB,
        readAlong: reader => Boolean(replication?.readAlong(reader)),
        isFilling: () => Boolean(replication?.isFilling()),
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
