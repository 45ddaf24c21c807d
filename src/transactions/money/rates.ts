/** Taxes and charges of a line. A rate that names an item does not belong to the line itself, and is left out. */
import { entriesOf, type ListOf } from '../documents/fieldKinds'
import type { Rate, TaxAmounts } from '../documents/fieldOrders'

export const ownRates = (rates?: ListOf<Rate>) => entriesOf(rates).filter(({ item_id }) => !item_id)

const asNumber = (percent?: number | string) => parseFloat(String(percent)) || 0

export const totalPercent = (rates?: ListOf<Rate>) =>
  ownRates(rates).reduce((total, { percent }) => total + asNumber(percent), 0)

export const percentOf = (percent: number, amount: number) => percent * amount * 0.01

export const priceWithoutTax = (price: number, taxPercent: number) => price / (1 + taxPercent * 0.01)

export function taxAmounts(taxes: ListOf<Rate> | undefined, taxable: number): TaxAmounts {
  const amounts: TaxAmounts = { CGST: 0, SGST: 0, IGST: 0, CESS: 0 }
  for (const { name = '', percent } of ownRates(taxes)) amounts[name] = percentOf(asNumber(percent), taxable)
  return amounts
}
