import { sum, type Round } from '../../common/numbers/rounding'
import type { Tax, TaxAmount } from './inCoins'
import { totalPercent } from './rates'

/** Amounts by name. */
export type Amounts = Record<string, number>

/** The taxes of a sale, added up in the ways that receipts and tax returns ask for. */
export interface TaxBreakups {
  /** Tax name to amount. */
  taxes: Amounts
  /** Tax name with its rate ("CGST 9%") to amount. */
  taxesWithPercents: Amounts
  /** Its keys are the names of all taxes, the columns of the next two. */
  taxNames: Record<string, string>
  /** GST rate to the amounts by tax name, and `taxable`. */
  taxDetailed: Record<string, Amounts>
  /** HSN code to one `{ rate: amount }` for each tax name, and `taxable`. */
  hsnTaxes: Record<string, HsnTaxes>
}

export type HsnTaxes = { taxable: number } & Record<string, Amounts | number>

interface TaxedLine {
  /** Absent where nobody reads `hsnTaxes`. */
  hsn?: string
  taxable: number
  taxes: TaxAmount[]
}

export function taxBreakups(lines: TaxedLine[], round: Round): TaxBreakups {
  const add = (amounts: Amounts, name: string, amount: number) => (amounts[name] = round((amounts[name] ?? 0) + amount))
  const breakups: TaxBreakups = { taxes: {}, taxesWithPercents: {}, taxNames: {}, taxDetailed: {}, hsnTaxes: {} }
  const hsnName = hsnNames(lines)
  for (const line of lines) {
    const ofRate = (breakups.taxDetailed[gstRate(line.taxes)] ??= { taxable: 0 })
    const ofHsn = (breakups.hsnTaxes[hsnName(line)] ??= { taxable: 0 })
    add(ofRate, 'taxable', line.taxable)
    ofHsn.taxable = round(ofHsn.taxable + line.taxable)
    for (const { name, percent, amount } of line.taxes) {
      add(breakups.taxes, name, amount)
      add(breakups.taxesWithPercents, `${name} ${percent}%`, amount)
      breakups.taxNames[name] = name
      add(ofRate, name, amount)
      add((ofHsn[name] ??= {}) as Amounts, String(percent), amount)
    }
  }
  return breakups
}

/** A line without GST is listed by what its other taxes come to. */
function gstRate(taxes: Tax[]): number {
  const gst = taxes.filter(tax => tax.name.endsWith('GST'))
  return totalPercent(gst.length ? gst : taxes)
}

/**
 * An entry of the HSN breakup has room for one rate of each tax. A code that the sale taxes at several
 * rates gets an entry for each: "6109 (5%)", "6109 (12%)".
 */
function hsnNames(lines: TaxedLine[]): (line: TaxedLine) => string {
  const rates = (line: TaxedLine) => line.taxes.map(tax => `${tax.name} ${tax.percent}`).join()
  const ratesByHsn = new Map<string, Set<string>>()
  for (const line of lines) {
    const { hsn = '' } = line
    ratesByHsn.set(hsn, (ratesByHsn.get(hsn) ?? new Set()).add(rates(line)))
  }
  return ({ hsn = '', taxes }) => (ratesByHsn.get(hsn)!.size === 1 ? hsn : `${hsn} (${totalPercent(taxes)}%)`.trim())
}

/** Reports expect the amounts of these four taxes, also when they are 0. */
export const withTotal = (taxes: Amounts, round: Round): Amounts => ({
  CGST: 0,
  SGST: 0,
  IGST: 0,
  CESS: 0,
  ...taxes,
  Total: sum(Object.values(taxes), round)
})
