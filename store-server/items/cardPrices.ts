/**
 * Cards, searches and lists know only an item's own prices: a phone has no room for those of every batch. The till
 * sells by the batch. So whatever gives the item another priced batch (a sale, a return, a delivery, a count, the
 * kitchen) brings its own prices along in the same write.
 */
import { isDeepStrictEqual } from 'node:util'
import { pricedUnits } from '../../src/catalogue/pricedBatch'
import type { InventoryDocument, ItemDocument } from '../documents'
import type { StagedStore } from '../documentStore'

const OF_ITEM = /^(item|inventory)(?=_)/

/** Most sales change no price, and so write no item: each write goes to every device. */
export async function followPricedBatches(maindb: StagedStore): Promise<void> {
  const changed = maindb.changedIds().filter(id => OF_ITEM.test(id))
  for (const id of new Set(changed.map(id => id.replace(OF_ITEM, 'item')))) {
    const item = await maindb.get<ItemDocument>(id)
    if (!item || item.info.hasVariants || Object.keys(item.batches).length < 2) continue
    const inventory = await maindb.get<InventoryDocument>(id.replace('item', 'inventory'))
    const unitsInfo = inventory && pricedUnits(item, inventory)
    if (!unitsInfo || isDeepStrictEqual(unitsInfo, item.info.unitsInfo)) continue
    item.info.unitsInfo = unitsInfo
    maindb.put(item)
  }
}
