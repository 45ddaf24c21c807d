import { roundFinely } from '../../../src/common/numbers/rounding'
import type { Tax } from '../../../src/transactions/money/inCoins'

/** A tax whose percent depends on the price of one unit. */
export interface TaxSlab {
  taxName: string
  rates: { min: number; max: number; percent: number }[]
}

/** Central and state government share GST on a local sale; on an interstate sale it is one tax. */
export function namedTaxes(taxes: Tax[], bLocalTax: boolean): Tax[] {
  return taxes.flatMap(tax => (tax.name === 'GST' ? gstTaxes(tax.percent, bLocalTax) : [tax]))
}

function gstTaxes(percent: number, bLocalTax: boolean): Tax[] {
  if (!bLocalTax) return [{ name: 'IGST', percent }]
  return [
    { name: 'CGST', percent: percent / 2 },
    { name: 'SGST', percent: percent / 2 }
  ]
}

/** `namedTaxes` undone: the buyer's state may change. Other taxes keep their names, whatever those are. */
export function unnamedTaxes(taxes: Tax[]): Tax[] {
  const isSplit = (place: number) => taxes[place]?.name === 'CGST' && taxes[place + 1]?.name === 'SGST'
  return taxes.flatMap(({ name, percent }, place) => {
    if (isSplit(place - 1)) return []
    if (isSplit(place)) return [{ name: 'GST', percent: percent * 2 }]
    return [{ name: name === 'IGST' ? 'GST' : name, percent }]
  })
}

/**
 * The range with the highest lower bound that the price reaches counts. So a price of 1000.50 is taxed too, when one
 * range ends at 1000 and the next begins at 1001.
 */
export function slabTax(slab: TaxSlab, unitPrice: number): Tax[] {
  // 200 off 1200 leaves 999.9999999999999 in binary fractions.
  const price = roundFinely(unitPrice)
  const reached = slab.rates.filter(rate => rate.min <= price).sort((a, b) => b.min - a.min)
  return reached.length ? [{ name: slab.taxName, percent: reached[0].percent }] : []
}
