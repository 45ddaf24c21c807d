/**
 * What must be unique in the catalogue: the name of an item with its barcode, and every serial and IMEI number. And how
 * much of each item there is.
 */
import { isAvailable } from '../../src/catalogue/stockedUnits'
import { isLow } from '../../src/reports/stock/stockFigures'
import type { InventoryDocument, ItemDocument, ItemInfo, StoredDocument, UniqueDetails } from '../documents'
import { followedIndex } from '../followedIndex'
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
  /** In base units. */
  quantityOf(itemId: number): number
  /** The ids of the item documents that have come down to their reorder level. */
  lowItems(): string[]
}

const namedKey = (family: Family, id: unknown) => `${family} ${String(id)}`

const nameKey = ({ name, item_number }: Pick<ItemInfo, 'name' | 'item_number'>) =>
  JSON.stringify([name, item_number ?? ''])

const idsInCatalogue = followedIndex(['item', 'inventory'], { keysOf, figureOf })

export async function catalogueIndex(shop: Pick<Shop, 'databases'>): Promise<CatalogueIndex> {
  const { idsOf, figures } = await idsInCatalogue(shop)
  const quantityOf = (itemId: number | string) => figures.get(`inventory_${itemId}`) ?? 0
  return {
    namesakesOf: info => idsOf(nameKey(info)),
    itemsNaming: (family, id) => idsOf(namedKey(family, id)),
    holdersOf: (number, includesSold) => [
      ...idsOf(`stocked ${number}`),
      ...(includesSold ? idsOf(`sold ${number}`) : [])
    ],
    quantityOf,
    lowItems: () =>
      [...figures].flatMap(([id, reorderLevel]) => {
        const [type, itemId] = id.split('_')
        return type === 'item' && isLow(quantityOf(itemId), reorderLevel) ? id : []
      })
  }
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

function keysOf(document: StoredDocument): string[] {
  if (document.deleted) return []
  if (document._id.startsWith('item_')) return keysOfItem((document as ItemDocument).info)
  return Object.values((document as InventoryDocument).stock)
    .flatMap(({ uniqueDetails = {} }) => Object.values(uniqueDetails))
    .filter(unit => unit.sold || isAvailable(unit))
    .flatMap(({ info, sold }) => uniqueNumbers(info).map(number => `${sold ? 'sold' : 'stocked'} ${number}`))
}

/** The reorder level of an item, and the quantity in its stock. */
function figureOf(document: StoredDocument): number | undefined {
  if (!document._id.startsWith('item_')) return (document as InventoryDocument).quantity
  return document.deleted ? undefined : (document as ItemDocument).info.reorderLevel
}

function keysOfItem(info: ItemInfo): string[] {
  const named = Object.entries(NAMED_BY_ITEM).flatMap(([family, idsIn]) =>
    idsIn(info).map(id => namedKey(family as Family, id))
  )
  return [nameKey(info), ...new Set(named)]
}
