import type { ShopSettings } from '../../core/appState'
import { decimalCount, decimalsIn, FEWEST_DECIMALS, limitedDecimals, withDecimals } from './decimals'
import { roundFinely, roundForReports, roundTo } from './rounding'

/** "1,234.50": the amount by the shop's separators, always with two decimals. */
export const amountText = (value: number | string, settings: ShopSettings = {}): string =>
  grouped(roundForReports(numberIn(value)), FEWEST_DECIMALS, settings)

/** "Rs 1,234.50": with the currency symbol on the shop's side. */
export function currencyText(value: number | string, settings: ShopSettings = {}): string {
  const symbol = settings.currencySymbol?.value ?? ''
  const amount = amountText(value, settings)
  return settings.currencySide?.value ? amount + symbol : symbol + amount
}

/** An amount as bills and payments have it: with the shop's decimals, and never less than two. */
export const billAmountText = (value: number | string, settings: ShopSettings = {}): string =>
  grouped(numberIn(value), billDecimals(settings), settings)

/** The price of one unit, with all its decimals: a gram may cost 0.054. */
export function unitPriceText(value: number | string, settings: ShopSettings = {}): string {
  const price = roundFinely(numberIn(value))
  const [, decimals = ''] = String(price).split('.')
  return grouped(price, Math.max(billDecimals(settings), decimals.length), settings)
}

/** The same without zeros at the end: "12", "12.50", "0.054". Nothing for what is no number. */
export function unitFigureText(price: unknown, settings: ShopSettings = {}): string {
  const exact = typeof price === 'number' ? roundFinely(price) : undefined
  return figureText(limitedDecimals(exact, Math.max(billDecimals(settings), decimalsIn(exact ?? 0))), settings)
}

/** The smallest amount that can be paid. */
export const leastPayment = (settings: ShopSettings = {}): number => 10 ** -billDecimals(settings)

/** What can be paid of it. An older bill may have more decimals than the shop takes money in. */
export const payable = (amount: number, settings: InDecimals = {}): number => roundTo(billDecimals(settings))(amount)

type InDecimals = Pick<ShopSettings, 'numberFormat'>

const billDecimals = ({ numberFormat }: InDecimals) =>
  Math.max(FEWEST_DECIMALS, decimalCount(numberFormat?.decimalDigits))

function numberIn(value: number | string): number {
  const number = Number.parseFloat(String(value))
  return Number.isFinite(number) ? number : 0
}

function grouped(amount: number, digits: number, settings: ShopSettings): string {
  const [whole, decimals] = withDecimals(amount, digits).split('.')
  const groups = whole.replace(/\B(?=(\d{3})+$)/g, () => settings.thousandsSeparator?.value ?? '')
  return groups + decimalMark(settings) + decimals
}

/** A figure as it stands, with the shop's sign before the decimals. */
export const figureText = (figure: number | string, settings?: ShopSettings): string =>
  String(figure).replace('.', decimalMark(settings))

/** A figure that is written "1,234.5", with the shop's signs. */
export const withShopSigns = (figure: string, settings: ShopSettings = {}): string =>
  figure.replace(/[.,]/g, sign => (sign === '.' ? decimalMark(settings) : (settings.thousandsSeparator?.value ?? '')))

/** The quantity that is charged, with all its decimals. */
export const quantityText = (quantity: number, settings?: ShopSettings): string =>
  figureText(roundFinely(quantity), settings)

const decimalMark = ({ decimalPoint }: ShopSettings = {}) => decimalPoint?.value || '.'
