import { isDeepStrictEqual } from 'node:util'
import { readRange, type IdRange } from '../src/store-link/databases/readDocuments'
import { idsOfType } from '../src/store-link/databases/storedDocument'
import type { StoredDocument } from './documents'
import type { Pictures } from './picture'

/**
 * One database as a REST call sees it. Writes are kept back until the call has succeeded; reads of the
 * same call see them already. Revisions are looked after here: a document that is put replaces the stored one.
 */
export interface DocumentStore {
  /** The document, also one marked `deleted`; nothing when there is none. A copy: change it and `put` it. */
  get<Doc extends StoredDocument>(id: string): Promise<Doc | undefined>
  /** The document as it stood at an earlier revision; nothing when that is unknown. */
  revision<Doc extends StoredDocument>(id: string, rev: string): Promise<Doc | undefined>
  /** All documents `<type>_…` that aren't marked `deleted`. */
  list<Doc extends StoredDocument>(type: string): Promise<Doc[]>
  /** Stores the document, new or changed. */
  put(document: StoredDocument): void
  /** Takes the document out of the database. Mark it `deleted` instead when others may still name it. */
  remove(id: string): void
  /** The next free number for a document `<type>_<number>`. */
  nextNumber(type: string): Promise<number>
}

export interface StagedStore extends DocumentStore {
  /** The documents that `commit` will write or remove. */
  changedIds(): string[]
  commit(): Promise<void>
}

/** The highest number given for each type. Shared by all calls; counting documents anew each time would be slow. */
export type LastNumbers = Map<string, number>

type StoredRow = { id: string; value?: { rev: string; deleted?: boolean } }

/** Documents with such an id are stored like others, but no device gets to see them, and no list has them. */
export const LOCAL_PREFIX = '_local/'

/** `writer` is the same database, or another handle of it. */
export function stagedStore(
  database: PouchDB.Database,
  lastNumbers: LastNumbers,
  pictures: Pictures,
  writer = () => database
): StagedStore {
  /** Nothing for a document that is to be removed. */
  const changes = new Map<string, StoredDocument | undefined>()
  const numbers: LastNumbers = new Map()

  return {
    async get<Doc extends StoredDocument>(id: string) {
      if (changes.has(id)) return structuredClone(changes.get(id)) as Doc | undefined
      return (await storedDocument(database, id)) as Doc | undefined
    },

    async revision<Doc extends StoredDocument>(id: string, rev: string) {
      return (await storedDocument(database, id, { rev })) as Doc | undefined
    },

    async list<Doc extends StoredDocument>(type: string) {
      const stored = await documentsOfType(database, type)
      const byId = new Map<string, StoredDocument | undefined>(stored.map(document => [document._id, document]))
      for (const [id, document] of changes) if (id.startsWith(`${type}_`)) byId.set(id, structuredClone(document))
      return [...byId.values()].filter(document => document && !document.deleted) as Doc[]
    },

    put(document) {
      changes.set(document._id, structuredClone(document))
    },

    remove(id) {
      changes.set(id, undefined)
    },

    async nextNumber(type) {
      const last = numbers.get(type) ?? lastNumbers.get(type) ?? (await highestNumber(database, type))
      numbers.set(type, last + 1)
      return last + 1
    },

    changedIds: () => [...changes.keys()],

    async commit() {
      await writeAll(writer(), changes, pictures)
      for (const [type, number] of numbers) lastNumbers.set(type, number)
    }
  }
}

export async function storedDocument(
  database: PouchDB.Database,
  id: string,
  options: PouchDB.Core.GetOptions = {}
): Promise<StoredDocument | undefined> {
  try {
    return await database.get<StoredDocument>(id, options)
  } catch (error) {
    if ((error as PouchDB.Core.Error).status === 404) return undefined
    throw error
  }
}

async function documentsOfType(database: PouchDB.Database, type: string): Promise<StoredDocument[]> {
  const documents: StoredDocument[] = []
  for await (const page of readAside(database, idsOfType(type))) documents.push(...page)
  return documents
}

/** Those that exist, in the order of the ids. */
export async function documentsWithIds<Doc extends StoredDocument>(
  database: PouchDB.Database,
  ids: string[]
): Promise<Doc[]> {
  const { rows } = await database.allDocs<Doc>({ keys: ids, include_docs: true })
  return rows.flatMap(row => ('doc' in row && row.doc ? row.doc : []))
}

/**
 * Whoever reads thousands of documents uses this. The database lets no write in while it answers a question, nor other
 * questions, and a scan at a till has a dozen of them: each waits for one page at most.
 */
export const readAside = (database: PouchDB.Database, range: IdRange) =>
  readRange(database, range, { limit: READ_AT_ONCE })

export const READ_AT_ONCE = 20

export async function highestNumber(database: PouchDB.Database, type: string): Promise<number> {
  const { rows } = await database.allDocs(idsOfType(type))
  return rows.reduce((highest, row) => Math.max(highest, Number(row.id.slice(type.length + 1)) || 0), 0)
}

async function revisionsOf(database: PouchDB.Database, ids: string[]): Promise<(string | undefined)[]> {
  const { rows } = await database.allDocs({ keys: ids })
  return Promise.all(
    (rows as StoredRow[]).map(async ({ value }, index) => {
      if (ids[index].startsWith(LOCAL_PREFIX)) return (await storedDocument(database, ids[index]))?._rev
      return value?.deleted ? undefined : value?.rev
    })
  )
}

async function writeAll(
  database: PouchDB.Database,
  changes: Map<string, StoredDocument | undefined>,
  pictures: Pictures
): Promise<void> {
  if (changes.size === 0) return
  const entries = [...changes]
  const revisions = await revisionsOf(
    database,
    entries.map(([id]) => id)
  )
  pictures.keep(entries.map(([id], index) => [id, revisions[index]]))
  const documents = entries.flatMap(([id, document], index) => {
    const rev = revisions[index]
    if (document) return { ...document, _rev: rev }
    return rev ? { _id: id, _rev: rev, _deleted: true } : []
  })
  await writeRevisions(database, documents)
}

/** Each replaces the revision that it names. */
export async function writeRevisions(database: PouchDB.Database, documents: StoredDocument[]): Promise<void> {
  const results = await database.bulkDocs(documents)
  const failed = results.find(result => 'error' in result)
  if (failed) throw new Error(`Could not store ${failed.id}: ${(failed as PouchDB.Core.Error).message}`)
}

/** Whatever revisions they have. */
export const isSameContent = (one: StoredDocument, other?: StoredDocument) =>
  isDeepStrictEqual({ ...one, _rev: undefined }, { ...other, _rev: undefined })
