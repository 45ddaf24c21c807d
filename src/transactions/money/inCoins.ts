/*
 * Devices don't round the lines of a stored bill, and round its total once. Refunds do the same. But the lines of a
 * receipt must add up by hand too. So the total is calculated as on the devices, and each line gets its share of it in
 * whole coins.
 */
import { roundOff, roundTo, sum, type Round } from '../../common/numbers/rounding'
import { priceWithoutTax, totalPercent } from './rates'

export interface Tax {
  name: string
  percent: number
}

export interface TaxAmount extends Tax {
  amount: number
}

export interface TaxedAmount {
  taxable: number
  taxes: TaxAmount[]
  /** Exactly `taxable` and the taxes. */
  total: number
}

/** Nothing of it is rounded. */
export interface ExactLine {
  taxable: number
  taxes: Tax[]
  isTaxInclusive: boolean
  charges: Tax[]
  /** With taxes and charges. */
  total: number
}

export interface CoinedLine extends TaxedAmount {
  /** On top of `total`. */
  charges: TaxAmount[]
}

export const withCharges = (amount: number, charges: TaxAmount[], round: Round) =>
  sum([amount, ...charges.map(charge => charge.amount)], round)

/** By the magnitude, so that a sale taken back gives the same amounts as the sale. */
export function billTotal(lines: ExactLine[], method: string, digits: number): number {
  const exact = lines.reduce((all, line) => all + line.total, 0)
  return Math.sign(exact) * roundOff(Math.abs(exact), method, digits) + 0
}

export function inCoins(lines: ExactLine[], digits: number): CoinedLine[] {
  const parts = lines.flatMap(({ taxable, taxes, charges }) =>
    [100 + totalPercent(taxes), ...charges.map(charge => charge.percent)].map(percent => (taxable * percent) / 100)
  )
  const total = billTotal(lines, 'none', digits)
  const coined = shareOut(total, parts, digits)
  let next = 0
  const coinedLines = lines.map(line => ({
    ...splitTotal(coined[next++], line, digits),
    charges: line.charges.map(({ name, percent }) => ({ name, percent, amount: coined[next++] }))
  }))
  // Neither side comes first on all bills of a day. The return of a whole bill has its total, and so its order.
  const pairsOfCoins = Math.floor((Math.abs(total) * 10 ** digits + 0.5) / 2)
  takeTurns(coinedLines, pairsOfCoins % 2 === 0)
  return coinedLines
}

/**
 * Central and state government share GST equally. A coin that can't be halved goes to the one and the other in turn,
 * rate by rate: so they differ by one coin at most, over the bill and at each rate.
 */
function takeTurns(lines: TaxedAmount[], isCentralFirst: boolean): void {
  let isCentralNext = isCentralFirst
  const halves = lines.flatMap(({ taxes }) => {
    const [central, state] = ['CGST', 'SGST'].map(half => taxes.find(({ name }) => name === half))
    return central && central.percent === state?.percent ? { central, state } : []
  })
  for (const { central, state } of halves.sort((a, b) => a.central.percent - b.central.percent)) {
    if (central.amount === state.amount) continue
    const isCentralMore = Math.abs(central.amount) > Math.abs(state.amount)
    if (isCentralMore !== isCentralNext) [central.amount, state.amount] = [state.amount, central.amount]
    isCentralNext = !isCentralNext
  }
}

/** The marked price stays as it is: one without tax leaves the odd coin to the taxes, one with tax to the taxable part. */
function splitTotal(total: number, { taxable: exact, taxes, isTaxInclusive }: ExactLine, digits: number): TaxedAmount {
  const round = roundTo(digits)
  const taxable = round(exact)
  if (isTaxInclusive || !totalPercent(taxes) || Math.abs(taxable) > Math.abs(total))
    return takeTaxesOut(total, taxes, round)
  const exactTaxes = taxes.map(({ percent }) => (exact * percent) / 100)
  const amounts = shareOut(sum([total, -taxable], round), exactTaxes, digits)
  return { taxable, taxes: taxes.map(({ name, percent }, index) => ({ name, percent, amount: amounts[index] })), total }
}

/** The customer pays `total` to the last coin; what rounding leaves over is in the taxable part. */
function takeTaxesOut(total: number, taxes: Tax[], round: Round): TaxedAmount {
  const exact = priceWithoutTax(total, totalPercent(taxes))
  const amounts = taxes.map(({ name, percent }) => ({ name, percent, amount: round((exact * percent) / 100) }))
  return { taxable: sum([total, ...amounts.map(tax => -tax.amount)], round), taxes: amounts, total }
}

/** Rounds the parts so that they come to `total`. The odd coins go to those that rounding has moved furthest. */
function shareOut(total: number, parts: number[], digits: number): number[] {
  const round = roundTo(digits)
  const shares = parts.map(round)
  const oddCoins = Math.round((total - sum(shares, round)) * 10 ** digits)
  const coin = Math.sign(oddCoins) / 10 ** digits
  const claim = (index: number) => (parts[index] - shares[index]) * coin
  const byClaim = oddCoins ? [...parts.keys()].sort((a, b) => claim(b) - claim(a)) : []
  for (let given = 0; given < Math.abs(oddCoins); given++) {
    const index = byClaim[given % byClaim.length]
    shares[index] = round(shares[index] + coin)
  }
  return shares
}
