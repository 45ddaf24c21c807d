import {
  decimalCount,
  decimalsFor,
  decimalsIn,
  FEWEST_DECIMALS,
  isUnrounded,
  partDecimals
} from '../../common/numbers/decimals'
import { roundTo } from '../../common/numbers/rounding'
import { billOf } from '../documents/bill'
import type { PurchaseLine, SaleLine } from '../documents/fieldOrders'
import type { TransDoc } from '../documents/transDoc'
import { taxBreakups } from './breakups'
import { exactLine, TAX_ON_CHARGES } from './exactLine'
import { inCoins, withCharges } from './inCoins'

/**
 * The decimals that a stored bill was made in: those that give the amounts which stand in it. Its copies and its
 * returns are reckoned in them, whatever the shop has changed since (`today`).
 */
export function billDecimals(bill: TransDoc, today?: number | string): number {
  const { header, lines } = billOf(bill)
  const { subtotal = 0, taxes: stored = {}, total = 0 } = header
  // Without decimals, each tax of a purchase is a whole number.
  const usual = 'receivings_info' in bill ? decimalCount(today) : partDecimals(today)
  const exact = (lines as (SaleLine | PurchaseLine)[]).map(line => exactLine(line, header.discount))

  function isAsStored(digits: number): boolean {
    const round = roundTo(digits)
    const coined = inCoins(exact, digits)
    const { taxes } = taxBreakups(coined, round)
    const withoutTax = coined.reduce((all, { charges, taxable }) => {
      const ownCharges = charges.filter(({ name }) => name !== TAX_ON_CHARGES)
      return all + withCharges(taxable, ownCharges, round)
    }, 0)
    return round(withoutTax) === subtotal && Object.entries(taxes).every(([name, amount]) => amount === stored[name])
  }

  const ofLines = lines.flatMap(line => [line.total ?? 0, ...Object.values(line.taxes ?? {})])
  const amounts = [total, subtotal, ...Object.values(stored), ...ofLines]
  const likely = Math.max(...amounts.map(amount => decimalsFor(amount, usual)))
  if (amounts.some(isUnrounded)) return likely
  const used = Math.max(...amounts.map(decimalsIn))
  return [likely, used, FEWEST_DECIMALS].find(isAsStored) ?? (used || decimalCount(today))
}
