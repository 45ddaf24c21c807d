/**
 * What must be unique in the catalogue: the name of an item with its barcode, and every serial and
 * IMEI number. The index reads the catalogue once and then only what has changed, whoever wrote it.
 */
import { inTurn } from '../../src/core/inTurn'
import { isAvailable } from '../../src/catalogue/stockedUnits'
import { idsOfType } from '../../src/store-link/databases/storedDocument'
import type { InventoryDocument, ItemDocument, ItemInfo, StoredDocument, UniqueDetails } from '../documents'
import { readAside } from '../documentStore'
import { refuse } from '../refusal'
import { uniqueNumbers } from '../sales/openSale/uniqueUnits'
import type { Shop } from '../shop'
import { NAMED_BY_ITEM, type Family } from './namedByItem'

export interface CatalogueIndex {
  /** The ids of the item documents with this name and barcode. */
  namesakesOf(info: Pick<ItemInfo, 'name' | 'item_number'>): string[]
  /** The ids of the item documents that can't do without this category, unit, tax or the like. */
  itemsNaming(family: Family, id: number): string[]
  /** The ids of the inventory documents that have a unit with this number. */
  holdersOf(number: string, includesSold?: boolean): string[]
}

const READ_AT_ONCE = 2000

const TYPES = ['item', 'inventory']

const namedKey = (family: Family, id: unknown) => `${family} ${String(id)}`

const nameKey = ({ name, item_number }: Pick<ItemInfo, 'name' | 'item_number'>) =>
  JSON.stringify([name, item_number ?? ''])

const indexes = new WeakMap<PouchDB.Database, () => Promise<CatalogueIndex>>()

/** Of what is stored: it does not know what the running call has put. */
export function catalogueIndex({ databases }: Pick<Shop, 'databases'>): Promise<CatalogueIndex> {
  const { maindb } = databases.replicated
  const current = indexes.get(maindb) ?? followedIndex(maindb)
  indexes.set(maindb, current)
  return current()
}

/** Refuses units without a number, and numbers that repeat one another or are in stock. */
export async function refuseTakenNumbers(shop: Shop, units: readonly UniqueDetails[]): Promise<void> {
  if (!units.length) return
  if (units.some(unit => !uniqueNumbers(unit).length)) refuse('Each unit needs its serial or IMEI number.')
  const numbers = units.flatMap(uniqueNumbers)
  const seen = new Set<string>()
  const repeated = numbers.filter(number => seen.size === seen.add(number).size)
  if (repeated.length) refuse(`Entered twice: ${repeated.join(', ')}`)
  const index = await catalogueIndex(shop)
  const taken = numbers.filter(number => index.holdersOf(number).length)
  if (taken.length) refuse(`In use already: ${taken.join(', ')}`)
}

/** A sold unit that was bought in again can't come back from its sale too: it would be in stock twice. */
export async function refuseUnitsInStock(shop: Shop, units: readonly UniqueDetails[]): Promise<void> {
  const index = await catalogueIndex(shop)
  const inStock = units.flatMap(uniqueNumbers).filter(number => index.holdersOf(number).length)
  if (inStock.length) refuse(`Bought in again since this sale, and in stock: ${inStock.join(', ')}`)
}

function followedIndex(maindb: PouchDB.Database): () => Promise<CatalogueIndex> {
  const idsByKey = new Map<string, Set<string>>()
  const keysById = new Map<string, string[]>()
  const idsOf = (key: string) => [...(idsByKey.get(key) ?? [])]
  const afterTheLast = inTurn()
  let since: number | string | undefined

  function take(id: string, keys: string[]): void {
    for (const key of keysById.get(id) ?? []) idsByKey.get(key)!.delete(id)
    for (const key of keys) idsByKey.set(key, (idsByKey.get(key) ?? new Set()).add(id))
    if (keys.length) keysById.set(id, keys)
    else keysById.delete(id)
  }

  const index: CatalogueIndex = {
    namesakesOf: info => idsOf(nameKey(info)),
    itemsNaming: (family, id) => idsOf(namedKey(family, id)),
    holdersOf: (number, includesSold) => [
      ...idsOf(`stocked ${number}`),
      ...(includesSold ? idsOf(`sold ${number}`) : [])
    ]
  }

  /** By their own ranges: the feed would name every sale, too. */
  async function readAll(): Promise<void> {
    const { update_seq } = await maindb.info()
    for (const type of TYPES)
      for await (const page of readAside(maindb, idsOfType(type)))
        for (const document of page) take(document._id, keysOf(document))
    since = update_seq
  }

  async function readChanges(): Promise<void> {
    const { results, last_seq } = await maindb.changes({ since })
    const ids = results.map(({ id }) => id).filter(id => TYPES.some(type => id.startsWith(`${type}_`)))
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

function keysOf(document: StoredDocument): string[] {
  if (document.deleted) return []
  if (document._id.startsWith('item_')) return keysOfItem((document as ItemDocument).info)
  return Object.values((document as InventoryDocument).stock)
    .flatMap(({ uniqueDetails = {} }) => Object.values(uniqueDetails))
    .filter(unit => unit.sold || isAvailable(unit))
    .flatMap(({ info, sold }) => uniqueNumbers(info).map(number => `${sold ? 'sold' : 'stocked'} ${number}`))
}

function keysOfItem(info: ItemInfo): string[] {
  const named = Object.entries(NAMED_BY_ITEM).flatMap(([family, idsIn]) =>
    idsIn(info).map(id => namedKey(family as Family, id))
  )
  return [nameKey(info), ...new Set(named)]
}
