/** How the shop sells, taxes and is paid. */
import type { Setting, TypedNumber } from './setting'

/** What a return does when an item has no price in the profile of its sale. */
export type OrphanAction = 'selectDefaultProfile' | 'throwError' | 'checkOtherUnitsForProfile'

export interface SalesConfig {
  /** What the on-bill discount is a part of: the bill total or its taxable amount. */
  discountMethod?: 'onTotal' | 'onTaxable'
  /** How the discount of a new cart line is entered. */
  defaultDiscountByMethod?: 'percent' | 'value'
  /** Items with an on-the-go price ask for it. */
  showOtgPopup?: boolean
  /** @unused Whether package details are printed follows from `ownersInfo.manufacturer`. */
  showPackageDetails?: boolean
  showPriceConversion?: boolean
  /** The price profile that sales begin with. */
  pProfileId?: number
  /** The one that returns take their prices from when they name none. */
  pProfile?: { id?: number; name?: string }
  pProfileSettings?: { defaultProfile?: number; orphanAction?: OrphanAction }
  /** How a scanned code is compared with item numbers; any other text compares exactly. */
  barcodeMatchType?: 'Ignore Case' | 'Ignore Outer Spaces' | 'Ignore Outer Spaces And Case' | 'Exact'
  /** A scan finds only the exact code, not every code that the pattern fits. */
  bEnableBarcodeStrictMatch?: boolean
}

export interface TaxSettings {
  /** Tax name → percent. */
  taxes?: Record<string, number>
  /** The general settings list the taxes. */
  viewAllTaxes?: boolean
  /** New items begin with prices that include tax. */
  itemPricesIncludesTax?: boolean
  /** A tax added to an item's purchases is added to its sales too, and the other way round. */
  identicalPurchaseSalesTax?: boolean
}

export interface CreditTerms {
  /** Days until a credit is due, for persons without terms of their own. */
  days?: number
  /** An amount due within so many days counts as near its date. */
  pymentsWarningDays?: number
}

export interface SalesSections {
  salesConfig?: SalesConfig
  tax?: TaxSettings
  /** The default tax profile of a restaurant; 0 for none. */
  taxProfile?: { id?: TypedNumber }
  discount?: { defaultSalesDiscount?: TypedNumber }
  /** "Easy Mode": actions run without being confirmed. */
  easyProcess?: Setting<boolean>
  creditPaymentDefaultValue?: CreditTerms
  /** Names of the payment types for credits, and the one that screens begin with. */
  paymentTerms?: Setting<string[]>
  /** The same for a shop without `paymentTerms`: each name to itself. */
  creditPaymentOptions?: Record<string, string>
  defaultPaymantTerms?: { defaultPayTerm?: string }
  /** The scale's reading becomes the quantity at once, or in a popup. */
  weighingMachine?: { enable?: boolean; showPopup?: boolean }
}
