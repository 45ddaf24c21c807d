import { decimalsFor } from '../common/numbers/decimals'
import type { Amounts } from '../transactions/money/breakups'
import { leftToRefund, type SettledBill } from '../transactions/money/settlement'

interface Refund {
  /** Of the returned goods, by the prices of the bill. */
  worth: number
  bill: SettledBill
  /** Nothing can be returned of the bill afterwards. */
  isLast: boolean
}

/**
 * Rounded one by one, several returns can come to more than their bill, or to less. So none gives back more than
 * is left of the bill, and the last one gives back just that.
 */
export function refundOf({ worth, bill, isLast }: Refund): number {
  const left = leftToRefund(bill)
  return isLast ? left : Math.min(worth, left)
}

/**
 * The decimals that a return is stored in. The shop may have given up some since the bill: rounded by today's only, a
 * bill and its whole return would not cancel out.
 */
export function returnDecimals(refund: number, bill: { subtotal: number; taxes: Amounts }, digits?: number | string) {
  const amounts = [refund, bill.subtotal, ...Object.values(bill.taxes)]
  return Math.max(...amounts.map(amount => decimalsFor(amount, digits)))
}
