/** How a shop writes its figures: on screens, on paper and in reports. */
import type { ShopSettings } from '../../core/appState'
import { decimalsFor, decimalsIn, moneyDecimals, withDecimals } from './decimals'
import { roundFinely, roundTo } from './rounding'

/** "1,234.50": an amount with the shop's decimals, and never less than two. */
export const moneyText = (amount: number | string, settings: InFigures = {}): string =>
  grouped(numberIn(amount), digitsOf(settings), settings)

/** "Rs 1,234.50": with the symbol on the side that the shop has chosen for its reports. */
export function currencyText(amount: number | string, settings: ShopSettings = {}): string {
  const symbol = settings.currencySymbol?.value ?? ''
  const text = moneyText(amount, settings)
  return settings.currencySide?.value ? text + symbol : symbol + text
}

/** "0.0541": the price of one unit, with all its decimals: a gram may cost less than the smallest coin. */
export function unitPriceText(price: number | string, settings: InFigures = {}): string {
  const exact = roundFinely(numberIn(price))
  const [, decimals = ''] = String(exact).split('.')
  return grouped(exact, Math.max(digitsOf(settings), decimals.length), settings)
}

/** "0.3": a quantity, with all its decimals and no more. A text only gets the shop's sign. */
export const figureText = (figure: number | string, settings: InDecimalPoint = {}): string =>
  String(typeof figure === 'number' ? roundFinely(figure) : figure).replace('.', decimalMark(settings))

/** "2.5%": the rate of a tax, a charge or a discount, as it was typed. */
export const percentText = (rate: number | string = '', settings: InDecimalPoint = {}): string =>
  `${figureText(rate, settings)}%`

/** Leaves the zeros of whole numbers away: "1,234", "12.50". Nothing for what is no number. */
export function shortText(value: unknown, settings: InFigures = {}, write = moneyText): string {
  if (typeof value !== 'number' || Number.isNaN(value)) return ''
  return value % 1 === 0 ? grouped(value, 0, settings) : write(value, settings)
}

/** For paper and cards, which have no signs between thousands. Not a copy of all settings: that took 40 µs a figure. */
export const ungrouped = ({ decimalPoint, numberFormat }: ShopSettings = {}): ShopSettings => ({
  decimalPoint,
  numberFormat
})

/** The smallest amount that can be paid. */
export const leastPayment = (settings: ShopSettings = {}): number => 10 ** -digitsOf(settings)

/** What can be paid of it. An older bill may have more decimals than the shop takes money in. */
export const payable = (amount: number, settings: InDecimals = {}): number => roundTo(digitsOf(settings))(amount)

/** Why an amount can't be handed over for this bill; empty when the shop has the coins. */
export function coinProblem(amount: number, bill: number, { numberFormat }: InDecimals = {}): string {
  const digits = decimalsFor(bill, numberFormat?.decimalDigits)
  if (decimalsIn(amount) <= digits) return ''
  return digits
    ? `At most ${digits} decimal${digits === 1 ? '' : 's'}`
    : 'No decimals: this shop counts in whole amounts'
}

type InDecimals = Pick<ShopSettings, 'numberFormat'>

const digitsOf = ({ numberFormat }: InDecimals) => moneyDecimals(numberFormat?.decimalDigits)

function numberIn(value: number | string): number {
  const number = Number.parseFloat(String(value))
  return Number.isFinite(number) ? number : 0
}

function grouped(amount: number, digits: number, settings: InFigures): string {
  const [whole, decimals] = withDecimals(amount, digits).split('.')
  const groups = whole.replace(/\B(?=(\d{3})+$)/g, () => settings.thousandsSeparator?.value ?? '')
  return decimals ? groups + decimalMark(settings) + decimals : groups
}

type InDecimalPoint = Pick<ShopSettings, 'decimalPoint'>
type InFigures = InDecimalPoint & InDecimals & Pick<ShopSettings, 'thousandsSeparator'>

const decimalMark = ({ decimalPoint }: InDecimalPoint) => decimalPoint?.value || '.'
