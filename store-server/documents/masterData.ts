import type { StoredDocument } from './storedDocument'

export interface MasterDocument extends StoredDocument {
  id: number
  name: string
}

export interface CategoryDocument extends MasterDocument {
  description: string
  /** Ids of its sub-categories. */
  subCat: number[]
}

export type SubCategoryDocument = MasterDocument

export interface TaxDocument extends MasterDocument {
  percent: number
}

export interface UnitDocument extends MasterDocument {
  description: string
}

export interface DiscountDocument extends MasterDocument {
  /** Percent. */
  discount: number
  expiry?: string
  maxunit?: number
}

export interface ChargeDocument extends MasterDocument {
  percent: number
}

/** A tax whose percent depends on the price. */
export interface SlabDocument extends MasterDocument {
  taxName: string
  rates: { min: number; max: number; percent: number }[]
}

/** A tax profile: a named set of taxes and charges. */
export interface ProfileDocument extends MasterDocument {
  description: string
  /** 0 for none. */
  slab: number
  normalTaxes: number[]
  preparedTaxes: number[]
  liquorTaxes: number[]
  charges: number[]
}

/** A price profile: a named price level of every item unit. */
export interface PriceProfileDocument extends MasterDocument {
  description: string
  discountId?: number | ''
  /** The price profile that this one derives from. */
  refId?: number | ''
  delta: number
  deltaPercent: number
}

/** An attribute of item variants: colour, size … */
export interface VariantDocument extends MasterDocument {
  values: Record<string, { name: string; deleted?: string }>
}

export interface MasterDocuments {
  category: CategoryDocument
  subCategory: SubCategoryDocument
  tax: TaxDocument
  unit: UnitDocument
  discount: DiscountDocument
  charge: ChargeDocument
  slab: SlabDocument
  profile: ProfileDocument
  pProfile: PriceProfileDocument
  variant: VariantDocument
}
