import { randomUUID } from 'node:crypto'
import { chmodSync, mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { isDeepStrictEqual } from 'node:util'
import memoryAdapter from 'pouchdb-adapter-memory'
import PouchDB from 'pouchdb-core'
import mapReduce from 'pouchdb-mapreduce'
import { REPLICATED_NAMES, type DatabaseName, type StoredDocument } from './documents'
import { highestNumber, stagedStore, type LastNumbers, type StagedStore } from './documentStore'

PouchDB.plugin(memoryAdapter).plugin(mapReduce)

/** The secrets hold password hashes and the server's identity: no client can reach them. */
type AnyName = DatabaseName | 'secrets'

export type AllDocuments = Record<AnyName, StoredDocument[]>

const WRITE_BATCH = 1000

export interface Databases {
  replicated: Record<DatabaseName, PouchDB.Database>
  /** A fresh view for one REST call. */
  stage(name: AnyName): StagedStore
  /** Writes many documents, replacing those with the same id. */
  write(name: AnyName, documents: StoredDocument[]): Promise<void>
  /** Does beforehand the counting that the first `nextNumber` of this type would do. */
  count(name: AnyName, type: string): Promise<void>
  /** Every document of every database. */
  readAll(): Promise<AllDocuments>
  /**
   * Afterwards there are these documents and no others. It writes only what differs, and deletes last:
   * clients copy little, and a server that is stopped halfway still has its settings and users.
   */
  replaceAll(documents: AllDocuments): Promise<void>
  /** Removes all documents that clients copy. The databases live on, so that the copies follow. */
  clear(): Promise<void>
  close(): Promise<void>
}

export async function openDatabases(folder?: string): Promise<Databases> {
  const open = await (folder ? onDisk(folder) : inMemory())
  const replicated = Object.fromEntries(REPLICATED_NAMES.map(name => [name, open(name)])) as Databases['replicated']
  const all: Record<AnyName, PouchDB.Database> = { ...replicated, secrets: open('secrets') }
  const lastNumbers: Partial<Record<AnyName, LastNumbers>> = {}

  const numbersOf = (name: AnyName) => (lastNumbers[name] ??= new Map<string, number>())
  const stage = (name: AnyName) => stagedStore(all[name], numbersOf(name))

  async function write(name: AnyName, documents: StoredDocument[]): Promise<void> {
    for (let start = 0; start < documents.length; start += WRITE_BATCH) {
      const batch = stage(name)
      for (const document of documents.slice(start, start + WRITE_BATCH)) batch.put(document)
      await batch.commit()
    }
    lastNumbers[name]?.clear()
  }

  /** Gives the removal of all others, not yet carried out. */
  async function writeChanged(name: AnyName, documents: StoredDocument[]): Promise<StagedStore> {
    const stored = new Map((await documentsOf(all[name])).map(document => [document._id, document]))
    const changed = documents.filter(document => !isSameContent(document, stored.get(document._id)))
    await write(name, changed)
    const removal = stage(name)
    for (const { _id } of documents) stored.delete(_id)
    for (const id of stored.keys()) removal.remove(id)
    return removal
  }

  return {
    replicated,
    stage,
    write,

    async count(name, type) {
      numbersOf(name).set(type, await highestNumber(all[name], type))
    },

    async readAll() {
      const documents = Object.entries(all).map(async ([name, database]) => [name, await documentsOf(database)])
      return Object.fromEntries(await Promise.all(documents)) as AllDocuments
    },

    async replaceAll(documents) {
      const names = Object.keys(all) as AnyName[]
      const removals = await Promise.all(names.map(name => writeChanged(name, documents[name])))
      for (const removal of removals) await removal.commit()
    },

    async clear() {
      await Promise.all(Object.values(replicated).map(removeAll))
      for (const name of REPLICATED_NAMES) lastNumbers[name]?.clear()
    },

    async close() {
      // What is in memory would otherwise stay there for as long as the process lives.
      await Promise.all(Object.values(all).map(database => (folder ? database.close() : database.destroy())))
    }
  }
}

type Open = (name: string) => PouchDB.Database

/** The adapter is loaded only when needed: it is a native module, and tests work in memory. */
async function onDisk(folder: string): Promise<Open> {
  const { default: leveldbAdapter } = await import('pouchdb-adapter-leveldb')
  PouchDB.plugin(leveldbAdapter)
  const databases = join(folder, 'databases')
  mkdirSync(databases, { recursive: true })
  // They hold the password hashes: only the server's own user may read them.
  chmodSync(databases, 0o700)
  return name => withoutListenerLimit(new PouchDB(join(databases, name), { adapter: 'leveldb' }))
}

/** Databases of one name share their data and their end within a process, so each server has names of its own. */
async function inMemory(): Promise<Open> {
  const server = randomUUID()
  return name => withoutListenerLimit(new PouchDB(`${server}-${name}`, { adapter: 'memory' }))
}

/** Every connected device listens to each database. */
function withoutListenerLimit(database: PouchDB.Database): PouchDB.Database {
  database.setMaxListeners(0)
  return database
}

async function documentsOf(database: PouchDB.Database): Promise<StoredDocument[]> {
  const { rows } = await database.allDocs<StoredDocument>({ include_docs: true })
  return rows.flatMap(row => row.doc ?? [])
}

/** Whatever revisions they have. */
export const isSameContent = (one: StoredDocument, other?: StoredDocument) =>
  isDeepStrictEqual({ ...one, _rev: undefined }, { ...other, _rev: undefined })

async function removeAll(database: PouchDB.Database): Promise<void> {
  const { rows } = await database.allDocs()
  await database.bulkDocs(rows.map(row => ({ _id: row.id, _rev: row.value.rev, _deleted: true })))
}
