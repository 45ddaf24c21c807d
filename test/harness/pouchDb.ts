/** PouchDB in Node with all that the tests use of it. */
import memoryAdapter from 'pouchdb-adapter-memory'
import httpAdapter from 'pouchdb-adapter-http'
import PouchDB from 'pouchdb-core'
import findPlugin from 'pouchdb-find'
import mapReduce from 'pouchdb-mapreduce'
import replication from 'pouchdb-replication'

// Test files may share a worker, where the package keeps what an earlier one plugged in.
const isPlugged = Object.hasOwn(PouchDB, 'replicate')
if (!isPlugged)
  PouchDB.plugin(memoryAdapter).plugin(httpAdapter).plugin(replication).plugin(mapReduce).plugin(findPlugin)

export { PouchDB }
