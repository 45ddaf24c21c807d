/** One database of the shop on the device, with its twin on the server that it is copied from. */
import type { Services } from '../../app/services'
import type { Database, RemoteAccount } from '../../platform/localDatabases'

export interface ReplicaParameters {
  localPouchDBName: string
  /** The twin; absent where there is none to copy from. */
  twin?: { couchUrl: string; couchInfo?: RemoteAccount }
}

export interface TendrikPouch {
  readonly localPouchDB: Database
  readonly remotePouchDB?: Database
  /** Opens a feed that ends with the replica. */
  changes(options: PouchDB.Core.ChangesOptions): PouchDB.Core.Changes<object>
  closeLocalAndRemoteDBs(): Promise<void>
  /** Closes it and deletes what the device holds of it. */
  destroy(): Promise<void>
}

export interface TendrikPouchSvcHelper {
  /** Opens the replica and begins to copy. */
  tendrikPouch(parameters: ReplicaParameters): TendrikPouch
}

/** The library's own batches of 100 cost a first copy several times as many requests. */
const BATCH_SIZE = 1000
/** The library waits up to ten minutes, long after the server is back. */
const LONGEST_RETRY_DELAY_MS = 10_000

export function tendrikPouchSvcHelper({ localDatabases, loggerSvc }: Services): TendrikPouchSvcHelper {
  return {
    tendrikPouch({ localPouchDBName, twin }) {
      const localPouchDB = localDatabases.open(localPouchDBName)
      const remotePouchDB = twin && localDatabases.openRemote(twin.couchUrl, twin.couchInfo)
      const running: { cancel(): void }[] = []

      if (remotePouchDB) {
        const replication = localPouchDB.replicate.from(remotePouchDB, {
          live: true,
          retry: true,
          batch_size: BATCH_SIZE,
          // The account may only read.
          checkpoint: 'target',
          back_off_function: delay => Math.min(delay * 2 || 1000, LONGEST_RETRY_DELAY_MS)
        })
        void replication.on('error', error => {
          loggerSvc.error(error)
          loggerSvc.error(`Replication Failed<${twin.couchUrl}>`)
        })
        running.push(replication)
      }

      function cancelAll(): void {
        for (const work of running) work.cancel()
      }

      return {
        localPouchDB,
        remotePouchDB,
        changes(options) {
          const feed = localPouchDB.changes(options)
          running.push(feed)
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
