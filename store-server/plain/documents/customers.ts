/*
 * Maps the start of a customer document's id, and the id of the tag list, to the fields read from
 * each.
 */
import { fields, record } from '../promises'

/** What customers and suppliers have alike. */
export const PERSON = `person_id deleted company_name agency_name first_name last_name gender phone_number email
  spreadMedium visitors aadhaar_number address_1 city_name state_name pin_code address_2 city state zip country comments
  customer_since occupation birth_date anniversary bank_name bank_branch ifsc_code micr_code account_number gstin_number
  pan_number vat_number tin_number cst_number allow_credit credit_balance credit_limit payment_terms by_days by_weeks
  by_months quorvId bOtpVerified`

/**
 * Neither key is the start of the other, as they part after "customer", so their order does not
 * matter.
 */
export const customers = {
  customer_: record(fields(`${PERSON} loyalty loyaltyPnts lastTS tags nickName`)),
  /** All tags that the form offers. */
  customers_tags: record(fields('tags'))
}
