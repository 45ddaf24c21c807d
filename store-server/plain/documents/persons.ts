/** Customers and suppliers are stored in one shape, and sent back as a whole. */
import { fields, number, record, text } from '../promises'

/**
 * A shape to be spread into a record: a name added here reaches each record that spreads it, and
 * one left out is cut from what is sent.
 */
export const PERSON_FIELDS = fields(
  `company_name agency_name first_name last_name gender phone_number email spreadMedium visitors aadhaar_number address_1
  city_name state_name pin_code address_2 city state zip country comments customer_since occupation birth_date anniversary
  bank_name bank_branch ifsc_code micr_code account_number gstin_number pan_number vat_number tin_number cst_number
  allow_credit credit_balance credit_limit payment_terms by_days by_weeks by_months quorvId bOtpVerified loyalty loyaltyPnts lastTS tags nickName deleted`
)

/**
 * The id is a text, but `person_id` is a number.
 */
export const supplier = record({ _id: text, person_id: number, ...PERSON_FIELDS })
