/** The short form in which some views give sales: one text, without the lines. */
import { json, real, text, whole, type FieldReader } from './documents/fieldKinds'
import type { TaxAmounts } from './documents/fieldOrders'
import { readFields } from './documents/readFields'
import type { StoredPayment } from './documents/transDoc'

const isOne = (part?: string) => parseInt(part ?? '', 10) === 1
const isTrue = (part = '') => part.toLowerCase() === 'true'
/**
 * An absent or empty part gives an empty list before JSON.parse sees it, as that throws on empty
 * text.
 */
const list =
  <Entry>() =>
  (part?: string) =>
    part ? (JSON.parse(part) as Entry[]) : []

/**
 * The number of keys also tells flatSaleRow where the taxes begin, so a key added or removed here
 * shifts all that it reads after them.
 */
const FIELDS = {
  invoicePrefix: text,
  num: text,
  _id: text,
  invoiceCheckpoint: text,
  sale_time: text,
  employee_id: text,
  customer_id: text,
  GSTIN: text,
  quantity: text,
  subtotal: text,
  pending_amount: text,
  total: text,
  cost: text,
  profit: text,
  deliveryCharge: real,
  bHomeDelivery: isTrue,
  bRejected: isOne,
  bReturned: isOne,
  taxDetailed: json<Record<string, TaxAmounts>>()
} satisfies Record<string, FieldReader>

/** Of rows with the payments made later. */
const PARENTS = { parentIds: list<number>(), parentTotals: list<number>() }

type FlatPayment = Omit<StoredPayment, 'payment_amount'> & { payment_amount: number | string }

export type FlatSaleRow = { [Name in keyof typeof FIELDS]: ReturnType<(typeof FIELDS)[Name]> } & {
  id: number
  sale_id: string
  taxes: TaxAmounts
  payments: FlatPayment[]
  parentIds?: number[]
  parentTotals?: number[]
}

/**
 * Behind the fixed fields come names and amounts of taxes, the word payments, then the payments:
 * one JSON text with `hasParents`, else names and amounts again. A rest of
 * CGST;5;SGST;5;payments;Cash;210 gives 5 for both taxes and one payment of Cash, its amount still
 * the text 210.
 */
export function flatSaleRow(flat: string, hasParents = false): FlatSaleRow {
  const order = hasParents ? { ...FIELDS, ...PARENTS } : FIELDS
  const row = readFields(order, flat)
  const rest = flat.split(';').slice(Object.keys(order).length)
  const payments = rest.indexOf('payments')
  return {
    ...row,
    id: whole(row._id?.split('_')[1]),
    sale_id: `${row.invoicePrefix}${row.num}`,
    taxes: taxesIn(pairs(rest.slice(0, payments))),
    payments: hasParents
      ? list<StoredPayment>()(rest[payments + 1])
      : pairs(rest.slice(payments + 1)).map(([payment_type, payment_amount]) => ({ payment_type, payment_amount }))
  }
}

/**
 * Empty parts are dropped first, so a semicolon at the end starts no pair; then even places hold
 * names, odd ones their amounts.
 */
function pairs(parts: string[]): [string, string][] {
  const filled = parts.filter(Boolean)
  return filled.flatMap((name, index) => (index % 2 ? [] : [[name, filled[index + 1]]]))
}

/**
 * A name that comes twice is added up.
 */
function taxesIn(amounts: [string, string][]): TaxAmounts {
  const taxes: TaxAmounts = { CGST: 0, SGST: 0, IGST: 0, CESS: 0 }
  for (const [name, amount] of amounts) taxes[name] = (taxes[name] ?? 0) + real(amount)
  return taxes
}
