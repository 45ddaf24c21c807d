/** The shop's items with their stock, for the stock reports. */
import type { InventoryDocument, ItemDocument } from '../../catalogue/itemDocuments'
import type { Services } from '../../core/services'
import type { Database } from '../../platform/localDatabases'
import { readAhead } from '../../store-link/databases/readAhead'
import type { RunWatch } from '../deviceSource'

export interface StockedItem {
  item: ItemDocument
  /** Empty for an item whose stock has not come. */
  inventory: Omit<InventoryDocument, '_id'>
}

const PAGE_SIZE = 100
const NO_STOCK = { quantity: 0, stock: {} }

/** In the order of the ids. Throws when a page can't be read: that must not look like no stock. */
export async function* stockedItems(
  { loggerSvc, pouchQuerySvc }: Services,
  db: Database,
  ids: number[],
  { signal, onProgress }: RunWatch = {}
): AsyncGenerator<StockedItem[]> {
  async function read(page: number[]): Promise<StockedItem[]> {
    const [items, inventories] = await Promise.all([
      pouchQuerySvc.getBulkData<ItemDocument>('item_', page, db),
      pouchQuerySvc.getBulkData<InventoryDocument>('inventory_', page, db)
    ]).catch((error: unknown) => {
      loggerSvc.error(error)
      throw 'Error fetching items'
    })
    const inShop = page.filter(id => items[id] && !items[id].deleted)
    return inShop.map(id => ({ item: items[id], inventory: { ...NO_STOCK, ...inventories[id] } }))
  }

  for await (const page of readAhead(ids, PAGE_SIZE, read, onProgress)) {
    signal?.throwIfAborted()
    yield page
  }
}
