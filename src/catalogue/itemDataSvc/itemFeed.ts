/** Keeps the item list, its stock and the counts of the categories in step with the shop's documents. */
import type { Services } from '../../core/services'
import type { ChangeListener } from '../../store-link/databases/pouchPreChangesHelper'
import type { InventoryDocument, ItemDocument } from '../itemDocuments'
import type { ItemCollection, SearchableItem, ShortInventory } from '../itemRecords'
import { categoryCounts } from './categoryCounts'
import { searchTextOf } from './searchText'
import type { TextBlocks } from './textBlocks'

type ItemDocType = 'item' | 'inventory'

export interface RenderHooks {
  /** Called after each batch of changes of this type. One hook a type. */
  registerForRenderApply(docType: ItemDocType, hook: () => void): void
  unregisterRenderApply(docType: ItemDocType): void
}

export interface ItemFeed extends RenderHooks {
  /** Total stock of the item in base units; nothing until its inventory document has come. */
  quantityOf(itemId: number): number | undefined
}

export function itemFeed(
  services: Services,
  items: ItemCollection,
  texts: TextBlocks,
  afterBatch: () => void
): ItemFeed {
  const { categoryRegistry, itemsFormateDataSvc, pouchPreChangesHelper } = services
  const inventories = new Map<string, ShortInventory>()
  const countChange = categoryCounts(services)
  const hooks = new Map<ItemDocType, () => void>()

  const quantityOf = (itemId: number) => inventories.get(`inventory_${itemId}`)?.quantity

  function searchable(doc: ItemDocument): SearchableItem {
    const item = itemsFormateDataSvc.formatShortItem(doc)
    return { ...item, quantity: quantityOf(item.id), searchText: searchTextOf(item) }
  }

  const batchDone = (docType: ItemDocType) => () => {
    items.raiseVersion()
    afterBatch()
    hooks.get(docType)?.()
  }

  const itemKeeper: ChangeListener<ItemDocument> = {
    handle({ id, doc, isRemoved }) {
      const item = isRemoved ? undefined : searchable(doc)
      const before = items.get(id)
      countChange(before, item)
      texts.forgetFrom(before?.$index ?? items.list.length)
      if (item) items.put(item)
      else items.remove(id)
    },
    reset() {
      items.clear()
      texts.forgetFrom(0)
      const { categoryList } = categoryRegistry.allCategories
      for (const id of Object.keys(categoryList)) delete categoryList[id]
    },
    batchDone: batchDone('item')
  }

  const stockKeeper: ChangeListener<InventoryDocument> = {
    handle({ id, doc, isRemoved }) {
      // Without its inventory document an item keeps the stock that it had.
      if (isRemoved) return void inventories.delete(id)
      inventories.set(id, itemsFormateDataSvc.formatShortInventory(doc))
      const item = items.get(id.replace('inventory', 'item'))
      if (item) items.put({ ...item, quantity: doc.quantity })
    },
    reset: () => inventories.clear(),
    batchDone: batchDone('inventory')
  }

  // Stock first: an item can be sold as soon as it is listed.
  pouchPreChangesHelper.listenToMainDBChanges('inventory', stockKeeper)
  pouchPreChangesHelper.listenToMainDBChanges('item', itemKeeper)

  return {
    quantityOf,
    registerForRenderApply: (docType, hook) => void hooks.set(docType, hook),
    unregisterRenderApply: docType => void hooks.delete(docType)
  }
}
