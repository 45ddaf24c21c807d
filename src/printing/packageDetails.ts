/** A manufacturer sells sizes, colours and numbered pieces: the bill has one line for all of them, the package list each. */
import { roundFinely } from '../common/numbers/rounding'
import type { ReceiptLine, ReceiptSale } from './receipt/receiptSale'

export interface PackageDetails {
  /** The number that the bill shows. */
  sale_id?: number | string
  customer_id?: number
  /** The lines that are a variant or a numbered piece. */
  data: ReceiptLine[]
  totalQty: number
}

export function packageDetails({ cart = [], customer_id, num, sale_id }: ReceiptSale): PackageDetails {
  const data = cart.filter(line => line.skuName || line.imeiCount || line.imeiNumbers?.[0] || line.serialnumber)
  return { sale_id: num || sale_id, customer_id, data, totalQty: sum(...data.map(({ quantity }) => quantity)) }
}

/** One line for the same item at the same price and discount. */
export function mergedLines<Line extends ReceiptLine>(cart: readonly Line[]): Line[] {
  const merged = new Map<string, Line>()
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

function sumOf<Line extends ReceiptLine>(one: Line, other: Line): Line {
  return {
    ...one,
    quantity: sum(one.quantity, other.quantity),
    discounted_price: sum(one.discounted_price, other.discounted_price),
    discounted_total: sum(one.discounted_total, other.discounted_total),
    totalWithTax: sum(one.totalWithTax, other.totalWithTax),
    itemTaxList: one.itemTaxList?.map(tax => {
      const same = other.itemTaxList?.find(({ name, percent }) => name === tax.name && percent === tax.percent)
      return { ...tax, Amt: sum(tax.Amt, same?.Amt) }
    })
  }
}

/** Rounded, because sums of decimals would show as 0.30000000000000004. */
const sum = (...values: (number | string | undefined)[]) =>
  roundFinely(values.reduce<number>((total, value) => total + Number(value ?? 0), 0))
