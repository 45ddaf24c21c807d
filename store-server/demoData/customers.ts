import type { CustomerDocument } from '../documents'
import { address, businessKind, person } from './names'
import { gstin, scatter } from './numbers'
import { ACROSS_THE_BORDER, inTown } from './towns'

const CREDIT_LIMITS = [2000, 5000, 10000, 25000]
const MEDIA = ['listingSites', 'newsPaper', 'socialMedia', 'sms']

/** Offered when a customer is tagged. */
export const customerTags = { _id: 'customers_tags', tags: ['Regular', 'Wholesale'] }

/** The customer with this running number. Every fifth is a firm; firms, and a few neighbours, may buy on credit. */
export function customerDocument(number: number, createdAt: number): CustomerDocument {
  const { first_name, last_name, gender } = person(number)
  const isFirm = number % 5 === 3
  return {
    _id: `customer_${createdAt}`,
    person_id: createdAt,
    first_name,
    last_name,
    gender,
    company_name: isFirm ? `${last_name} ${businessKind(number)}` : '',
    phone_number: `9${scatter(number)}`,
    email: `${first_name}.${last_name}${number}@example.com`.toLowerCase(),
    address_1: address(number),
    ...(isFirm ? firm(number, last_name) : inTown(number)),
    ...(isFirm || number % 10 === 0 ? credit(number) : { allow_credit: '', credit_limit: 0 }),
    credit_balance: 0,
    customer_since: new Date(createdAt).toISOString(),
    spreadMedium: MEDIA[number % MEDIA.length],
    visitors: 1 + (number % 4),
    loyalty: 1,
    loyaltyPnts: 0,
    lastTS: 0,
    tags: isFirm ? ['Wholesale'] : number % 3 ? [] : ['Regular'],
    bOtpVerified: number % 2 === 0
  }
}

/** Some firms are in the next state. */
function firm(number: number, ownerName: string): Partial<CustomerDocument> {
  const isNextState = number % 4 === 0
  const pan = panNumber(number, ownerName)
  return {
    ...(isNextState ? ACROSS_THE_BORDER : inTown(number)),
    gstin_number: gstin(isNextState ? '33' : '29', pan),
    pan_number: pan
  }
}

const credit = (number: number): Partial<CustomerDocument> => ({
  allow_credit: 'Allow',
  credit_limit: CREDIT_LIMITS[Math.floor(number / 5) % CREDIT_LIMITS.length],
  payment_terms: 'days',
  by_days: number % 2 ? 15 : 30
})

/** Three letters, F for a firm, the initial of its name, four digits and a letter. */
export function panNumber(number: number, name: string): string {
  const digits = scatter(number)
  const letter = (position: number) => String.fromCharCode(65 + (Number(digits.slice(position, position + 2)) % 26))
  return `${letter(0)}${letter(2)}${letter(4)}F${name[0]}${digits.slice(5)}${letter(6)}`
}
