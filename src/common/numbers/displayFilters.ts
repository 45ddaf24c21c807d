/** How templates show figures and names; they take them with useFormats(). */
import type { Services } from '../../core/services'
import { dateText, dateTimeText, type DateValue } from './dates'
import {
  coinProblem,
  figureText,
  leastPayment,
  moneyText,
  percentText,
  shortText,
  ungrouped,
  unitPriceText
} from './money'

export interface DisplayFilters {
  /** "Rs 1,234.50". Screens always show the symbol first; nothing for a missing amount. */
  money: (amount: number | string | undefined) => string
  /** The same for the price of one unit, which may have more decimals than money. */
  unitPrice: (price: number | string | undefined) => string
  /** That price without the symbol: "12", "0.054". */
  unitFigure: (price: unknown) => string
  /** The smallest amount that can be paid, as a number for the rules of a field. */
  leastPayment: () => number
  /** What is wrong with an amount that was typed for a bill of `total`: the rule of a field. */
  coinProblem: (typed: string, total?: number) => string
  /** The quantity that is charged, with all its decimals. */
  quantityText: (quantity: number) => string
  /** "2.5%": the rate of a tax, a charge or a discount. */
  percentText: (rate: number | string | undefined) => string
  /** By the shop's date format, alone and with the time. */
  date: (value: DateValue) => string
  dateTime: (value: DateValue) => string
  /** Whole numbers as they are, others with the given or the shop's decimals; nothing for what is no number. */
  decimalsLimitFilter: (value: unknown, digits?: number) => number | string
  /** @unused The beginning of a long name. */
  stringLimitFilter: (text: unknown, length?: number) => string
}

export function displayFilters({ appState }: Services): DisplayFilters {
  const settings = () => appState.mergedConfigurationsData
  const withSymbol =
    (text: typeof moneyText) =>
    (amount: number | string = '') =>
      amount === '' ? '' : (appState.currency_sym ?? '') + text(amount, settings())
  return {
    money: withSymbol(moneyText),
    unitPrice: withSymbol(unitPriceText),
    unitFigure: price => shortText(price, ungrouped(settings()), unitPriceText),
    leastPayment: () => leastPayment(settings()),
    coinProblem: (typed, total = 0) => coinProblem(Number(typed), total, settings()),
    quantityText: quantity => figureText(quantity, settings()),
    percentText: rate => percentText(rate, settings()),
    date: value => dateText(value, settings()),
    dateTime: value => dateTimeText(value, settings()),
    decimalsLimitFilter(value, digits) {
      if (typeof value === 'number' && value % 1 === 0) return value
      const format = digits === undefined ? {} : { numberFormat: { decimalDigits: digits } }
      return shortText(value, { ...ungrouped(settings()), ...format })
    },
    stringLimitFilter: (text, length = 10) => (typeof text === 'string' ? text.slice(0, length) : '')
  }
}
