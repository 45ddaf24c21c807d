import { roundFinely } from '../common/numbers/rounding'

interface Refund {
  /** Of the returned goods, by the prices of the bill. */
  worth: number
  billTotal: number
  /** Of the earlier returns. */
  refunded: number
  /** Nothing can be returned of the bill afterwards. */
  isLast: boolean
}

/**
 * Rounded one by one, several returns can come to more than their bill, or to less. So none gives back more than
 * is left of the bill, and the last one gives back just that.
 */
export function refundOf({ worth, billTotal, refunded, isLast }: Refund): number {
  const left = Math.max(0, roundFinely(billTotal - refunded))
  return isLast ? left : Math.min(worth, left)
}
