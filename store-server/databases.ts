import { randomUUID } from 'node:crypto'
import { chmodSync, mkdirSync } from 'node:fs'
import { join } from 'node:path'
import memoryAdapter from 'pouchdb-adapter-memory'
import PouchDB from 'pouchdb-core'
import mapReduce from 'pouchdb-mapreduce'
import { REPLICATED_NAMES, type DatabaseName, type StoredDocument } from './documents'
import { highestNumber, stagedStore, type LastNumbers, type StagedStore } from './documentStore'
import { forgetOldRevisions, REVISIONS_KEPT } from './oldRevisions'
import { picturesOf, type Pictures } from './picture'
import { replacementIn, type ForgetfulDatabase, type Replacement } from './replacement'

PouchDB.plugin(memoryAdapter).plugin(mapReduce)

/** The secrets hold password hashes and the server's identity: no client can reach them. */
type AnyName = DatabaseName | 'secrets'

export const ALL_NAMES = [...REPLICATED_NAMES, 'secrets'] as const satisfies AnyName[]

/** A document with the database that it belongs to. */
export type PlacedDocument = readonly [AnyName, StoredDocument]

const BATCH = 1000

export interface Databases {
  replicated: Record<DatabaseName, PouchDB.Database>
  /** A fresh view for one REST call. */
  stage(name: AnyName): StagedStore
  /** Writes many documents, replacing those with the same id. */
  write(name: AnyName, documents: StoredDocument[]): Promise<void>
  /** Does beforehand the counting that the first `nextNumber` of this type would do. */
  count(name: AnyName, type: string): Promise<void>
  /**
   * Gives `work` every document of every database as they are when this is called, whatever is written meanwhile.
   * No `replaceAll` may run beside it.
   */
  readAll<Result>(work: (documents: AsyncGenerator<PlacedDocument>) => Promise<Result>): Promise<Result>
  /** The disk gets back what old revisions took, while others read and write. To be called once. */
  forgetOldRevisions(signal: AbortSignal): Promise<void>
  /** How many documents there are. */
  size(): Promise<number>
  /**
   * Afterwards there are these documents and no others. Earlier revisions are gone of all that was replaced or deleted,
   * with `forgetsHistory` of everything.
   */
  replaceAll(documents: AsyncIterable<PlacedDocument>, options?: { forgetsHistory?: boolean }): Promise<void>
  close(): Promise<void>
}

export async function openDatabases(folder?: string): Promise<Databases> {
  const { open, giveBackSpace } = await (folder ? onDisk(folder) : inMemory())
  const opened = REPLICATED_NAMES.map((name): [string, PouchDB.Database] => [name, open(name)])
  const replicated = Object.fromEntries(opened) as Databases['replicated']
  const all: Record<AnyName, PouchDB.Database> = { ...replicated, secrets: open('secrets') }
  const lastNumbers: Partial<Record<AnyName, LastNumbers>> = {}

  const numbersOf = (name: AnyName) => (lastNumbers[name] ??= new Map<string, number>())
  const pictures = Object.fromEntries(ALL_NAMES.map(name => [name, picturesOf(all[name])])) as Record<AnyName, Pictures>
  const forgetful = open('maindb', { revs_limit: REVISIONS_KEPT })
  /** Before, it would forget a thousand revisions in one write. */
  let mayForget = false
  const writerOf = (name: AnyName) => () =>
    name === 'maindb' && mayForget && !pictures.maindb.areTaken() ? forgetful : all[name]
  const stage = (name: AnyName) => stagedStore(all[name], numbersOf(name), pictures[name], writerOf(name))

  return {
    replicated,
    stage,

    async write(name, documents) {
      // All at once, tens of thousands would keep the server from answering for minutes.
      for (let start = 0; start < documents.length; start += BATCH) {
        const store = stage(name)
        for (const document of documents.slice(start, start + BATCH)) store.put(document)
        await store.commit()
      }
      lastNumbers[name]?.clear()
    },

    async count(name, type) {
      numbersOf(name).set(type, await highestNumber(all[name], type))
    },

    async readAll(work) {
      const taken = ALL_NAMES.map(name => [name, pictures[name].take()] as const)
      async function* documents(): AsyncGenerator<PlacedDocument> {
        for (const [name, picture] of taken) for await (const document of picture.documents()) yield [name, document]
      }
      try {
        return await work(documents())
      } finally {
        for (const [, picture] of taken) picture.end()
      }
    },

    async forgetOldRevisions(signal) {
      const hasForgotten = await forgetOldRevisions(forgetful, signal)
      mayForget = true
      if (hasForgotten) await giveBackSpace('maindb')
    },

    async size() {
      const answers = await Promise.all(Object.values(all).map(database => database.info()))
      return answers.reduce((sum, { doc_count }) => sum + doc_count, 0)
    },

    async replaceAll(documents, { forgetsHistory } = {}) {
      const replacements = {} as Record<AnyName, Replacement>
      for (const name of ALL_NAMES) replacements[name] = await replacementIn(open(name, { auto_compaction: true }))
      for await (const [name, batch] of batches(documents)) await replacements[name].take(batch)
      for (const replacement of Object.values(replacements)) {
        await replacement.end()
        if (forgetsHistory) await replacement.forgetHistory()
      }
      for (const numbers of Object.values(lastNumbers)) numbers.clear()
    },

    async close() {
      // What is in memory would otherwise stay there for as long as the process lives.
      await Promise.all(Object.values(all).map(database => (folder ? database.close() : database.destroy())))
    }
  }
}

/** Those that come one after another for the same database. */
async function* batches(documents: AsyncIterable<PlacedDocument>): AsyncGenerator<[AnyName, StoredDocument[]]> {
  let batch: [AnyName, StoredDocument[]] | undefined
  for await (const [name, document] of documents) {
    if (batch && (batch[0] !== name || batch[1].length === BATCH)) {
      yield batch
      batch = undefined
    }
    batch ??= [name, []]
    batch[1].push(document)
  }
  if (batch) yield batch
}

/** All handles of one name share their data. */
type Open = (name: string, options?: { auto_compaction?: boolean; revs_limit?: number }) => ForgetfulDatabase

interface Storage {
  open: Open
  giveBackSpace(name: string): Promise<void>
}

/** The adapter is loaded only when needed: it is a native module, and tests work in memory. */
async function onDisk(folder: string): Promise<Storage> {
  const [{ default: leveldbAdapter }, { levelOnDisk }] = await Promise.all([
    import('pouchdb-adapter-leveldb'),
    import('./levelOnDisk')
  ])
  PouchDB.plugin(leveldbAdapter)
  const databases = join(folder, 'databases')
  mkdirSync(databases, { recursive: true })
  // They hold the password hashes: only the server's own user may read them.
  chmodSync(databases, 0o700)
  const db = levelOnDisk()
  return {
    open: (name, options) => handle(join(databases, name), { adapter: 'leveldb', db, ...options } as object),
    giveBackSpace: name => db.giveBackSpace(join(databases, name))
  }
}

/** Databases of one name end together within a process too, so each server has names of its own. */
async function inMemory(): Promise<Storage> {
  const server = randomUUID()
  return {
    open: (name, options) => handle(`${server}-${name}`, { adapter: 'memory', ...options }),
    giveBackSpace: async () => {}
  }
}

function handle(name: string, options: PouchDB.Configuration.DatabaseConfiguration): ForgetfulDatabase {
  const database = new PouchDB(name, options)
  // Every connected device listens to each database.
  database.setMaxListeners(0)
  return database as ForgetfulDatabase
}
