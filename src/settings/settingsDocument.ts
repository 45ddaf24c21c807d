/**
 * The shop's settings, as the store server keeps them in one document of coredb. Every key is a
 * section of its own, described in sections/. Any section or field may be missing: it then counts
 * as off, empty or zero. Sections that no screen reads are not listed; they go back as they came.
 */
import type { FormatSections } from './sections/formatSettings'
import type { ItemSections } from './sections/itemSettings'
import type { MarketplaceSettings } from './sections/marketplaceSettings'
import type { MessageSections } from './sections/messageSettings'
import type { PrintSections } from './sections/printSettings'
import type { SalesSections } from './sections/salesSettings'
import type { ShopSections } from './sections/shopSettings'

export type * from './sections/barcodeSettings'
export type * from './sections/formatSettings'
export type * from './sections/invoiceSettings'
export type * from './sections/itemSettings'
export type * from './sections/marketplaceSettings'
export type * from './sections/messageSettings'
export type * from './sections/printSettings'
export type * from './sections/salesSettings'
export type * from './sections/setting'
export type * from './sections/shopSettings'

export interface SettingsSections
  extends ShopSections, FormatSections, PrintSections, MessageSections, SalesSections, ItemSections {
  customerApp?: MarketplaceSettings
  /** The printer at the store server's machine. */
  serverPrinter?: { printReceiptByDefault?: boolean }
}

export interface SettingsDocument extends SettingsSections {
  _id?: string
  _rev?: string
  /** What a named terminal has for itself: terminal name → whole sections. */
  terminals?: Record<string, SettingsSections>
}

declare module '../core/appState' {
  interface AppState {
    /** The shop's settings as replicated. */
    ConfigurationsData?: SettingsDocument
    /** The same with this terminal's overrides; what screens read. */
    mergedConfigurationsData?: SettingsDocument
    currency_sym?: string
  }
}
