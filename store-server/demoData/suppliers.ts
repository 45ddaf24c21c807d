/*
 * Makes a supplier's document from its number, and tells which supplier a category of goods comes
 * from. Both rest on the order of one list, where place plus one is the number, so goods and
 * supplier documents agree as long as that order is shared. Details that differ for a few
 * companies are looked up by company name and laid over the ordinary ones.
 */
import type { PersonDocument } from '../documents'
import { panNumber } from './customers'
import { address, brand, person } from './names'
import { gstin, scatter } from './numbers'
import { ACROSS_THE_BORDER, inTown } from './towns'

/** Who delivers what: each category of goods comes from one of them. */
const SUPPLIERS: [company: string, categories: string[]][] = [
  ['Hilltop Farmers', ['Fruits & Vegetables']],
  ['Morning Fresh Dairy', ['Dairy & Eggs']],
  ['Golden Crust Bakers', ['Bakery']],
  ['Tungabhadra Rice Traders', ['Rice, Flour & Grains', 'Kitchen']],
  ['Deccan Pulses & Grains', ['Dals & Pulses']],
  ['Sunrise Oil Mills', ['Oils & Ghee']],
  ['Malabar Spice House', ['Spices, Salt & Sugar', 'Dry Fruits & Nuts']],
  ['City Snacks Distributors', ['Snacks & Biscuits', 'Breakfast & Instant Food']],
  ['Blue Lake Beverages', ['Beverages']],
  ['Polar Cold Chain', ['Frozen & Ice Cream']],
  ['Clean Home Agencies', ['Personal Care', 'Household']],
  ['Metro Home Appliances', ['Home & Electronics']],
  ['Kaveri Wholesale', []],
  ['Market Road Stall', []]
]

export const SUPPLIER_COUNT = SUPPLIERS.length

/**
 * Bakery is found at index 2, so its supplier is number 3. A category that nobody lists gives 0,
 * which is no listed supplier's number.
 */
export const supplierOf = (category: string) =>
  SUPPLIERS.findIndex(([, categories]) => categories.includes(category)) + 1

/** All others are from the shop's own town, and give it credit for a month. */
const EXCEPTIONS: Record<string, (pan: string) => Partial<PersonDocument>> = {
  'Kaveri Wholesale': pan => ({
    ...ACROSS_THE_BORDER,
    gstin_number: gstin('33', pan),
    credit_limit: 5000
  }),
  'Market Road Stall': () => ({ allow_credit: '', credit_limit: 0, gstin_number: '', pan_number: '', email: '' })
}

/** Those listed deliver to the demonstration shop; any further ones trade under made-up brands. */
export function supplierDocument(number: number): PersonDocument {
  const { first_name, last_name, gender } = person(number + 400)
  // Numbers 1 to 14 are listed; from 15 on the lookup finds nothing and a brand name steps in.
  const company = SUPPLIERS[number - 1]?.[0] ?? `${brand(number)} Agencies`
  const pan = panNumber(number + 400, company)
  // The exceptions are spread last so that they win over the fields above them; other companies
  // add nothing there. In the email, each run of characters other than letters becomes one hyphen,
  // as in `deccan-pulses-grains`.
  return {
    _id: `supplier_${number}`,
    person_id: number,
    company_name: company,
    first_name,
    last_name,
    gender,
    phone_number: `8${scatter(number)}`,
    email: `orders@${company.toLowerCase().replace(/[^a-z]+/g, '-')}.example.com`,
    address_1: address(number),
    ...inTown(number),
    gstin_number: gstin('29', pan),
    pan_number: pan,
    allow_credit: 'Allow',
    credit_limit: 100000,
    credit_balance: 0,
    payment_terms: 'days',
    by_days: 30,
    ...EXCEPTIONS[company]?.(pan)
  }
}
