import type { StoredDocument } from '../documents'

/** First version: the sections get their types with their defaults. */
export interface SettingsDocument extends StoredDocument {
  salesConfig: { pProfileId: number; discountMethod: 'onTotal' | 'onTaxable'; defaultDiscountByMethod?: 'percent' | 'value' }
  itemSettings: { allowExpiredStockSale: boolean; enableLowInventoryNotification: boolean; enablePriceProfiles: boolean }
  numberFormat: { roundOffMethod: 'upward' | 'downward' | 'round' | 'none'; decimalDigits: number }
}
