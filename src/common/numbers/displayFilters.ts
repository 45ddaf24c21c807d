/** How templates show figures and names; they take them with useFormats(). */
import type { Services } from '../../core/services'
import { dateText, dateTimeText, type DateValue } from './dates'
import { limitedDecimals } from './decimals'
import { amountText } from './money'

export interface DisplayFilters {
  /** "Rs 1,234.50". Screens always show the symbol first; nothing for a missing amount. */
  money: (amount: number | string | undefined) => string
  /** By the shop's date format, alone and with the time. */
  date: (value: DateValue) => string
  dateTime: (value: DateValue) => string
  /** Whole numbers as they are, others with the given or the shop's decimals; nothing for what is no number. */
  decimalsLimitFilter: (value: unknown, digits?: number) => number | string
  /** The beginning of a long name. */
  stringLimitFilter: (text: unknown, length?: number) => string
}

export function displayFilters({ appState }: Services): DisplayFilters {
  return {
    money(amount = '') {
      if (amount === '') return ''
      return (appState.currency_sym ?? '') + amountText(amount, appState.mergedConfigurationsData)
    },
    date: value => dateText(value, appState.mergedConfigurationsData),
    dateTime: value => dateTimeText(value, appState.mergedConfigurationsData),
    decimalsLimitFilter: (value, digits) =>
      limitedDecimals(value, digits ?? appState.mergedConfigurationsData?.numberFormat?.decimalDigits),
    stringLimitFilter: (text, length = 10) => (typeof text === 'string' ? text.slice(0, length) : '')
  }
}
