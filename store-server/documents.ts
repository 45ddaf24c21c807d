/**
 * The documents that the store server keeps, as they stand in its databases.
 * Every business document has the id `<type>_<number>`; `deleted: '1'` marks one as removed.
 */

/** The databases that every device copies. */
export const REPLICATED_NAMES = ['maindb', 'coredb', 'licencedb', '_users'] as const
export type DatabaseName = (typeof REPLICATED_NAMES)[number]

export interface StoredDocument {
  _id: string
  _rev?: string
  /** '1' once removed; the document itself stays, since old sales still name it. */
  deleted?: string
}

/** Documents to start a store server with, listed by database. */
export type DocumentsByDatabase = Partial<Record<DatabaseName, StoredDocument[]>>

// ---- Master data -------------------------------------------------------------------------------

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

// ---- Items -------------------------------------------------------------------------------------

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

// ---- People ------------------------------------------------------------------------------------

/** Customers and suppliers share one shape. */
export interface PersonDocument extends StoredDocument {
  person_id: number
  first_name: string
  last_name: string
  company_name: string
  agency_name?: string
  gender?: '0' | '1' | ''
  phone_number: string
  email?: string
  spreadMedium?: string
  visitors?: number
  aadhaar_number?: string
  address_1?: string
  address_2?: string
  city_name?: string
  state_name?: string
  pin_code?: number | ''
  city?: string
  state?: string
  zip?: string
  country?: string
  comments?: string
  customer_since?: string
  occupation?: string
  birth_date?: string
  anniversary?: string
  bank_name?: string
  bank_branch?: string
  ifsc_code?: string
  micr_code?: string
  account_number?: number | ''
  gstin_number?: string
  pan_number?: string
  vat_number?: string
  tin_number?: string
  cst_number?: string
  allow_credit?: 'Allow' | ''
  credit_balance?: number
  credit_limit?: number
  payment_terms?: 'days' | 'weeks' | 'months' | ''
  by_days?: number
  by_weeks?: number
  by_months?: number
  loyalty?: number
  loyaltyPnts?: number
  /** Time of the last visit in ms, as text; 0 for none. */
  lastTS?: string | 0
  tags?: string[]
  nickName?: string
  quorvId?: string
  bOtpVerified?: boolean
}

export type CustomerDocument = PersonDocument
export type SupplierDocument = PersonDocument

/** One module's entry; `allowed` of each right follows the four flags. */
export interface ModulePermission {
  viewOnMenu: boolean
  allowAll: boolean
  allowNone: boolean
  desc: string
  [right: string]: boolean | string | { allowed: boolean }
}

export type PermissionMap = Record<string, ModulePermission>

export interface EmployeeDocument extends StoredDocument {
  /** Login name, lower case. The document's id is `org.couchdb.user:<name>`. */
  name: string
  type: 'user'
  /** Name of a preset, or '' when the permission map was edited by hand. */
  profile: string
  /** `roles[0]` is the permission map as JSON text. */
  roles: string[]
  APP_TYPE: string
  person_id: string
  first_name: string
  last_name: string
  gender?: '0' | '1' | ''
  email?: string
  phone_number?: string
  address_1?: string
  address_2?: string
  city?: string
  state?: string
  zip?: string
  country?: string
  comments?: string
  /** Only in documents to start with: it is hashed and kept apart, never stored here. */
  password?: string
}
