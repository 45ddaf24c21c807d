/** One database of the shop on the device, with its twin on the server that it is copied from. */
import type { Services } from '../../app/services'
import type { Database, RemoteAccount } from '../../platform/localDatabases'

export interface ReplicaParameters {
  localPouchDBName: string
  /** The twin; absent where there is none to copy from. */
  remote?: { couchUrl: string; couchInfo?: RemoteAccount }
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

export function tendrikPouchSvcHelper(_services: Services): TendrikPouchSvcHelper {
  throw new Error('tendrikPouchSvcHelper is being written')
}
