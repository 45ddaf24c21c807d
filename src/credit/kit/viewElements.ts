/** What the payment screens say and ask, for a customer and for a supplier. */
import type { Services } from '../../core/services'
import type { Database } from '../../platform/localDatabases'
import type { CreditDetails, Dues, Indebted, PendingPurchase, PendingSale } from '../paymentResp'
import type { Period } from '../paymentsQuerySvc'

/**
 * The parts that don't depend on the kind of person, spread into both descriptions below.
 */
const shared = {
  creditsHeaderDetails: ['Payment Type', 'Payment Amount', 'Payment Date'],
  dataObj: ['date', 'amount', 'pendingAmount']
} as const

/**
 * `as const` keeps the texts as literal types. `PersonKind`, `ViewDescription` and the person type
 * of the report are derived from them, so a changed key or title shows up as a type error where it
 * is used.
 */
export const viewElements = {
  customer: {
    person: 'customer',
    title: 'Customer',
    transaction: 'Sales',
    header: ['Sales Date', 'Sales On Credit Amount', 'Pending Amount'],
    ...shared
  },
  supplier: {
    person: 'supplier',
    title: 'Supplier',
    transaction: 'Purchase',
    header: ['Purchase Date', 'Purchase On Credit Amount', 'Pending Amount'],
    ...shared
  }
} as const

export type PersonKind = keyof typeof viewElements
export type ViewDescription = (typeof viewElements)[PersonKind]

export type PendingBill = (PendingSale | PendingPurchase) & { checked?: boolean }
/**
 * The person is under `customer` or `supplier`, according to the kind. Both are optional in the
 * type, so a reader has to check for the one it wants.
 */
export type PersonDues = Dues<PendingBill> & Partial<Record<PersonKind, Indebted>>

/**
 * Partial, because a person without pending bills yields an empty object and not sums of 0.
 */
export const duesOfPerson = (
  { paymentsQuerySvc: query }: Services,
  kind: PersonKind,
  id: number,
  maindb?: Database
): Promise<Partial<PersonDues>> =>
  kind === 'customer' ? query.getPendingPaymentsByCustomer(id, maindb) : query.getPendingPaymentsForSupplier(id, maindb)

/**
 * Without a period the dues of all times are asked for.
 */
export const duesOfAll = (
  { paymentsQuerySvc: query }: Services,
  kind: PersonKind,
  period?: Period
): Promise<CreditDetails<PersonDues>> =>
  kind === 'customer' ? query.getAllPendingPayments(period) : query.getAllSupplierPendingPayments(period)

/** What the screens show of a bill of either kind. */
export function billFigures(bill: PendingBill) {
  // The header's name tells the kind and narrows the type. The prefix makes the id that of the
  // stored document: `sale_id` 2 becomes "sale_2", while a purchase with the same number becomes
  // "receiving_2".
  const [id, date, { total, pending_amount }] =
    'sales_info' in bill
      ? [`sale_${bill.sale_id}`, bill.sales_info.sale_time, bill.sales_info]
      : [`receiving_${bill.receiving_id}`, bill.receivings_info.receiving_time, bill.receivings_info]
  return { id, date, amount: total, pendingAmount: pending_amount }
}
