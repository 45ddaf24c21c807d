import { roundFinely } from '../../common/numbers/rounding'
import type { CartLine } from '../serverSale'

/**
 * Lines that an answer only repeats keep their objects, so that a long cart is not drawn anew
 * for one changed line. The lines are frozen, because only the store server may change them.
 */
export function withKeptLines<Line extends Pick<CartLine, 'line'>>(
  shown: readonly Line[],
  answered: readonly Line[]
): readonly Line[] {
  const byNumber = new Map(shown.map(line => [line.line, line]))
  const isRepeated = (line: Line) => JSON.stringify(byNumber.get(line.line)) === JSON.stringify(line)
  return Object.freeze(answered.map(line => (isRepeated(line) ? byNumber.get(line.line)! : Object.freeze(line))))
}

/**
 * Where a line stands that was on show; -1 when it is gone. A store server may have numbered the lines anew since, as one
 * was deleted.
 */
export function placeOf(line: CartLine, cart: readonly CartLine[]): number {
  const isAlike = (other: CartLine) =>
    [other.item_id, other.stockKey, other.unitId, noteOf(other)].join() ===
    [line.item_id, line.stockKey, line.unitId, noteOf(line)].join()
  const place = cart.findIndex(other => other.line === line.line && isAlike(other))
  return place < 0 ? cart.findIndex(isAlike) : place
}

/** The discount as it was given, and as a request names it: a percent, or the amount off one unit. */
export const typedDiscount = ({ discount, discountBy, discounted_price, quantity }: CartLine): number =>
  discountBy === 'value' && quantity ? roundFinely(discounted_price / quantity) : discount

/** What tells two lines of the same goods apart: the variant, and the number of a unit that has its own. */
export function noteOf({ imeiNumbers, serialnumber, skuName }: CartLine): string {
  const number = serialnumber || imeiNumbers?.[0]
  return [skuName, number && `Serial No: ${number}`].filter(Boolean).join(' · ')
}
