import type { ShopSettings } from '../../core/appState'
import { withDecimals } from './decimals'

/** "1,234.50": the amount by the shop's separators, always with two decimals. */
export function amountText(value: number | string, settings: ShopSettings = {}): string {
  const amount = Number.parseFloat(String(value))
  const rounded = Number.isFinite(amount) ? Math.round(amount * 100) / 100 : 0
  const [whole, decimals] = withDecimals(rounded, 2).split('.')
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, () => settings.thousandsSeparator?.value ?? '')
  return grouped + (settings.decimalPoint?.value || '.') + decimals
}

/** "Rs 1,234.50": with the currency symbol on the shop's side. */
export function currencyText(value: number | string, settings: ShopSettings = {}): string {
  const symbol = settings.currencySymbol?.value ?? ''
  const amount = amountText(value, settings)
  return settings.currencySide?.value ? amount + symbol : symbol + amount
}
