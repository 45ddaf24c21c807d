/**
 * Whole items by the page or by the handful, for reports, exports, labels and recipes. Pages follow the
 * list in memory, so that an item and its stock are found by their number, never by their place.
 */
import type { Services } from '../../core/services'
import type { InventoryDocument, ItemDocument } from '../itemDocuments'
import type { FullItem, ItemBatches, ItemCollection } from '../itemRecords'
import { documentReads } from './documentReads'
import type { ItemFeed } from './itemFeed'

export interface PageOfItems {
  skip: number
  limit: number
}

/** Stock and item at the same place belong together. */
export type DocumentPairs = [items: ItemDocument[], inventories: InventoryDocument[]]

export interface PagedReads {
  /** @unused Leaves out items whose stock has not come, like the next one. Gives nothing when the read fails. */
  getFullItemJsonsInChunks(page: PageOfItems): Promise<FullItem[] | undefined>
  /** @unused */
  getFullItemQuantitiesInChunks(page: PageOfItems): Promise<ItemBatches[] | undefined>
  /** Reads the items with a recipe, for `getAllBomList`. Rejects when the read fails. */
  filterBomList(): Promise<void>
  /** As last read: empty before the first time. */
  getAllBomList(): FullItem[]
  /** Both reject with a text for the user when a document is missing. */
  getBulkItemAndInventoryDocsByItemDocIds(items: readonly { _id: string }[]): Promise<DocumentPairs>
  getBulkItemsAndInventoryDocsInChunks(skip: number, limit: number): Promise<DocumentPairs>
}

export function pagedReads(services: Services, items: ItemCollection, quantityOf: ItemFeed['quantityOf']): PagedReads {
  const { itemsFormateDataSvc: formats, loggerSvc } = services
  const { readDocuments, orNothing } = documentReads(services)

  const pageOf = ({ skip, limit }: PageOfItems) => items.list.slice(skip, skip + limit)
  const itemsOf = (page: readonly { _id: string }[]) => readDocuments<ItemDocument>(page.map(({ _id }) => _id))
  const inventoriesOf = (page: readonly { _id: string }[]) =>
    readDocuments<InventoryDocument>(page.map(({ _id }) => _id.replace('item', 'inventory')))

  let bomList: FullItem[] = []

  async function fullItems(page: readonly { _id: string }[]): Promise<FullItem[]> {
    const documents = await itemsOf(page)
    return documents.flatMap(document => {
      const quantity = document && quantityOf(document.item_id)
      return isInShop(document) && quantity !== undefined ? [{ ...formats.formatItemData(document), quantity }] : []
    })
  }

  async function batches(page: PageOfItems): Promise<ItemBatches[]> {
    const [documents, inventories] = await Promise.all([itemsOf(pageOf(page)), inventoriesOf(pageOf(page))])
    return documents.flatMap((document, place) => {
      const inventory = inventories[place]
      const hasStock =
        isInShop(document) && inventory && Object.keys(document.batches).every(stockKey => inventory.stock[stockKey])
      return hasStock ? [formats.getFormattedBatchDataFromItem(document, inventory)] : []
    })
  }

  async function pairs(page: readonly { _id: string }[], refusal: string): Promise<DocumentPairs> {
    try {
      const [documents, inventories] = await Promise.all([itemsOf(page), inventoriesOf(page)])
      return [documents.map(required), inventories.map(required)]
    } catch (error) {
      loggerSvc.error(error)
      throw refusal
    }
  }

  return {
    getFullItemJsonsInChunks: page =>
      orNothing('getFullItemJsonsInChunks::not expected to come here.', () => fullItems(pageOf(page))),
    getFullItemQuantitiesInChunks: page =>
      orNothing('getFullItemQuantitiesInChunks:: not expected to come here', () => batches(page)),
    async filterBomList() {
      bomList = await fullItems(items.list.filter(({ bHasBOMData }) => bHasBOMData))
    },
    getAllBomList: () => bomList,
    getBulkItemAndInventoryDocsByItemDocIds: chosen => pairs(chosen, 'Try Again Later.'),
    getBulkItemsAndInventoryDocsInChunks: (skip, limit) =>
      pairs(pageOf({ skip, limit }), 'Contact Support Team. Items Issue.')
  }
}

/** A removed item's document can be read until the change has reached the list. */
const isInShop = (document: ItemDocument | undefined): document is ItemDocument =>
  Boolean(document && !document.deleted)

function required<Doc>(document: Doc | undefined): Doc {
  if (!document) throw new Error('The document of an item or its stock is missing')
  return document
}
