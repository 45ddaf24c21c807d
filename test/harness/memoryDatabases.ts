/** Local databases that live in the test's memory. Two opened under one name share their documents. */
import type { LocalDatabases } from '../../src/platform/localDatabases'
import { PouchDB } from './pouchDb'

let lastDevice = 0

/** The databases of one device: another call gives another, empty device. */
export function memoryDatabases(): LocalDatabases {
  const device = `device${++lastDevice}-`
  return {
    open(name, { isWrittenHere } = {}) {
      const database = new PouchDB(device + name, {
        adapter: 'memory',
        auto_compaction: true,
        ...(!isWrittenHere && { revs_limit: 1 })
      })
      database.setMaxListeners(20)
      return database
    },
    openRemote: (url, account) =>
      new PouchDB(url, { adapter: 'http', skip_setup: true, ...(account && { auth: account }) })
  }
}
