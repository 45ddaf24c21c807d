/** Document databases on the device and handles on the server's. */
import PouchDB from 'pouchdb-browser'
import findPlugin from 'pouchdb-find'
import type { Services } from '../app/services'

export type Database = PouchDB.Database

export interface RemoteAccount {
  username: string
  password: string
}

export interface LocalDatabases {
  /** Only replicas may forget their history: what is written here and synchronised needs it. */
  open(name: string, options?: { isWrittenHere?: boolean }): Database
  openRemote(url: string, account?: RemoteAccount): Database
}

/** Several feeds and the replication listen on one handle. */
const MAX_LISTENERS = 20

export function localDatabases(_services: Services): LocalDatabases {
  PouchDB.plugin(findPlugin)
  return {
    open(name, { isWrittenHere } = {}) {
      const database = new PouchDB(name, { adapter: 'idb', auto_compaction: true, ...(!isWrittenHere && { revs_limit: 1 }) })
      database.setMaxListeners(MAX_LISTENERS)
      return database
    },
    openRemote: (url, account) => new PouchDB(url, { skip_setup: true, ...(account && { auth: account }) })
  }
}
