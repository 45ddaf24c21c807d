/** Rounds an amount to what the shop's money can express. */
export type Round = (amount: number) => number

export type RoundOffMethod = 'upward' | 'downward' | 'round' | 'none'

/** More than the error of a few multiplications, less than any amount shows: 1.005 × 100 is 100.49999999999999, and counts as 100.5. */
const A_HAIR_MORE = 1 + 1e-14

/** Half away from zero, so that a sale taken back gives the same amounts as the sale. */
export function roundTo(digits: number): Round {
  const scale = 10 ** digits
  // "+ 0" makes -0 a plain 0
  return amount => (Math.sign(amount) * Math.round(Math.abs(amount) * scale * A_HAIR_MORE)) / scale + 0
}

/**
 * Adds rounded amounts. Binary fractions leave a trace in every sum; it is removed here, so that a total
 * is exactly the sum of what the lines show.
 */
export const sum = (amounts: number[], round: Round) => round(amounts.reduce((total, amount) => total + amount, 0))
