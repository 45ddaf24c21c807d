import * as field from '../fields'

const text = field.orBlank(field.text)
const count = field.orBlank(field.wholeNumber(0, 100_000))

/** What the server reads of a customer or a supplier. With `openObject`, the form's other fields are kept as sent. */
export const personFields = {
  first_name: field.optionalText,
  last_name: field.optionalText,
  company_name: field.optionalText,
  phone_number: field.optionalText,
  email: text,
  gstin_number: text,
  address_1: text,
  city_name: text,
  state_name: text,
  allow_credit: text,
  credit_limit: field.orElse(field.money, 0),
  payment_terms: text,
  by_days: count,
  by_weeks: count,
  by_months: count
}
