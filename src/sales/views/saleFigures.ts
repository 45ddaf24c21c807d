import type { ServerSale } from '../../cart/serverSale'

/** The difference of two equal amounts can be a tiny fraction of a coin instead of 0. */
const isNothing = (amount: number): boolean => Math.abs(amount) < 1e-6

const chargesOf = ({ charges = {} }: ServerSale) =>
  Object.entries(charges).map(([label, amount]) => ({ label, amount }))

/** Adds a last figure for the rest, where the others don't add up to the total. */
function addingUpTo(total: number, figures: { label: string; amount: number }[], restLabel: string) {
  const rest = figures.reduce((left, { amount }) => left - amount, total)
  return isNothing(rest) ? figures : [...figures, { label: restLabel, amount: rest }]
}

/** They add up, in reading order. */
export function billFigures(sale: ServerSale) {
  const parts = [
    { label: 'Subtotal:', amount: sale.noTaxNoDiscountNoCharges },
    { label: 'Discount:', amount: -sale.discount || 0 },
    { label: 'Total Tax:', amount: sale.totalTax },
    ...chargesOf(sale)
  ]
  return [...addingUpTo(sale.total, parts, 'Round Off:'), { label: 'Total:', amount: sale.total, isStrong: true }]
}

/** From the sum of the lines to the total; nothing where they are the same. */
export function changesOfTotal(sale: ServerSale) {
  const parts = [{ label: 'Items', amount: sale.totalNoSpotDiscount }, ...chargesOf(sale)]
  const figures = addingUpTo(sale.total, parts, sale.globalDiscountInfo?.amt ? 'On-Bill Discount' : 'Round Off')
  return figures.length > 1 ? figures : []
}
