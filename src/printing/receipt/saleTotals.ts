import type { RateAmount, ReceiptSale } from './receiptSale'

/** The store server's total, or the sum where a sale came without one. */
export const totalTaxOf = (sale: ReceiptSale) => sale.totalTax || sumOfTaxes(sale)

export function sumOfTaxes({ taxes = {} }: ReceiptSale = {}): number {
  return Object.values(taxes).reduce((sum, amount) => sum + Number(amount), 0)
}

/** The entry's one rate with its amount. */
export function rateAndAmount(entry: RateAmount = {}): { percentage?: string; amount?: number } {
  const [percentage] = Object.keys(entry)
  return percentage === undefined ? {} : { percentage, amount: entry[percentage] }
}
