/** Print pages run apart from the client: all that one draws travels in its address. */
import type { BuildConfig } from '../../core/buildConfig'
import type { SettingsDocument } from '../../settings/settingsDocument'
import { withoutMailboxPasswords } from '../../settings/withoutMailboxPasswords.ts'
import type { LabelJob } from '../labels/labelJobs'
import type { PackageDetails } from '../packageDetails'
import type { PrinterPaper } from '../paper/paper'
import type * as records from '../printRecords'
import type { FuelSale } from '../receipt/receiptSale'

/**
 * The shop's settings with the few facts a page needs beside them. The script in main.ts sets
 * printerPaper after it has read the address, so a value sent along for it would be overwritten,
 * even by undefined.
 */
export interface PageSettings extends SettingsDocument {
  appType?: string
  isFuelReceipt?: boolean
  /** What the printer holds that the page is drawn for. */
  printerPaper?: PrinterPaper
}

/**
 * printKot builds it from the request: the lines of kotInfo.kot_items become salesData, and user
 * becomes employee.
 */
export interface KotTicket extends Omit<records.KotPrintRequest, 'kotInfo' | 'user'> {
  salesData: readonly records.KotLine[]
  employee?: string
}

/** Each page with its parameters, the settings aside. */
export interface PageParameters {
  /**
   * Both members are optional because a preview sends neither; the page then has only its settings
   * to draw from.
   */
  invoiceUnified: {
    serverSalesDataClone?: { salesData: records.PrintedSale; employee?: string; tableNo?: number | string }
    fuelData?: FuelSale
  }
  variantDetails: { varDetails: PackageDetails }
  reportPrintTemplate: { summaryReport: records.ReportSummary; rData: records.ReportRows }
  purchaseInvoice: { serverReceiveDataClone: { receiveData: records.PrintedPurchase; employee?: string } }
  /**
   * The outer name is that of the query parameter, the inner one a member of its JSON value.
   */
  creditReceiptForPrint: { creditPaymentData: { creditPaymentData: records.PrintedCreditPayment } }
  kotPrint: { serverSalesDataClone: KotTicket }
  receiptHCopyProductionPlanningModal: { serverSalesDataClone: { salesData: records.PrintedPlan } }
  receiptExpenseHardCopy: { serverSalesDataClone: { salesData: records.PrintedExpense } }
  orderBillPrint: { serverSalesDataClone: { orderData: records.PrintedSale } }
  barcode_elements: { params: LabelJob }
}

export type PageName = keyof PageParameters

/** The name under which a page gets the settings, when it does. */
export const SETTINGS_PARAMETER: Record<PageName, string | undefined> = {
  invoiceUnified: 'mergedConfigurationsData',
  variantDetails: 'mergedConfigurationsData',
  reportPrintTemplate: undefined,
  purchaseInvoice: 'ConfigurationsData',
  creditReceiptForPrint: 'ConfigurationsData',
  kotPrint: 'ConfigurationsData',
  receiptHCopyProductionPlanningModal: 'ConfigurationsData',
  receiptExpenseHardCopy: 'ConfigurationsData',
  orderBillPrint: 'ConfigurationsData',
  barcode_elements: undefined
}

export function pagesFolder({ runEnvironment }: BuildConfig): string {
  return `./${runEnvironment === 'electron' ? 'app/' : ''}resourcesTemplates/`
}

/**
 * Turns each parameter into name=JSON, which drawPage parses back by name. The page name ties the
 * parameters to their type, so a caller can't send one page's data to another.
 */
export function pageAddress<Page extends PageName>(
  build: BuildConfig,
  page: Page,
  parameters: PageParameters[Page],
  settings?: PageSettings
): string {
  const settingsName = SETTINGS_PARAMETER[page]
  // JSON.stringify gives undefined for undefined, which would travel as the word "undefined" and
  // make JSON.parse throw on the page. So it goes as null, and drawPage turns null back into
  // undefined.
  const texts = Object.entries(parameters).map(([name, value]) => [name, JSON.stringify(value ?? null)])
  // Mailbox passwords are taken out here, before the settings become part of an address.
  if (settingsName) texts.push([settingsName, JSON.stringify(withoutMailboxPasswords(settings))])
  // Unencoded, the "&" in a name like "Dal & rice" would end the parameter early, and a "+" would
  // be read as a space.
  const query = texts.map(([name, text]) => `${name}=${encodeURIComponent(text)}`)
  return `${pagesFolder(build)}${page}.html?${query.join('&')}`
}
