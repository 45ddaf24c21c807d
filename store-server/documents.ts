/**
 * The documents that the store server keeps. They are what the two programs agree on, so their
 * types stand once, in the client. Types declared here narrow the client's of the same name by
 * what the store server alone knows: the fields that it always writes.
 */
import type {
  InventoryDocument as ReadInventory,
  ItemBatch,
  ItemDocument as ReadItem,
  ItemInfo as ReadItemInfo
} from '../src/catalogue/itemDocuments'
import type { CustomerDocument as ReadCustomer } from '../src/customers/customerRecords'
import type { EmployeeDocument as ReadEmployee } from '../src/employees/employeeRecords'
import type { DatabaseName, StoredDocument } from '../src/store-link/databases/storedDocument'

export type * from '../src/catalogue/itemDocuments'
export type * from '../src/catalogue/productionDocuments'
export type * from '../src/people/personDocument'
export type * from '../src/master-data/masterDocuments'
export type { UniqueDetails } from '../src/common/screenKit/uniqueNumbers'
export type { DatabaseName, StoredDocument }

/** The databases that every device copies. */
export const REPLICATED_NAMES: readonly DatabaseName[] = ['maindb', 'coredb', 'licencedb', '_users']

/** Documents to start a store server with, listed by database. */
export type DocumentsByDatabase = Partial<Record<DatabaseName, StoredDocument[]>>

export interface ItemInfo extends ReadItemInfo {
  subCategories: { id: number }[]
  item_number: string
  uniqueItemCode: string
  is_serialized: boolean
  imeiCount: number
  attributes: number[]
  bOTG: boolean
}

export interface ItemDocument extends ReadItem {
  info: ItemInfo
  batches: Record<string, ItemBatch>
}

export type InventoryDocument = Required<Pick<ReadInventory, 'transactions'>> & ReadInventory

export interface CustomerDocument extends ReadCustomer {
  first_name: string
  last_name: string
  company_name: string
  phone_number: string
  credit_balance?: number
  credit_limit?: number
}

/** The document's id is `org.couchdb.user:<name>`. */
export interface EmployeeDocument extends ReadEmployee {
  type: 'user'
  /** Only in documents to start with: it is hashed and kept apart, never stored here. */
  password?: string
}

/** One module's entry; `allowed` of each right follows the four flags. */
export interface ModulePermission {
  viewOnMenu: boolean
  allowAll: boolean
  allowNone: boolean
  desc: string
  [right: string]: boolean | string | { allowed: boolean }
}

export type PermissionMap = Record<string, ModulePermission>
