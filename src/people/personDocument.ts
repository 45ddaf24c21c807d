/** Customers and suppliers are stored in one shape and edited in one form. */
import type { StoredDocument } from '../store-link/databases/storedDocument'

/** Of a firm or a person, in letters. */
export const LONGEST_NAME = 100

/** As people are stored and shown. */
export const GENDERS = [
  { label: 'Male', value: '0' },
  { label: 'Female', value: '1' }
]

/** What the form edits. Fields that a person lacks are absent or empty. */
export interface PersonFields {
  company_name?: string
  agency_name?: string
  first_name?: string
  last_name?: string
  /** "0" male, "1" female. */
  gender?: string
  phone_number?: string
  email?: string
  /** How the person came to know the shop. */
  spreadMedium?: string
  visitors?: number | string
  aadhaar_number?: string
  address_1?: string
  city_name?: string
  state_name?: string
  pin_code?: number | string

  /** Since when the person deals with the shop, suppliers too. Dates are stored as ISO texts. */
  customer_since?: Date | string
  occupation?: string
  birth_date?: Date | string
  anniversary?: Date | string

  bank_name?: string
  account_number?: number | string
  comments?: string
  bank_branch?: string
  ifsc_code?: string
  micr_code?: string

  gstin_number?: string
  /** Stands in the GSTIN too. */
  pan_number?: string
  vat_number?: string
  tin_number?: string
  cst_number?: string

  /** "Allow", or empty. */
  allow_credit?: string
  /** Kept by the store server. */
  credit_balance?: number | string
  credit_limit?: number | string
  /** "days", "weeks", "months" or empty. */
  payment_terms?: string
  by_days?: number | string
  by_weeks?: number | string
  by_months?: number | string
}

export interface PersonDocument extends StoredDocument, PersonFields {
  person_id: number
  /** Older records have their address here. */
  address_2?: string
  city?: string
  state?: string
  zip?: string
  country?: string
  /** Number at the marketplace. */
  quorvId?: string
  /** Name at the marketplace. */
  nickName?: string
  /** The phone number was checked by a one-time password. */
  bOtpVerified?: boolean
}

type ListedField =
  '_id' | 'person_id' | 'first_name' | 'last_name' | 'company_name' | 'phone_number' | 'email' | 'quorvId'

/** What lists and pickers need: everybody whom the shop knows is in memory in this form. */
export interface ShortPerson extends Pick<PersonDocument, ListedField> {
  otpVerified?: boolean
  visitors: number | string
  /** "-" where it is not known. */
  spreadMedium: string
}
