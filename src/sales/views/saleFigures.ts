import type { ServerSale } from '../../cart/serverSale'

/** A difference of two amounts misses 0 by a hair. */
export const isNothing = (amount: number): boolean => Math.abs(amount) < 1e-6

/** They add up, in reading order. */
export function billFigures({ discount, noTaxNoDiscountNoCharges, total, totalTax }: ServerSale) {
  const rest = total - (noTaxNoDiscountNoCharges - discount + totalTax)
  return [
    { label: 'Subtotal:', amount: noTaxNoDiscountNoCharges },
    { label: 'Discount:', amount: -discount || 0 },
    { label: 'Total Tax:', amount: totalTax },
    ...(isNothing(rest) ? [] : [{ label: Math.abs(rest) < 1 ? 'Round Off:' : 'Charges:', amount: rest }]),
    { label: 'Total:', amount: total, isStrong: true }
  ]
}
