/** The shop's settings, as the store server keeps them in one document of coredb. */
export interface Setting<Value> {
  value: Value
}

export interface NumberFormat {
  decimalDigits?: number | string
  qtyDecimalDigits?: number | string
  showQuantityInExpont?: boolean
  roundOffMethod?: string
}

export interface KotPrinterSettings {
  enablePrint?: boolean
  kotCopy?: number
  printerName?: string
  printKOTByDefault?: boolean
  categoryProfiles?: { categories: number[]; printer: string }[]
}

export interface SettingsDocument {
  _id?: string
  _rev?: string
  locationName?: Setting<string>
  currencySymbol?: Setting<string>
  /** 0 or absent: the symbol stands before the amount. */
  currencySide?: Setting<number>
  thousandsSeparator?: Setting<string>
  decimalPoint?: Setting<string>
  linesPerPage?: Setting<number>
  easyProcess?: Setting<boolean>
  enableSMS?: Setting<boolean> & { alwaysAsk?: boolean; afterSale?: boolean }
  numberFormat?: NumberFormat
  kotPrinter?: KotPrinterSettings
  ownersInfo?: { company?: string }
  /** The marketplace outside the shop. */
  customerApp?: { apiUrl3?: string; endPoints?: Record<string, string>; sseMaxCount?: number }
  /** Overrides by terminal name: whole sections. */
  terminals?: Record<string, Partial<SettingsDocument>>
}

declare module '../app/appState' {
  interface AppState {
    /** The shop's settings as replicated. */
    ConfigurationsData?: SettingsDocument
    /** The same with this terminal's overrides; what screens read. */
    mergedConfigurationsData?: SettingsDocument
    currency_sym?: string
  }
}
