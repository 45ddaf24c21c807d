import type { StoredDocument } from './storedDocument'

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
