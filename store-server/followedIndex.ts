import { inTurn } from '../src/core/inTurn'
import { idsOfType } from '../src/store-link/databases/storedDocument'
import type { StoredDocument } from './documents'
import { documentsWithIds, READ_AT_ONCE, readAside } from './documentStore'
import type { Shop } from './shop'

export interface FollowedIndex {
  /** Of the documents that have this key. */
  idsOf(key: string): string[]
  /** Those too that no document has any more. */
  keys(): string[]
  /** By the ids of the documents that have one. */
  figures: ReadonlyMap<string, number>
}

interface Indexing {
  keysOf(document: StoredDocument): string[]
  figureOf?(document: StoredDocument): number | undefined
}

/** In a big shop the first reading takes a minute. A call that waited for it in its turn would hold up every till. */
class StillReading extends Error {
  constructor(readonly end: Promise<void>) {
    super('The shop’s records are still being read.')
  }
}

/** Does the work again when the index that it lacked has been read. Until then it must have changed nothing. */
export async function withIndexes<Result>(work: () => Promise<Result>): Promise<Result> {
  for (;;) {
    try {
      return await work()
    } catch (error) {
      if (!(error instanceof StillReading)) throw error
      await error.end
    }
  }
}

/**
 * An index of the documents of some types in maindb. It reads them once and then only what has changed, whoever wrote
 * it. It knows what is stored, and not what the running call has put.
 */
export function followedIndex(
  types: string[],
  indexing: Indexing
): (shop: Pick<Shop, 'databases'>) => Promise<FollowedIndex> {
  const indexes = new WeakMap<PouchDB.Database, () => Promise<FollowedIndex>>()
  return ({ databases }) => {
    const { maindb } = databases.replicated
    const current = indexes.get(maindb) ?? follow(maindb, types, indexing)
    indexes.set(maindb, current)
    return current()
  }
}

function follow(
  maindb: PouchDB.Database,
  types: string[],
  { keysOf, figureOf }: Indexing
): () => Promise<FollowedIndex> {
  const idsByKey = new Map<string, Set<string>>()
  const keysById = new Map<string, string[]>()
  const figures = new Map<string, number>()
  const index: FollowedIndex = {
    idsOf: key => [...(idsByKey.get(key) ?? [])],
    keys: () => [...idsByKey.keys()],
    figures
  }
  const afterTheLast = inTurn()
  let since: number | string | undefined
  let firstReading: Promise<void> | undefined

  function take(id: string, document?: StoredDocument): void {
    const keys = document ? keysOf(document) : []
    for (const key of keysById.get(id) ?? []) idsByKey.get(key)!.delete(id)
    for (const key of keys) idsByKey.set(key, (idsByKey.get(key) ?? new Set()).add(id))
    if (keys.length) keysById.set(id, keys)
    else keysById.delete(id)
    const figure = document && figureOf?.(document)
    if (figure === undefined) figures.delete(id)
    else figures.set(id, figure)
  }

  /** By their own ranges: the feed would name every document of the shop. */
  async function readAll(): Promise<void> {
    const { update_seq } = await maindb.info()
    for (const type of types)
      for await (const page of readAside(maindb, idsOfType(type)))
        for (const document of page) take(document._id, document)
    since = update_seq
  }

  async function readChanges(): Promise<void> {
    const { results, last_seq } = await maindb.changes({ since })
    const ids = results.map(({ id }) => id).filter(id => types.some(type => id.startsWith(`${type}_`)))
    for (let start = 0; start < ids.length; start += READ_AT_ONCE) {
      const page = ids.slice(start, start + READ_AT_ONCE)
      const documents = await documentsWithIds(maindb, page)
      for (const id of page) take(id)
      for (const document of documents) take(document._id, document)
    }
    since = last_seq
  }

  // Calls that only read ask for it at any time.
  return async () => {
    if (since === undefined)
      throw new StillReading((firstReading ??= readAll().finally(() => (firstReading = undefined))))
    await afterTheLast(readChanges)
    return index
  }
}
