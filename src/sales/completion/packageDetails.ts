/** A manufacturer sells sizes, colours and numbered pieces: the bill has one line for all of them, the package list each. */
import type { CartLine, StoredSale } from '../../cart/serverSale'

export interface PackageDetails {
  sale_id: number
  customer_id?: number
  /** The lines that are a variant or a numbered piece. */
  data: CartLine[]
  totalQty: number
}

export function packageDetails({ cart, customer_id, sale_id }: StoredSale): PackageDetails {
  const data = cart.filter(({ imeiCount, serialnumber, skuName }) => skuName || imeiCount || serialnumber)
  return { sale_id, customer_id, data, totalQty: data.reduce((sum, { quantity }) => sum + quantity, 0) }
}

/** One line for the same item at the same price and discount. */
export function mergedLines(cart: readonly CartLine[]): CartLine[] {
  const merged = new Map<string, CartLine>()
  for (const line of cart) {
    const key = JSON.stringify([line.item_id, line.price, line.discount])
    const before = merged.get(key)
    merged.set(key, before ? sumOf(before, line) : line)
  }
  return [...merged.values()].map((line, index) => ({
    ...line,
    line: index + 1,
    skuName: '',
    serialnumber: '',
    imeiNumbers: []
  }))
}

function sumOf(one: CartLine, other: CartLine): CartLine {
  return {
    ...one,
    quantity: one.quantity + other.quantity,
    discounted_price: money(one.discounted_price + other.discounted_price),
    discounted_total: money(one.discounted_total + other.discounted_total),
    totalWithTax: money(one.totalWithTax + other.totalWithTax),
    itemTaxList: one.itemTaxList.map(tax => {
      const same = other.itemTaxList.find(({ name, percent }) => name === tax.name && percent === tax.percent)
      return { ...tax, Amt: money(tax.Amt + (same?.Amt ?? 0)) }
    })
  }
}

/** Sums of decimals would otherwise show as 0.30000000000000004. */
const money = (amount: number) => Number(amount.toFixed(6))
