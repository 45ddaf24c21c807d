/** Lines added up by their GST rate, for tax returns. */
import type { ListOf } from '../documents/fieldKinds'
import type { Rate, TaxAmounts } from '../documents/fieldOrders'
import { ownRates } from './rates'

export interface RateBucket {
  subTotal: number
  total: number
  /** By name and percent: "CGST-9". */
  taxes: TaxAmounts
}

/** By GST rate. */
export type RateBuckets = Record<string, RateBucket>

interface TaxedLine {
  subTotal: number
  total: number
  taxes: TaxAmounts
}

/** Adds a line to its bucket and gives its taxes by rate. Central and state tax are half of the rate each. */
export function addToRateBucket(
  buckets: RateBuckets,
  rates: ListOf<Rate> | undefined,
  line: TaxedLine
): Record<string, TaxAmounts> {
  const taxes = ownRates(rates)
  const gst = taxes.find(({ name = '' }) => ['CGST', 'SGST', 'IGST'].includes(name))
  if (!gst) return {}

  const rate = gst.name === 'IGST' ? Number(gst.percent) : Number(gst.percent) * 2
  const amounts = Object.fromEntries(taxes.map(({ name = '', percent }) => [`${name}-${percent}`, line.taxes[name]]))
  const bucket = (buckets[rate] ??= { subTotal: 0, total: 0, taxes: {} })
  bucket.subTotal += line.subTotal
  bucket.total += line.total
  for (const [name, amount] of Object.entries(amounts)) bucket.taxes[name] = (bucket.taxes[name] ?? 0) + amount
  return { [rate]: amounts }
}
