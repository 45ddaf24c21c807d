/** What the client makes of an item's documents. None of it is ever stored. */
import type { UniqueDetails } from '../common/screenKit/uniqueNumbers'
import type { DocumentCollection, PouchDbItem } from '../store-link/databases/documentCollection'
import type { InventoryDocument, ItemBatch, ItemInfo, StockMovement } from './itemDocuments'

type ListedInfo =
  | 'name'
  | 'categoryId'
  | 'item_number'
  | 'uniqueItemCode'
  | 'ItemType'
  | 'unitsInfo'
  | 'baseUnitId'
  | 'defaultSellingUnitId'
  | 'defaultPurchaseUnitId'

/** What listing, searching and counting need: every item of the shop is in memory in this form. */
export interface ShortItem extends Pick<ItemInfo, ListedInfo> {
  _id: string
  /** The item's number: there is no `item_id` here. */
  id: number
  /** By stock key. */
  batches: Record<string, { barcode: string }>
  bHasBOMData: boolean
  /** "_5_12_" for the sub-categories 5 and 12, empty for none. */
  subCategoriesKey: string
  images: NonNullable<ItemInfo['images']>
  bReadQtyFromWeighingMachine: boolean
  /** Total stock in base units; absent until the inventory document has come. */
  quantity?: number
}

/** An entry of the item list. Each change of the item or its stock makes a new one. */
export type ListedItem = PouchDbItem<SearchableItem>

export interface SearchableItem extends ShortItem {
  searchText: string
}

/** Every item of the shop. */
export type ItemCollection = DocumentCollection<SearchableItem>

export type ShortInventory = Pick<InventoryDocument, '_id' | 'quantity'>

/** All master data of an item, with its total stock. */
export interface FullItem extends ItemInfo {
  _id: string
  item_id: number
  subCategories: NonNullable<ItemInfo['subCategories']>
  quantity: number
}

export interface InventoryData extends Pick<InventoryDocument, '_id' | 'quantity' | 'stock' | 'deleted'> {
  inventory: StockMovement[]
}

/** The batches of an item with their stock. */
export interface ItemBatches {
  /** "itemBatch_" and the item's number. */
  _id: string
  item_id: number
  reorderLevel?: number
  hasVariants: boolean
  bOTG: boolean
  /** The latest last. */
  batches: StockedBatch[]
}

export interface StockedBatch extends ItemBatch {
  /** In base units. */
  quantity: number
  /** The units that can be sold, of items with serial or IMEI numbers. */
  uniqueDetails: UniqueDetails[]
}
