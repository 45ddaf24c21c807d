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
   * Afterwards the databases that are named have these documents and no others. It writes only what differs, and
   * deletes last: clients copy little, and a server that is stopped halfway still has its settings and users.
   */
  replaceAll(documents: Partial<AllDocuments>): Promise<void>
  close(): Promise<void>
}

export async function openDatabases(folder?: string): Promise<Databases> {
  const open = await (folder ? onDisk(folder) : inMemory())
  const replicated = Object.fromEntries(REPLICATED_NAMES.map(name => [name, open(name)])) as Databases['replicated']
  const all: Record<AnyName, PouchDB.Database> = { ...replicated, secrets: open('secrets') }
  const lastNumbers: Partial<Record<AnyName, LastNumbers>> = {}

  const numbersOf = (name: AnyName) => (lastNumbers[name] ??= new Map<string, number>())
  const stage = (name: AnyName) => stagedStore(all[name], numbersOf(name))

  /** All at once, tens of thousands would keep the server from answering for minutes. */
  async function inBatches<Entry>(name: AnyName, entries: Entry[], change: (batch: StagedStore, entry: Entry) => void) {
    for (let start = 0; start < entries.length; start += WRITE_BATCH) {
      const batch = stage(name)
      for (const entry of entries.slice(start, start + WRITE_BATCH)) change(batch, entry)
      await batch.commit()
    }
    lastNumbers[name]?.clear()
  }

  const write = (name: AnyName, documents: StoredDocument[]) =>
    inBatches(name, documents, (batch, document) => batch.put(document))

  /** Gives the ids of all others. */
  async function writeChanged(name: AnyName, documents: StoredDocument[]): Promise<string[]> {
    const stored = new Map((await documentsOf(all[name])).map(document => [document._id, document]))
    const changed = documents.filter(document => !isSameContent(document, stored.get(document._id)))
    await write(name, changed)
    for (const { _id } of documents) stored.delete(_id)
    return [...stored.keys()]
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
      const named = Object.entries(documents) as [AnyName, StoredDocument[]][]
      const others = await Promise.all(named.map(([name, list]) => writeChanged(name, list)))
      for (const [index, [name]] of named.entries())
        await inBatches(name, others[index], (batch, id) => batch.remove(id))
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
  const [{ default: leveldbAdapter }, { levelOnDisk }] = await Promise.all([
    import('pouchdb-adapter-leveldb'),
    import('./levelOnDisk')
  ])
  PouchDB.plugin(leveldbAdapter)
  const databases = join(folder, 'databases')
  mkdirSync(databases, { recursive: true })
  // They hold the password hashes: only the server's own user may read them.
  chmodSync(databases, 0o700)
  const options = { adapter: 'leveldb', db: levelOnDisk() }
  return name => withoutListenerLimit(new PouchDB(join(databases, name), options))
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
