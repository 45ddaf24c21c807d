/*
 * Turns the catalogue into numbered goods, as many as are asked for. The nested categories and
 * shelves are flattened once on loading, and an id is then mapped to a place in that list, so the
 * same id gives the same goods.
 */
import { roundTo } from '../../src/common/numbers/rounding'
import { catalogue, type Shelf, type Special } from './catalogue'
import { categories, idOf, subCategories } from './masterData'
import { brand } from './names'
import { supplierOf } from './suppliers'

/** One item of a shop, before it becomes documents. */
export interface Goods {
  id: number
  name: string
  categoryId: number
  subCategoryId: number
  supplierId: number
  shelf: Shelf
  purchasePrice: number
  mrp: number
  sellingPrice: number
  stock: number
  special: Special
}

const toCents = roundTo(2)

/**
 * Looking up ids by name throws on loading if a category or shelf has no master document.
 */
const listed: Omit<Goods, 'id'>[] = catalogue.flatMap(category =>
  category.shelves.flatMap(shelf =>
    shelf.items.map(([name, purchasePrice, mrp, sellingPrice, stock, special = {}]) => ({
      name,
      purchasePrice,
      mrp,
      sellingPrice,
      stock,
      special,
      shelf,
      categoryId: idOf(categories, category.name),
      subCategoryId: idOf(subCategories, shelf.name),
      supplierId: supplierOf(category.name)
    }))
  )
)

export const LISTED_ITEM_COUNT = listed.length

/** The first items are those of the catalogue; after the last one it begins again with another brand of each. */
export function goods(id: number): Goods {
  // With 200 listed items, id 200 is the last of round 0, and id 201 starts round 1 at the first
  // item.
  const round = Math.floor((id - 1) / listed.length)
  const item = listed[(id - 1) % listed.length]
  if (!round) return { ...item, id }
  // Each round adds 4 %, up to 32 %, then starts over: 100 becomes 104 in round 1 and is 100 again
  // in round 9.
  const price = (amount: number) => toCents(amount * (1 + (round % 9) / 25))
  return {
    ...item,
    id,
    name: `${brand(round)} ${item.name}`,
    purchasePrice: price(item.purchasePrice),
    mrp: price(item.mrp),
    sellingPrice: price(item.sellingPrice)
  }
}
