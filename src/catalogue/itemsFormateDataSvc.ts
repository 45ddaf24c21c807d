/** Makes the client's records from an item's documents. */
import type { Services } from '../core/services'
import type { InventoryDocument, ItemBatch, ItemDocument, ItemInfo, StockEntry } from './itemDocuments'
import { availableUnits } from './stockedUnits'
import type { FullItem, InventoryData, ItemBatches, ShortInventory, ShortItem } from './itemRecords'

type UnstockedBatches = Omit<ItemBatches, 'batches'> & { batches: ItemBatch[] }

export interface ItemsFormateDataSvc {
  formatShortItem(item: ItemDocument): ShortItem
  formatShortInventory(inventory: InventoryDocument): ShortInventory
  formatItemData(item: ItemDocument): Omit<FullItem, 'quantity'>
  formatInventoryData(inventory: InventoryDocument): InventoryData
  /** Throws when the stock of a batch is missing. */
  getFormattedBatchDataFromItem(item: ItemDocument, inventory: InventoryDocument): ItemBatches
  /** Without an inventory document the batches have only their own fields. */
  getFormattedBatchDataFromItem(item: ItemDocument): UnstockedBatches
}

export function itemsFormateDataSvc(_services: Services): ItemsFormateDataSvc {
  return {
    formatShortItem: ({ _id, item_id, info, batches }) => ({
      _id,
      id: item_id,
      name: info.name,
      categoryId: info.categoryId,
      item_number: info.item_number,
      uniqueItemCode: info.uniqueItemCode,
      ItemType: info.ItemType,
      unitsInfo: info.unitsInfo,
      baseUnitId: info.baseUnitId,
      defaultSellingUnitId: info.defaultSellingUnitId,
      defaultPurchaseUnitId: info.defaultPurchaseUnitId,
      batches: barcodesOf(batches),
      bHasBOMData: Boolean(info.bomData),
      subCategoriesKey: keyOf(info.subCategories),
      images: info.images || [],
      bReadQtyFromWeighingMachine: Boolean(info.bReadQtyFromWeighingMachine)
    }),
    formatShortInventory: ({ _id, quantity }) => ({ _id, quantity }),
    formatItemData: ({ _id, item_id, info }) => ({ ...info, _id, item_id, subCategories: info.subCategories || [] }),
    formatInventoryData: ({ _id, quantity, stock, transactions = {}, deleted }) => ({
      _id,
      quantity,
      stock,
      inventory: Object.values(transactions),
      ...(deleted && { deleted })
    }),
    getFormattedBatchDataFromItem: batchRecord
  }
}

function batchRecord(item: ItemDocument, inventory: InventoryDocument): ItemBatches
function batchRecord(item: ItemDocument): UnstockedBatches
function batchRecord({ item_id, info, batches }: ItemDocument, inventory?: InventoryDocument): UnstockedBatches {
  const stockOf = (entry: StockEntry) => ({ quantity: entry.quantity, uniqueDetails: availableUnits(entry) })
  return {
    _id: `itemBatch_${item_id}`,
    item_id,
    reorderLevel: info.reorderLevel,
    hasVariants: Boolean(info.hasVariants),
    bOTG: Boolean(info.bOTG),
    batches: Object.values(batches).map(batch => ({
      unitsInfo: info.unitsInfo,
      ...batch,
      ...(inventory && stockOf(inventory.stock[batch.stockKey]))
    }))
  }
}

function barcodesOf(batches: ItemDocument['batches']): ShortItem['batches'] {
  const barcodes: ShortItem['batches'] = {}
  for (const stockKey in batches) barcodes[stockKey] = { barcode: batches[stockKey].barcode }
  return barcodes
}

const keyOf = (subCategories: ItemInfo['subCategories']) =>
  subCategories?.length ? `_${subCategories.map(({ id }) => id).join('_')}_` : ''
