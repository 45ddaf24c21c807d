import { type Round } from './rounding'

export interface BillDiscount {
  value: number
  /** True: `value` is a percent. */
  bPercent: boolean
}

export type DiscountMethod = 'onTotal' | 'onTaxable'

/** `most` is what the lines still cost: line discounts and bill discount together can't pay the customer. */
export function billDiscountAmount(
  discount: BillDiscount | undefined,
  base: number,
  most: number,
  round: Round
): number {
  if (!discount) return 0
  const amount = discount.bPercent ? (Math.abs(base) * discount.value) / 100 : discount.value
  return Math.sign(most) * Math.min(round(amount), Math.abs(most)) + 0
}

/**
 * Splits an amount in proportion to what the lines cost. Each share is the difference of two rounded
 * running totals, so the shares add up to the amount exactly.
 */
export function shareOut(amount: number, costs: number[], round: Round): number[] {
  const total = costs.reduce((sum, cost) => sum + cost, 0)
  let cost = 0
  let given = 0
  return costs.map(lineCost => {
    cost += lineCost
    const upToHere = total ? round((amount * cost) / total) : 0
    const share = round(upToHere - given)
    given = upToHere
    return share
  })
}
