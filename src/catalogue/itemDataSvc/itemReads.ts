/**
 * What is not in memory of an item: all its master data, its batches and its stock movements.
 * A read that fails gives nothing; the caller says what that means.
 */
import type { Services } from '../../core/services'
import type { InventoryDocument, ItemDocument } from '../itemDocuments'
import type { FullItem, InventoryData, ItemBatches, StockedBatch } from '../itemRecords'
import { documentReads } from './documentReads'
import type { ItemFeed } from './itemFeed'

export interface ItemReads {
  /** Takes the item's number or the id of its document. Gives nothing until the item's stock has come. */
  getFullItemJson(itemOrDocumentId: number | string): Promise<FullItem | undefined>
  /** @unused Takes the id of the inventory document. */
  getItemInventoryById(documentId: string): Promise<InventoryData | undefined>
  getBatchesByItemId(itemId: number | string): Promise<ItemBatches | undefined>
  /** The same, also for the id of the item's document. */
  getItemQutityObj(itemOrDocumentId: number | string): Promise<ItemBatches | undefined>
  /** Rejects when the item has no batch. */
  getLatestBatchForItemId(itemId: number | string): Promise<StockedBatch>
}

export function itemReads(services: Services, quantityOf: ItemFeed['quantityOf']): ItemReads {
  const { itemsFormateDataSvc: formats } = services
  const { readDocument, orNothing } = documentReads(services)

  async function fullItem(documentId: string): Promise<FullItem> {
    const item = formats.formatItemData(await readDocument(documentId))
    const quantity = quantityOf(item.item_id)
    if (quantity === undefined) throw new Error(`The stock of ${documentId} is missing`)
    return { ...item, quantity }
  }

  async function batches(documentId: string): Promise<ItemBatches> {
    // Both at once: a customer waits for each scanned item.
    const [item, inventory] = await Promise.all([
      readDocument<ItemDocument>(documentId),
      readDocument<InventoryDocument>(documentId.replace('item', 'inventory'))
    ])
    return formats.getFormattedBatchDataFromItem(item, inventory)
  }

  const reads: ItemReads = {
    getFullItemJson: id => orNothing('getFullItemJson::not expected to come here.', () => fullItem(documentIdOf(id))),
    getItemInventoryById: id =>
      orNothing('getItemInventoryById::Not Expected To Come Here.', async () =>
        formats.formatInventoryData(await readDocument(id))
      ),
    getBatchesByItemId: id =>
      orNothing(`getBatchesByItemId::Not Expected To Come Here.<${id}>`, () => batches(`item_${id}`)),
    getItemQutityObj: id => orNothing('getItemQutityObj:Not Expected To Come Here.', () => batches(documentIdOf(id))),
    async getLatestBatchForItemId(id) {
      const latest = (await reads.getBatchesByItemId(id))?.batches.at(-1)
      if (!latest) throw new Error(`Item ${id} has no batch`)
      return latest
    }
  }
  return reads
}

const documentIdOf = (id: number | string) => (typeof id === 'number' ? `item_${id}` : id)
