/**
 * What has become of a stored bill's money: what was kept of a payment, what is left to refund, what is still owed.
 * Whoever tells one of these figures asks here, the store server too, for sales as for purchases.
 */
import { roundFinely, sum } from '../../common/numbers/rounding'
import type { StoredPayment } from '../documents/transDoc'

/** The store server has the fields of a header as the texts that it stores. */
type Amount = number | string

/** A bill or a return. Rows of the shop's views have all of it, as whole documents do. */
export interface Settled {
  header: { total?: Amount; deliveryCharge?: Amount; pending_amount?: Amount }
  payments: readonly StoredPayment[]
}

export interface SettledBill extends Settled {
  /** Those that count against it. */
  returns: readonly Settled[]
}

const amount = (value?: Amount) => Number(value) || 0

/** Not in the shop's decimals: it may have had more at the time of the bill. */
const total = (amounts: number[]) => sum(amounts, roundFinely)

/** What was handed over, less the change. */
export const keptOf = ({ payment_amount, returnAmt }: StoredPayment) =>
  total([amount(payment_amount), -amount(returnAmt)])

const keptOfAll = (payments: readonly StoredPayment[]) => total(payments.map(keptOf))

export const creditIn = (payments: readonly StoredPayment[], { credit }: { credit: string }) =>
  keptOfAll(payments.filter(({ payment_type }) => payment_type === credit))

/** Without what was paid off later. */
export const keptAtCheckout = (payments: readonly StoredPayment[]) => keptOfAll(payments.filter(({ dp }) => !dp))

/** A return was worth its own total, however it was paid. What was paid for the delivery does not come back. */
export function leftToRefund({ header, returns }: SettledBill): number {
  const refunds = returns.map(earlier => -amount(earlier.header.total))
  return Math.max(0, total([amount(header.total), -amount(header.deliveryCharge), ...refunds]))
}

/** A later payment has lowered the pending amount, a return has not. */
export function openCredit({ header, returns }: SettledBill, side: { credit: string }): number {
  const givenBack = returns.map(({ payments }) => -creditIn(payments, side))
  return Math.max(0, total([amount(header.pending_amount), ...givenBack]))
}
