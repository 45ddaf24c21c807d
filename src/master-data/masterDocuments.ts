/**
 * The small documents that items, sales and reports refer to by their `id`. The store server
 * writes and numbers them: tax 3 is the document "tax_3".
 */
import type { StoredDocument } from '../store-link/databases/storedDocument'

export interface MasterDocument extends StoredDocument {
  id: number
  name: string
}

export interface CategoryDocument extends MasterDocument {
  description?: string
  /** Ids of its sub-categories, in order. */
  subCat?: number[]
}

export type SubCategoryDocument = MasterDocument

export interface TaxDocument extends MasterDocument {
  percent: number
}

export interface UnitDocument extends MasterDocument {
  description?: string
}

export interface DiscountDocument extends MasterDocument {
  /** Percent. */
  discount: number
  expiry?: string
  maxunit?: number
}

/** A dimension in which an item comes in variants: colour, size … */
export interface VariantDocument extends MasterDocument {
  values: Record<string, VariantValue>
}

/** A removed value keeps its key, since batches name it. */
export interface VariantValue {
  name: string
  deleted?: 1
}

/** What a restaurant adds to its bills beside the taxes. */
export interface ChargeDocument extends MasterDocument {
  percent: number
}

/** A tax whose percent depends on the price. */
export interface SlabDocument extends MasterDocument {
  taxName: string
  rates: SlabRate[]
}

export interface SlabRate {
  min: number
  max: number
  percent: number
}

/** A tax profile: a named set of taxes and charges. */
export interface ProfileDocument extends MasterDocument {
  description?: string
  /** 0 for none. */
  slab: number
  normalTaxes: number[]
  preparedTaxes: number[]
  liquorTaxes: number[]
  charges: number[]
}

/** A price level that every unit of an item may have a price for. */
export interface PriceProfileDocument extends MasterDocument {
  description?: string
  discountId?: number
  /** The price profile that this one derives from: by `delta`, or by `deltaPercent` when that is 0. */
  refId?: number
  delta?: number
  deltaPercent?: number
  itemCount?: number
}

/** By the type word of their ids. */
export interface MasterDocuments {
  category: CategoryDocument
  pProfile: PriceProfileDocument
  tax: TaxDocument
  unit: UnitDocument
  discount: DiscountDocument
  variant: VariantDocument
  charge: ChargeDocument
  slab: SlabDocument
  profile: ProfileDocument
  subCategory: SubCategoryDocument
}
