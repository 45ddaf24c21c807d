/**
 * The two documents that the store server keeps of each item: "item_12" with its master data
 * and batches, "inventory_12" with its stock. The client only reads them.
 */
import type { UniqueDetails } from '../common/screenKit/uniqueNumbers'
import type { StoredDocument } from '../store-link/databases/storedDocument'
import type { BomData } from './productionDocuments'

export type ItemType = 'Normal' | 'Prepared' | 'Ingredient' | 'Liquor' | ''

export interface ProfilePrice {
  sellingPrice: number
  discountId?: number | ''
}

/** Prices of one of a unit. */
export interface UnitInfo {
  /** The base unit refers to itself. */
  refUnitId: number
  /** How many reference units make one of this unit. */
  factor: number
  purchasePrice: number
  mrp: number
  /** By price profile id. */
  pProfilesData: Record<string, ProfilePrice>
}

/** By unit id. */
export type UnitsInfo = Record<string, UnitInfo>

/** Master data of an item. What isn't listed as optional is always there. */
export interface ItemInfo {
  name: string
  categoryId: number
  ItemType: ItemType
  /** The barcode. */
  item_number?: string
  uniqueItemCode?: string
  baseUnitId: number
  defaultSellingUnitId: number
  defaultPurchaseUnitId: number
  unitsInfo: UnitsInfo
  /** Tax ids. */
  purchaseTaxes: number[]
  salesTaxes: number[]
  purchaseSlab?: number | ''
  salesSlab?: number | ''
  bSPTaxInclusive: boolean
  bPPTaxInclusive: boolean
  subCategories?: { id: number }[]
  brandId?: number | ''
  supplier_id?: number | ''
  description?: string
  purchasePrice?: number
  sellingPrice?: number
  mrp?: number
  reorderLevel?: number
  reorderQuantity?: number
  /** Sold unit by unit, each with a serial number. */
  is_serialized?: boolean
  /** IMEI numbers of each unit, 0 to 4. */
  imeiCount?: number
  isprepared?: boolean
  issellable?: boolean
  isbought?: boolean
  hasExpiryDate?: boolean
  hasBatchNumber?: boolean
  /** The batches are variants. */
  hasVariants?: boolean
  /** Attribute ids. */
  attributes?: number[]
  purchaseUnitId?: number
  sellingUnitId?: number
  conversionFactor?: number
  discountId?: number | ''
  /** Priced at the moment of sale. */
  bOTG?: boolean
  hsn?: string
  density?: number
  isWarranty?: boolean
  warranty?: number | ''
  warrantyTerms?: string
  multipleUnits?: boolean
  images?: ItemImage[]
  bAvailableForPurchaseOrder?: boolean
  bReadQtyFromWeighingMachine?: boolean
  /** The recipe of a prepared item. */
  bomData?: BomData
}

/** A picture and its thumbnail: first image data, then the names of two files, at last also in the shop's Drive. */
export interface ItemImage {
  localImage?: string
  localThumbnail?: string
  /** Both files are written. */
  created?: boolean
  timestamp?: number
  autoAdded?: boolean
  uploaded?: boolean
  driveImage?: string
  driveThumbnail?: string
}

export interface ItemBatch {
  /** Names the batch in both documents. Only compare it and pass it on. */
  stockKey: string
  barcode: string
  unitsInfo: UnitsInfo
  batchId?: string
  expiry?: string
  /** Attribute id to value id. */
  attributeInfo?: Record<string, string>
  /** Name of the variant. */
  skuName?: string
  discountId?: number | ''
}

/** Without units of its own it has those of its item. */
export type StoredBatch = Omit<ItemBatch, 'unitsInfo'> & Partial<Pick<ItemBatch, 'unitsInfo'>>

export interface ItemDocument extends StoredDocument {
  item_id: number
  info: ItemInfo
  /** By stock key, the latest last. */
  batches: Record<string, StoredBatch>
}

export interface StockEntry {
  /** In base units. */
  quantity: number
  /** The serialised units of the batch. */
  uniqueDetails?: Record<string, { itemAvailable: boolean; sold?: boolean; info: UniqueDetails }>
}

export interface StockMovement {
  trans_date: string | number
  trans_user: string
  trans_comment: string
  trans_stockKey: string
  trans_batchId?: string
  trans_skuName?: string
  /** Absent: the base unit. */
  trans_unit?: number
  /** Quantity moved, in base units. */
  trans_inventory: number
}

export interface InventoryDocument extends StoredDocument {
  /** Of all batches, in base units. */
  quantity: number
  /** By stock key. */
  stock: Record<string, StockEntry>
  /** Absent while nothing has moved. */
  transactions?: Record<string, StockMovement>
}
