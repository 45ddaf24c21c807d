/** Document databases on the device and handles on the server's. */
import PouchDB from 'pouchdb-browser'
import findPlugin from 'pouchdb-find'
import type { Services } from '../core/services'
import { fetchWithPauses } from './fetchWithPauses'

export type Database = PouchDB.Database

export interface RemoteAccount {
  username: string
  password: string
}

export interface LocalDatabases {
  /** Only replicas may forget their history: what is written here and synchronised needs it. */
  open(name: string, options?: { isWrittenHere?: boolean }): Database
  /**
   * A database that is followed holds one of the six connections that a browser opens to a server
   * for all its tabs together. One that changes seldom can do without: `isPolled`.
   */
  openRemote(url: string, account?: RemoteAccount, options?: { isPolled?: boolean }): Database
}

/** Several feeds and the replication listen on one handle. */
const MAX_LISTENERS = 20

export function localDatabases(_services: Services): LocalDatabases {
  PouchDB.plugin(findPlugin)
  return {
    open(name, { isWrittenHere } = {}) {
      const database = new PouchDB(name, {
        adapter: 'idb',
        auto_compaction: true,
        ...(!isWrittenHere && { revs_limit: 1 })
      })
      database.setMaxListeners(MAX_LISTENERS)
      return database
    },
    openRemote: (url, account, { isPolled } = {}) =>
      new PouchDB(url, {
        skip_setup: true,
        ...(account && { auth: account }),
        ...(isPolled && { fetch: fetchWithPauses })
      })
  }
}
