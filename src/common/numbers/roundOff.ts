import { withDecimals } from './decimals'

/** Sums of decimals miss their value by far less; rounding up must not take that for a rest. */
const NOISE_DECIMALS = 8

/** Rounds by the shop's method; every method but the three for whole numbers keeps the decimals. */
export function roundOff(value: number, method: string | undefined, digits: number | string | undefined): number {
  const exact = Number(withDecimals(value, NOISE_DECIMALS))
  switch (method) {
    case 'upward':
      return Math.ceil(exact)
    case 'downward':
      return Math.floor(exact)
    case 'round':
      return Math.round(exact)
    default:
      return Number(withDecimals(value || 0, digits))
  }
}
