/*
 * Pins how figures, amounts and dates are written and rounded under different shop settings. Each
 * case puts its settings over a common set, stores them in the app state and calls the services as
 * screens do, so the reading of the settings is tested along with the arithmetic. Most cases are
 * rows of a value, the expected result and the settings that differ.
 */
import { expect, it } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { SettingsDocument } from '../../settings/settingsDocument'
import { currencyText } from './money'

const DEFAULTS: SettingsDocument = {
  currencySymbol: { value: 'Rs ' },
  currencySide: { value: 0 },
  thousandsSeparator: { value: ',' },
  decimalPoint: { value: '.' },
  numberFormat: { decimalDigits: 2 }
}

function servicesWith(settings: SettingsDocument = {}) {
  const services = createTestServices()
  // An override replaces a whole entry such as numberFormat, not single fields in it. The symbol
  // is set twice because the display filters read currency_sym and currencyText reads
  // currencySymbol.
  Object.assign(services.appState, { currency_sym: 'Rs ', mergedConfigurationsData: { ...DEFAULTS, ...settings } })
  return services
}

// Texts count up to the first character that fits no number: "12abc" is 12 and "1,234.5" is 1.
// What rounds to zero loses its minus sign, and what is no finite number becomes zero.
it.each<[number | string, string, SettingsDocument?]>([
  [1234567.891, 'Rs 1,234,567.89'],
  [1234567.891, 'Rs 1.234.567,89', { thousandsSeparator: { value: '.' }, decimalPoint: { value: ',' } }],
  [1234567.891, 'Rs 1234567.89', { thousandsSeparator: { value: '' } }],
  [1234567.891, '1,234,567.89Rs ', { currencySide: { value: 1 } }],
  [-1234.5, 'Rs -1,234.50'],
  [-123, 'Rs -123.00'],
  [-0.004, 'Rs 0.00'],
  [999.999, 'Rs 1,000.00'],
  [1.005, 'Rs 1.00'],
  [2.675, 'Rs 2.68'],
  [12.345, 'Rs 12.35'],
  ['abc', 'Rs 0.00'],
  ['12abc', 'Rs 12.00'],
  ['1,234.5', 'Rs 1.00'],
  [Infinity, 'Rs 0.00']
])('writes %s as the money text "%s"', (value, text, settings) => {
  expect(servicesWith(settings).utilsSvc.to_currency(value)).toBe(text)
})

// Upward rounding must not see noise: 0.1 * 3 * 100 is slightly above 30 and still gives 30, not
// 31. Halves go up, so -2.5 becomes -2. Unlike in money texts, commas between thousands are
// skipped here. Of the decimal counts, "many" works as 0, and 500 leaves 1.23456 whole.
it.each<[number | string | undefined, string | undefined, number, (number | string)?]>([
  [10.451, 'upward', 11],
  [0.1 * 3 * 100, 'upward', 30],
  // Shown as 300.00
  [300.0032, 'upward', 300],
  // A piece as a 24th of its carton costs what the piece does.
  [1482.35 * 1.3, 'none', 1927.06],
  [1482.35 * 24 * (1 / 24) * 1.3, 'none', 1927.06],
  // Shown as 12.5
  [12.46, 'round', 13, 1],
  [10.9, 'downward', 10],
  [2.5, 'round', 3],
  [-2.5, 'round', -2],
  ['abc', 'round', NaN],
  ['1,234,567.891', 'none', 1234567.89],
  [2.345, undefined, 2.35],
  [0, 'none', 0],
  [undefined, 'none', 0],
  [1.23456, 'none', 1.235, '3'],
  [1.23456, 'none', 1, 'many'],
  [1.23456, 'none', 1.23456, 500]
])('rounds %s by "%s" to %s', (value, method, rounded, decimalDigits = 2) => {
  expect(servicesWith({ numberFormat: { decimalDigits } }).utilsSvc.numberRoundOffFormat(value, method)).toBe(rounded)
})

// A whole number comes back as a number, the others as text. Asking for 0 decimals still gives
// 5.50, since money never has fewer than two; the text "5.5" gives nothing because only numbers
// are taken.
it.each<[unknown, number | undefined, number | string]>([
  [5, 2, 5],
  [5.5, 2, '5.50'],
  [5.5, undefined, '5.50'],
  [5.5, 0, '5.50'],
  [0.125, 2, '0.13'],
  [-0.001, 2, '0.00'],
  ['5.5', 2, ''],
  [NaN, 2, '']
])('shows %s with %s decimals as "%s"', (value, digits, shown) => {
  expect(servicesWith().displayFilters.decimalsLimitFilter(value, digits)).toBe(shown)
})

it('shows amounts in templates with the symbol first, whatever side the currency texts have', () => {
  const { money } = servicesWith({ currencySide: { value: 1 } }).displayFilters
  expect([money(1234.5), money(0), money(undefined)]).toEqual(['Rs 1,234.50', 'Rs 0.00', ''])
})

it('shows money with the decimals of the shop, unit prices with their own, quantities with its mark', () => {
  const settings = {
    thousandsSeparator: { value: '.' },
    decimalPoint: { value: ',' },
    numberFormat: { decimalDigits: 3 }
  }
  const { leastPayment, money, quantityText, unitFigure, unitPrice } = servicesWith(settings).displayFilters
  expect(leastPayment()).toBe(0.001)
  // 0.0541 needs four decimals and keeps them though the shop has three; 2 is filled up to three.
  expect([money(1234.5674), unitPrice(0.0541), unitPrice(2)]).toEqual(['Rs 1.234,567', 'Rs 0,0541', 'Rs 2,000'])
  expect([0.0541, 2, 12.5, undefined].map(unitFigure)).toEqual(['0,0541', '2', '12,500', ''])
  expect([1.125, 0.1 + 0.2].map(quantityText)).toEqual(['1,125', '0,3'])
  expect(currencyText(1234.5, { ...settings, currencySide: { value: 1 }, currencySymbol: { value: ' KD' } })).toBe(
    '1.234,500 KD'
  )
})

it('follows a change of the settings at once', () => {
  const { appState, displayFilters } = servicesWith()
  // The filters read the settings at every call, so one that was taken earlier follows too. The
  // count is a text here, as somebody may have typed it.
  appState.mergedConfigurationsData!.numberFormat!.decimalDigits = '3'
  expect(displayFilters.decimalsLimitFilter(2.5)).toBe('2.500')
})

// The times name no zone, so they are read and shown in the device's own and the results are the
// same everywhere.
it.each<[string | undefined, string, SettingsDocument?]>([
  ['2024-03-05T14:07:09', '2024-03-05 14:07:09'],
  ['2024-03-05T14:07:09', '05-03-24 02:07:09 pm', { dateTime: { dateformat: 'DD-MM-YY', timeformat: 'hh:mm:ss a' } }],
  ['no date', ''],
  [undefined, '']
])('shows the time %s as "%s"', (value, shown, settings) => {
  expect(servicesWith(settings).displayFilters.dateTime(value)).toBe(shown)
})

// The bill can raise the limit: 60.5 needs one decimal in a shop with none, which allows two, so
// 20.5 passes. For a bill of 60 the limit stays 0 and 20.5 is refused.
it.each([
  [0, '20', 60, ''],
  [0, '20.5', 60, 'No decimals: this shop counts in whole amounts'],
  // A bill from before the shop gave up its decimals.
  [0, '20.5', 60.5, ''],
  [1, '20.55', 60, 'At most 1 decimal'],
  [2, '20.55', 60, ''],
  [3, '20.555', 60, '']
])('in a shop with %i decimals, %s is handed over for a bill of %d: "%s"', (decimalDigits, typed, bill, problem) => {
  const { coinProblem } = servicesWith({ numberFormat: { decimalDigits } }).displayFilters
  expect(coinProblem(typed, bill)).toBe(problem)
})
