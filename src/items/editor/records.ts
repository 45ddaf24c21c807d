/** What the item forms hold while somebody works in them. A number whose field is emptied is absent for that time. */
import type { ItemImage, ItemType, StockMovement, UnitInfo } from '../../catalogue/itemDocuments'
import type { InventoryData, StockedBatch } from '../../catalogue/itemRecords'
import type { UniqueDetails } from '../../common/screenKit'
import type { DiscountDocument, UnitDocument } from '../../master-data/masterDocuments'

/** Of a master-data document; empty while none is chosen. */
export type Id = number | ''

/** A selling price being typed. Without a profile it stands for the default one. */
export interface ProfileEntry {
  profileId?: Id
  /** In a unit row. */
  salesPrice?: number
  /** For a stored unit. */
  sellingPrice?: number
  discountId?: Id
}

/** One unit as it is typed: 1 `unit` = `factor` `refUnitId`. */
export interface UnitRow {
  unit: Id
  refUnitId: Id
  factor: number
  purchasePrice: number
  mrp: number
  quantity?: number
  /** Its quantity was typed last: it gives the stock that the other rows show in their units. */
  isCounted?: boolean
  pProfilesData: ProfileEntry[]
}

export interface UnitEntry extends UnitInfo {
  quantity?: number
}

/** By unit id. A unit that is added to a stored item waits under "" until it is chosen. */
export type UnitEntries = Record<string, UnitEntry>

export interface FirstStock {
  batchId?: string
  quantity?: number
  expiry?: Date | string | null
  discountId?: Id
  uniqueDetails?: UniqueDetails[]
}

/** The item being created, or received on a purchase screen. Empty while there is none. */
export interface ItemForm {
  item_id?: number
  ItemType?: ItemType
  name?: string
  item_number?: string
  uniqueItemCode?: string
  hsn?: string
  description?: string
  categoryId?: Id
  subCategories?: { id: number }[]
  supplier_id?: Id
  images?: ItemImage[]

  multipleUnits?: boolean
  baseUnitId?: Id
  defaultSellingUnitId?: Id
  defaultPurchaseUnitId?: Id
  unitsInfo?: UnitEntries
  purchasePrice?: number
  mrp?: number
  sellingPrice?: number
  conversionFactor?: number
  convPurchasePrice?: number
  bOTG?: boolean
  itemNprice?: number

  bPPTaxInclusive?: boolean
  bSPTaxInclusive?: boolean
  salesSlab?: Id

  hasVariants?: boolean
  attributes?: number[]
  hasBatchNumber?: boolean
  hasExpiryDate?: boolean
  isNewBatch?: boolean
  is_serialized?: boolean
  imei?: boolean
  imeiCount?: number
  reorderLevel?: number
  reorderQuantity?: number
  initialStock?: FirstStock

  isWarranty?: boolean
  warranty?: number | ''
  warrantyTerms?: string
}

/** A variant as it is typed. */
export interface VariantEntry extends Omit<FirstStock, 'discountId'> {
  /** Attribute name to value id, as the drop-downs hold it. */
  attrOpt?: Record<string, string>
  purchasePrice?: number
  mrp?: number
  sellingPrice?: number
  discountId?: Id | Pick<DiscountDocument, 'id' | 'name' | 'discount'>
}

export interface VariantRow extends Omit<VariantEntry, 'attrOpt' | 'discountId'> {
  /** Attribute id to value id. */
  attributeInfo: Record<string, string>
  /** "XL/Red" */
  skuName: string
  unitsInfo: UnitEntries
  discountId?: Id
  /** "Festive 10%" */
  discount?: string
}

/** A batch in the item's details, with what is typed in its row. */
export interface ShownBatch extends Omit<StockedBatch, 'expiry' | 'unitsInfo'> {
  expiry?: Date | string
  unitsInfo: UnitEntries
  discount?: Partial<DiscountDocument>
  /** The change of stock, in `unit`. */
  NewQuantity?: number
  unit?: string
  comment?: string
  addedQty?: number
  removerQty?: number
}

/** The stored item whose details are open: a copy, made when they opened. Empty while there is none. */
export interface ShownItem extends ItemForm {
  _id?: string
  quantity?: number
  category?: { name?: string }
  purchaseUnit?: Partial<UnitDocument>
  sellingUnit?: Partial<UnitDocument>
  purchaseUnitId?: number
  sellingUnitId?: number
  batches?: ShownBatch[]
  /** Of an item without batch numbers: what is sold next. */
  batch?: ShownBatch
  taxes?: { id: string }[]
  /** By id. */
  purchaseTaxes?: number[]
  salesTaxes?: number[]
  bAvailableForPurchaseOrder?: boolean
}

export interface ShownMovement extends StockMovement {
  trans_unit: number
  /** The quantity in `trans_unit`. */
  trans_unit_inventory: number
}

export interface ShownInventory extends InventoryData {
  /** Newest first. */
  inventory: ShownMovement[]
}

export const unitRow = (unit: Id = '', refUnitId: Id = unit, factor = 1): UnitRow => ({
  unit,
  refUnitId,
  factor,
  purchasePrice: 0,
  mrp: 0,
  pProfilesData: []
})

/** Its units and prices are shown batch by batch. */
export const hasBatchPrices = (item: ItemForm): boolean => Boolean(item.hasVariants || item.hasBatchNumber)

/** Which sides of an item the forms ask for: a restaurant buys no dishes and sells no ingredients. */
export function sidesOf({ ItemType }: ItemForm, appType: string | undefined) {
  const isRestaurant = appType === 'restaurant'
  const isRetail = appType === 'retail'
  return {
    isRestaurant,
    isRetail,
    isPrepared: isRestaurant && ItemType === 'Prepared',
    isBought: isRetail || (isRestaurant && ItemType !== 'Prepared'),
    isSold: isRetail || (isRestaurant && ItemType !== 'Ingredient')
  }
}
