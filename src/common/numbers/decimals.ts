/** More decimals than any shop counts in; a mistyped setting must not break every screen. */
const MOST_DECIMALS = 10

/** A count of decimals from the settings, which keep what somebody typed: a number or a text. */
export function decimalCount(digits: number | string | undefined): number {
  const count = Math.trunc(Number(digits)) || 0
  return Math.min(Math.max(count, 0), MOST_DECIMALS)
}

/** The number with exactly that many decimals; what rounds to zero has no minus sign. */
export function withDecimals(value: number, digits: number | string | undefined): string {
  const text = value.toFixed(decimalCount(digits))
  return Number(text) === 0 ? text.replace('-', '') : text
}

/** Also in a shop without decimals: it may price in them, and has older bills from before it gave them up. */
export const FEWEST_DECIMALS = 2

/** What the shop writes and takes money in. */
export const moneyDecimals = (digits: number | string | undefined): number =>
  Math.max(FEWEST_DECIMALS, decimalCount(digits))

/** Of taxes and discounts. Without decimals only what is paid is a whole number: the tax on a cup of tea is less than one. */
export const partDecimals = (digits: number | string | undefined): number => decimalCount(digits) || FEWEST_DECIMALS

/** How many decimals an amount needs: 12.50 needs one. */
export function decimalsIn(amount: number): number {
  const [, decimals = ''] = String(Number(amount.toFixed(MOST_DECIMALS))).split('.')
  return decimals.length
}

/** No money is finer. A bill may hold amounts as they were before they were rounded. */
const MOST_MONEY_DECIMALS = 4
export const isUnrounded = (amount: number): boolean => decimalsIn(amount) > MOST_MONEY_DECIMALS

/** Today's decimals, unless an older amount needs more: the shop has given them up since. */
export function decimalsFor(amount: number, digits: number | string | undefined): number {
  const [needed, today] = [decimalsIn(amount), decimalCount(digits)]
  return needed > today && !isUnrounded(amount) ? Math.max(FEWEST_DECIMALS, needed) : today
}
