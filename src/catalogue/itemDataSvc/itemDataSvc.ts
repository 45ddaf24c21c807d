/**
 * The shop's items on the device. Short records of all of them are in memory, for lists, search
 * and counting; everything else is read from the local database when a screen needs it.
 */
import type { Services } from '../../core/services'
import type { FullItem, ItemCollection, ListedItem } from '../itemRecords'
import { codeLookups, type CodeLookups } from './codeLookups'
import { itemFeed, type RenderHooks } from './itemFeed'
import { itemReads, type ItemReads } from './itemReads'
import { itemRequests, type ItemRequests } from './itemRequests'
import { itemSearch, type ItemSearch } from './itemSearch'
import { masterDataLookups, type MasterDataLookups } from './masterDataLookups'
import { pagedReads, type PagedReads } from './pagedReads'
import { priceHelpers, type PriceHelpers } from './priceHelpers'
import { textBlocks } from './textBlocks'

export interface ItemDataSvc
  extends RenderHooks, ItemSearch, CodeLookups, ItemReads, PagedReads, MasterDataLookups, ItemRequests, PriceHelpers {
  /** Every item in order of arrival: the same plain array for good. Reading it in a template or computed follows its changes. */
  readonly fullItemsCollection: readonly ListedItem[]
  /** By the id of its document, "item_12". */
  getItemCollectionItemById(documentId: string): ListedItem | undefined
  getItemByItemId(itemId: number | string): ListedItem | undefined
  /** Of all items but the prepared ones. */
  getAllItemIds(): number[]
  /** A row for each item that has images. */
  getItemImageView(): Promise<{ key: number; value: ListedItem['images']; id: string }[]>
  /**
   * @unused What this quantity costs by the latest purchase, with tax. Rejects when the item has no batch. Bills of
   * materials are costed in `production/reckoning/billCost.ts`.
   */
  getTotalCostIngredientItem(
    item: Pick<FullItem, 'item_id' | 'purchaseTaxes' | 'bPPTaxInclusive'>,
    unitId: number | string,
    quantity: number
  ): Promise<number>
}

export function itemDataSvc(services: Services): ItemDataSvc {
  const items: ItemCollection = services.pouchChangesEventHelper.createCollection()
  const texts = textBlocks(items)
  const { repeatSearch, ...search } = itemSearch(services, items, texts)
  const { quantityOf, ...hooks } = itemFeed(services, items, texts, repeatSearch)
  const reads = itemReads(services, quantityOf)
  const lookups = masterDataLookups(services)

  return {
    get fullItemsCollection() {
      return items.list
    },
    getItemCollectionItemById: id => items.get(id),
    getItemByItemId: id => items.get(`item_${id}`),
    getAllItemIds: () => items.list.filter(({ ItemType }) => ItemType !== 'Prepared').map(({ id }) => id),
    getItemImageView: async () =>
      items.list
        .filter(({ images }) => images.length)
        .map(({ _id, id, images }) => ({ key: id, value: images, id: _id })),
    async getTotalCostIngredientItem({ item_id, purchaseTaxes, bPPTaxInclusive }, unitId, quantity) {
      const { unitsInfo } = await reads.getLatestBatchForItemId(item_id)
      return (
        unitsInfo[unitId].purchasePrice *
        quantity *
        (1 + lookups.getTotalTaxPercent(purchaseTaxes, bPPTaxInclusive) / 100)
      )
    },
    ...hooks,
    ...search,
    ...codeLookups(services, items),
    ...reads,
    ...pagedReads(services, items, quantityOf),
    ...itemRequests(services),
    ...priceHelpers(services),
    ...lookups
  }
}
