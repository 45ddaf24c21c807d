import type { StoredDocument } from './storedDocument'

export interface ProfilePrice {
  sellingPrice: number
  discountId?: number | ''
}

/** Prices of one of a unit. The entry of the base unit refers to itself, has factor 1 and stands last. */
export interface UnitInfo {
  refUnitId: number
  /** How many reference units make one of this unit. */
  factor: number
  purchasePrice: number
  mrp: number
  /** By price profile id. */
  pProfilesData: Record<string, ProfilePrice>
  quantity?: number
}

export type UnitsInfo = Record<string, UnitInfo>

export interface ItemBatch {
  stockKey: string
  barcode: string
  unitsInfo: UnitsInfo
  batchId?: string
  expiry?: string
  /** Attribute id to value id. */
  attributeInfo?: Record<string, string>
  skuName?: string
  discountId?: number | ''
}

export interface ItemInfo {
  name: string
  categoryId: number
  subCategories: { id: number }[]
  /** The item's barcode. */
  item_number: string
  uniqueItemCode: string
  description: string
  ItemType: string
  baseUnitId: number
  defaultSellingUnitId: number
  defaultPurchaseUnitId: number
  multipleUnits: boolean
  unitsInfo: UnitsInfo
  purchaseTaxes: number[]
  salesTaxes: number[]
  purchaseSlab?: number | ''
  salesSlab?: number | ''
  bSPTaxInclusive: boolean
  bPPTaxInclusive: boolean
  hsn?: string
  discountId?: number | ''
  supplier_id?: number | ''
  brandId?: number | ''
  purchasePrice?: number
  sellingPrice?: number
  mrp?: number
  purchaseUnitId?: number
  sellingUnitId?: number
  conversionFactor?: number
  density?: number
  reorderLevel: number
  reorderQuantity: number
  is_serialized: boolean
  imeiCount: number
  hasExpiryDate: boolean
  hasBatchNumber: boolean
  hasVariants: boolean
  /** Attribute ids. */
  attributes: number[]
  /** Priced at the moment of sale. */
  bOTG: boolean
  isprepared: boolean
  issellable: boolean
  isbought: boolean
  isWarranty?: boolean
  warranty?: number | ''
  warrantyTerms?: string
  bAvailableForPurchaseOrder?: boolean
  bReadQtyFromWeighingMachine?: boolean
  images?: unknown[]
  bomData?: unknown
}

export interface ItemDocument extends StoredDocument {
  item_id: number
  info: ItemInfo
  /** By stock key: `id_<item number>_batch_<creation time in ms>`. */
  batches: Record<string, ItemBatch>
}

export interface UniqueDetails {
  serialnumber: string
  imeiNumbers: string[]
}

export interface StockEntry {
  /** In base units. */
  quantity: number
  uniqueDetails?: Record<string, { itemAvailable: boolean; sold: boolean; info: UniqueDetails }>
}

export interface StockMovement {
  trans_date: string | number
  trans_user: string
  trans_comment: string
  trans_stockKey: string
  trans_batchId?: string
  trans_skuName?: string
  trans_unit?: number
  /** Quantity moved, in base units. */
  trans_inventory: number
}

export interface InventoryDocument extends StoredDocument {
  /** The sum of `stock`, in base units. */
  quantity: number
  stock: Record<string, StockEntry>
  transactions: Record<string, StockMovement>
}
