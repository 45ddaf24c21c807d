/**
 * How the shop rounds: the client and the store server have no other rules for half a coin. An amount is rounded
 * once, as late as possible. Unit prices and quantities are not money: they only lose the traces that binary
 * fractions leave.
 */
import type { Services } from '../../core/services'
import { decimalCount, FEWEST_DECIMALS, withDecimals } from './decimals'

/** Rounds an amount to what the shop's money can express. */
export type Round = (amount: number) => number

/** How a shop may round the total of a bill. `roundOff` says what each does. */
export const ROUND_OFF_METHODS = ['upward', 'downward', 'round', 'none'] as const
export type RoundOffMethod = (typeof ROUND_OFF_METHODS)[number]

/** Finer than any scale, and than any price of a gram. */
const FINEST_DECIMALS = 6

/** By the value that the computer holds: 2.345 becomes 2.35, and 1.005 becomes 1. */
export const roundTo =
  (digits: number | string | undefined): Round =>
  amount =>
    Number(withDecimals(amount || 0, digits))

/** For quantities and unit prices. */
export const roundFinely = roundTo(FINEST_DECIMALS)

export const moneyRounding =
  ({ appState }: Pick<Services, 'appState'>): Round =>
  amount =>
    roundTo(appState.mergedConfigurationsData?.numberFormat?.decimalDigits ?? FEWEST_DECIMALS)(amount)

/**
 * The total of a bill by the shop's method; every method but the three for whole numbers keeps the decimals.
 * Those three begin with the sum as it is shown: 300.0032 is shown as 300.00, and rounding it up to 301 would be wrong.
 */
export function roundOff(amount: number, method: string | undefined, digits: number | string | undefined): number {
  // Half a coin goes the same way for a piece as for a 24th of its carton.
  const value = Number(withDecimals(amount, FINEST_DECIMALS))
  const shown = () => Number(withDecimals(value, decimalCount(digits) || FEWEST_DECIMALS))
  switch (method) {
    case 'upward':
      return Math.ceil(shown())
    case 'downward':
      return Math.floor(shown())
    case 'round':
      return Math.round(shown())
    default:
      return roundTo(digits)(value)
  }
}

/**
 * Adds rounded amounts. Binary fractions leave a trace in every sum; it is removed here, so that a total
 * is exactly the sum of what the lines show.
 */
export const sum = (amounts: number[], round: Round) => round(amounts.reduce((total, amount) => total + amount, 0))
