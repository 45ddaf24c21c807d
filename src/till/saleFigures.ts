import type { ServerSale } from '../cart/serverSale'

interface Figure {
  label: string
  amount: number
}

/** The difference of two equal amounts can be a tiny fraction of a coin instead of 0. */
const isNothing = (amount: number): boolean => Math.abs(amount) < 1e-6

const restOf = (total: number, figures: Figure[]) => figures.reduce((left, { amount }) => left - amount, total)

/** Where the figures don't add up to the total, one more with this label makes up the difference. */
function addingUpTo(total: number, figures: Figure[], label: string): Figure[] {
  const amount = restOf(total, figures)
  return isNothing(amount) ? figures : [...figures, { label, amount }]
}

const chargesOf = ({ charges = {} }: ServerSale): Figure[] =>
  Object.entries(charges).map(([label, amount]) => ({ label, amount }))

const partsOf = (sale: ServerSale): Figure[] => [
  { label: 'Subtotal:', amount: sale.noTaxNoDiscountNoCharges },
  { label: 'Discount:', amount: -sale.discount || 0 },
  { label: 'Total Tax:', amount: sale.totalTax },
  ...chargesOf(sale)
]

const unnamedOf = (sale: ServerSale) => restOf(sale.total, partsOf(sale))

/** Nobody is charged more than 1 by rounding: what is more are charges, which a store server need not name. */
const nameOfRest = (sale: ServerSale) => (unnamedOf(sale) > 1 ? 'Charges' : 'Round Off')

/** The figures of the whole bill. From top to bottom they add up to the total. */
export const billFigures = (sale: ServerSale) => [
  ...addingUpTo(sale.total, partsOf(sale), `${nameOfRest(sale)}:`),
  { label: 'Total:', amount: sale.total, isStrong: true }
]

/** From the sum of the lines to the total; nothing where they are the same. */
export function changesOfTotal(sale: ServerSale): Figure[] {
  const lines = [{ label: 'Items', amount: sale.totalNoSpotDiscount }, ...chargesOf(sale)]
  const beforeRest = sale.total - unnamedOf(sale)
  const discounted = sale.appliedDiscount?.amt ? addingUpTo(beforeRest, lines, 'On-Bill Discount') : lines
  const figures = addingUpTo(sale.total, discounted, nameOfRest(sale))
  return figures.length > 1 ? figures : []
}
