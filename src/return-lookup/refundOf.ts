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
