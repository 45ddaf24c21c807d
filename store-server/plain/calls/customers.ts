/** The shop's customers. What is changed comes back by replication. */
import { z } from 'zod'
import {
  any,
  exactly,
  fields,
  flag,
  id,
  isoTime,
  list,
  map,
  nothing,
  number,
  optional,
  record,
  text,
  unread,
  type PromisedCalls
} from '../promises'

const empty = z.literal('')

/**
 * The whole record each time, also of a change: what is left out may stay as it was. So what was emptied goes as an
 * empty text.
 */
export const person = {
  ...fields('_id _rev', text),
  person_id: id,
  ...fields(
    `company_name agency_name first_name last_name gender phone_number email spreadMedium aadhaar_number address_1
    city_name state_name address_2 city state zip country comments occupation bank_name bank_branch ifsc_code micr_code
    gstin_number pan_number vat_number tin_number cst_number allow_credit payment_terms quorvId deleted`,
    text
  ),
  ...fields(
    'visitors pin_code account_number credit_balance credit_limit by_days by_weeks by_months',
    z.union([number, empty])
  ),
  ...fields('customer_since birth_date anniversary', z.union([isoTime, empty])),
  bOtpVerified: optional(flag)
}

/** Sent also where they are empty. */
const NEVER_ABSENT = `first_name last_name company_name gender phone_number address_1 address_2 city state zip country
  comments quorvId nickName`

const customer = {
  ...person,
  ...Object.fromEntries(NEVER_ABSENT.match(/\S+/g)!.map(name => [name, text])),
  account_number: z.union([number, empty]),
  loyalty: z.union([z.literal(0), z.literal(1)]),
  loyaltyPnts: optional(number),
  lastTS: z.union([z.literal(0), text]),
  tags: optional(list(text))
}

/** The welcome message names the customer. A refusal may come as an answer too. */
const saved = z.union([record({ message: text, data: record({ name: text }) }), record({ error: text })])

const otp = { bOtp: z.literal(true), Type: z.literal('TRANS'), Multiple: z.literal('false') }

export const customers: PromisedCalls = {
  'POST customers/create': [{ customer: exactly({ ...customer, person_id: empty }) }, saved],
  'PUT customers/update': [{ customer: exactly({ ...customer, _id: text, _rev: text, person_id: number }) }, saved],
  'DELETE customers/delete': [{ customer: exactly({ person_id: id }) }, record({ message: text })],
  /** The rows of a file. The first one may ask for welcome messages. */
  'POST customers/importCustomerRestApi': [{ data: list(map(z.union([text, flag]))) }, any],
  'GET customers/importCustomerRestApi': [any, any],

  'POST customers/customerOtp': [
    z.union([
      exactly({ ...otp, for: z.enum(['sendOtp', 'reSendOtp']), To: text }),
      exactly({ ...otp, for: z.literal('verifyOtp'), otpCode: z.union([number, text.startsWith('0')]) })
    ]),
    record({ status: flag, msg: optional(text) })
  ],

  /** Without a customer, the order's own is taken off. */
  'POST sales/addCustomer2OrdersRestApi': [
    { customer_id: optional(id), table_no: optional(id), order_no: optional(id) },
    unread
  ],

  'GET customers/SaveNotesRestApi': [any, any],
  'GET customers/getNotesRestApi': [nothing, record({ results: any })]
}
