/** What every sheet knows of the shop: in the client from the application's state, on a print page from its address. */
import { computed, inject, type ComputedRef, type InjectionKey } from 'vue'
import { figureText, moneyText, shortText, ungrouped, unitPriceText } from '../../common/numbers/money'
import { useApp } from '../../core/useScreen'
import type { PageSettings } from '../pages/pageAddress'

export const PAGE_SETTINGS: InjectionKey<PageSettings> = Symbol('page settings')

export interface ShopOnPaper {
  settings: PageSettings
  /** By the shop's decimals; whole numbers have none, and what is no number shows nothing. */
  figure(amount: unknown): string
  /** The price of one unit, with all its decimals: a gram may cost 0.054. */
  unitFigure(price: unknown): string
  /** A figure after the currency symbol. */
  price(amount: unknown, figure?: (amount: unknown) => string): string
  quantity(quantity: number | string | undefined): string
  /** With the symbol, separators and the shop's decimals, at least two. */
  money(amount: number | undefined): string
}

export function shopOnPaper(settings: PageSettings): ShopOnPaper {
  const symbol = settings.currencySymbol?.value ?? ''
  const format = ungrouped(settings)
  const figure = (amount: unknown) => shortText(amount, format)
  return {
    settings,
    figure,
    unitFigure: price => shortText(price, format, unitPriceText),
    price: (amount, textOf = figure) => textOf(amount) && symbol + textOf(amount),
    quantity: (quantity = '') => figureText(quantity, settings),
    money: amount => (amount === undefined ? '' : symbol + moneyText(amount, settings))
  }
}

export function useShopOnPaper(): ComputedRef<ShopOnPaper> {
  const pageSettings = inject(PAGE_SETTINGS, undefined)
  if (pageSettings) return computed(() => shopOnPaper(pageSettings))
  const app = useApp()
  return computed(() => shopOnPaper({ ...app.mergedConfigurationsData, appType: app.appType }))
}
