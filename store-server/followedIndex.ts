import { inTurn } from '../src/core/inTurn'
import { wait } from '../src/core/wait'
import { idsOfType } from '../src/store-link/databases/storedDocument'
import type { StoredDocument } from './documents'
import { readAside } from './documentStore'
import { refuse } from './refusal'
import type { Shop } from './shop'

export interface FollowedIndex {
  /** Of the documents that have this key. */
  idsOf(key: string): string[]
  /** Those too that no document has any more. */
  keys(): string[]
}

const READ_AT_ONCE = 2000
const LONGEST_WAIT_MS = 1000

/**
 * An index of the documents of some types in maindb. It reads them once and then only what has changed, whoever wrote
 * it. It knows what is stored, and not what the running call has put.
 */
export function followedIndex(
  types: string[],
  keysOf: (document: StoredDocument) => string[]
): (shop: Pick<Shop, 'databases'>) => Promise<FollowedIndex> {
  const indexes = new WeakMap<PouchDB.Database, () => Promise<FollowedIndex>>()
  return ({ databases }) => {
    const { maindb } = databases.replicated
    const current = indexes.get(maindb) ?? follow(maindb, types, keysOf)
    indexes.set(maindb, current)
    return current()
  }
}

/** For a call that writes, and holds every till meanwhile: in a big shop the first reading takes a minute. */
export const ifReadSoon = (index: Promise<FollowedIndex>): Promise<FollowedIndex> =>
  Promise.race([
    index,
    wait(LONGEST_WAIT_MS).then(() => refuse('The shop’s records are still being read. Please try again in a minute.'))
  ])

function follow(
  maindb: PouchDB.Database,
  types: string[],
  keysOf: (document: StoredDocument) => string[]
): () => Promise<FollowedIndex> {
  const idsByKey = new Map<string, Set<string>>()
  const keysById = new Map<string, string[]>()
  const index: FollowedIndex = { idsOf: key => [...(idsByKey.get(key) ?? [])], keys: () => [...idsByKey.keys()] }
  const afterTheLast = inTurn()
  let since: number | string | undefined

  function take(id: string, keys: string[]): void {
    for (const key of keysById.get(id) ?? []) idsByKey.get(key)!.delete(id)
    for (const key of keys) idsByKey.set(key, (idsByKey.get(key) ?? new Set()).add(id))
    if (keys.length) keysById.set(id, keys)
    else keysById.delete(id)
  }

  /** By their own ranges: the feed would name every document of the shop. */
  async function readAll(): Promise<void> {
    const { update_seq } = await maindb.info()
    for (const type of types)
      for await (const page of readAside(maindb, idsOfType(type)))
        for (const document of page) take(document._id, keysOf(document))
    since = update_seq
  }

  async function readChanges(): Promise<void> {
    const { results, last_seq } = await maindb.changes({ since })
    const ids = results.map(({ id }) => id).filter(id => types.some(type => id.startsWith(`${type}_`)))
    for (let start = 0; start < ids.length; start += READ_AT_ONCE) {
      const keys = ids.slice(start, start + READ_AT_ONCE)
      const { rows } = await maindb.allDocs<StoredDocument>({ keys, include_docs: true })
      for (const row of rows) take(row.key, 'doc' in row && row.doc ? keysOf(row.doc) : [])
    }
    since = last_seq
  }

  // Calls that only read ask for it at any time.
  return () => afterTheLast(() => (since === undefined ? readAll() : readChanges())).then(() => index)
}
