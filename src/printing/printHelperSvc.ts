/**
 * Prints on paper, silently, and only in the desktop shell; on phones and in browsers every call
 * returns at once. Nobody waits for paper, and what can't be printed is only logged.
 */
import { knownSettings } from '../common/knownSettings'
import type { Services } from '../core/services'
import type { InvoiceSettings, SettingsDocument, TypedNumber } from '../settings/settingsDocument'
import { printLabels } from './labels/printLabels'
import { mergedLines, packageDetails, type PackageDetails } from './packageDetails'
import { pageAddress, type PageName, type PageParameters, type PageSettings } from './pages/pageAddress'
import { PIXELS_PER_MM, printCopy, WINDOW_HEIGHT_PX } from './printCopy'
import type * as records from './printRecords'
import type { FuelSale } from './receipt/receiptSale'

/**
 * In a request, a missing show or print counts as false. A missing width or height is that of the
 * hidden A4 window.
 */
export interface PreviewRequest {
  show?: boolean
  print?: boolean
  /** Millimetres. */
  width?: number
  /** Pixels. */
  height?: number
}

/**
 * All methods return nothing, so a caller can't learn from them whether paper came out; failures
 * go to the log.
 */
export interface PrintHelperSvc {
  /** The copies are those of the settings, unless a reprint gives its own number. */
  print(sale: records.PrintedSale, rePrintCopy?: number): void
  printPackageDetails(details: PackageDetails): void
  /** The invoice page as these settings lay it out, without a sale. */
  printPreview(settings: SettingsDocument, preview: PreviewRequest): void
  printFuelReceipt(fuel: FuelSale): void
  printReport(summaryReport: records.ReportSummary, rData: records.ReportRows): void
  printReceiveReciept(purchase: records.PrintedPurchase, rePrintCopy?: number): void
  printCreditReceipt(payment: records.PrintedCreditPayment): void
  /** Without a printer's name it goes to the kitchen printer of the invoice settings. */
  printKot(kot: records.KotPrintRequest, printer?: string): void
  printPPlaning(plan: records.PrintedPlan): void
  printExpense(expense: records.PrintedExpense): void
  printOrderBill(bill: records.PrintedSale): void
  printBarcode(request: records.BarcodePrintParams): void
}

/**
 * The fixed part of an operation: the page it draws, the invoice setting that names its printer
 * and the setting that holds its number of copies. Without a layout, the print options say nothing
 * of margins or orientation.
 */
interface Route {
  page: PageName
  printer: 'salesPrinter' | 'kotPrinter'
  copies: 'receiptCopy' | 'kotCopy' | 'one'
  /** "invoice": turned and edged as the invoice settings say; "margins": only edged so. */
  layout?: 'invoice' | 'margins' | 'noMargins'
}

// prettier-ignore
const ROUTES = {
  print:               { page: 'invoiceUnified',         printer: 'salesPrinter', copies: 'receiptCopy', layout: 'invoice' },
  printPackageDetails: { page: 'variantDetails',         printer: 'salesPrinter', copies: 'receiptCopy', layout: 'invoice' },
  printPreview:        { page: 'invoiceUnified',         printer: 'salesPrinter', copies: 'one',         layout: 'invoice' },
  printFuelReceipt:    { page: 'invoiceUnified',         printer: 'salesPrinter', copies: 'one',         layout: 'margins' },
  printReport:         { page: 'reportPrintTemplate',    printer: 'salesPrinter', copies: 'one' },
  printReceiveReciept: { page: 'purchaseInvoice',        printer: 'salesPrinter', copies: 'receiptCopy' },
  printCreditReceipt:  { page: 'creditReceiptForPrint',  printer: 'salesPrinter', copies: 'receiptCopy' },
  printKot:            { page: 'kotPrint',               printer: 'kotPrinter',   copies: 'kotCopy' },
  printExpense:        { page: 'receiptExpenseHardCopy', printer: 'salesPrinter', copies: 'receiptCopy', layout: 'noMargins' },
  printOrderBill:      { page: 'orderBillPrint',         printer: 'kotPrinter',   copies: 'one' },
  printPPlaning:       { page: 'receiptHCopyProductionPlanningModal', printer: 'salesPrinter', copies: 'receiptCopy', layout: 'noMargins' }
} as const satisfies Record<Exclude<keyof PrintHelperSvc, 'printBarcode'>, Route>

type Operation = keyof typeof ROUTES

/** What one call wants otherwise than its route says. */
interface Wishes {
  /**
   * Both undefined and 0 leave the number to the settings.
   */
  copies?: number
  printer?: string
  /**
   * Used in place of the shop's settings, also for the choice of printer and copies.
   */
  settings?: PageSettings
  preview?: PreviewRequest
}

/**
 * The window for ordinary printing: never shown, and printed. Its 210 mm become 793 pixels.
 */
const HIDDEN_A4 = { show: false, print: true, width: 210, height: WINDOW_HEIGHT_PX }

/**
 * Settings are read anew at each call and not when the service is made, so a change counts from
 * the next print on.
 */
export function printHelperSvc(services: Services): PrintHelperSvc {
  const { APPCONFIG, appState, configDataSvc } = services
  // When the settings are not known yet, this still gives an object with the appType alone. That
  // is why send asks knownSettings itself.
  const shopSettings = (): PageSettings => ({ ...knownSettings(services), appType: appState.appType })

  // The way of every operation but the labels: look up the route, choose the settings, build one
  // job and start its copies. The operation's name fixes the type of the parameters through the
  // page of its route.
  function send<Name extends Operation>(
    operation: Name,
    parameters: PageParameters[(typeof ROUTES)[Name]['page']],
    { copies, printer, settings: given, preview = HIDDEN_A4 }: Wishes = {}
  ): void {
    // Comes before all other checks, so that a phone or browser does not even log an error.
    if (!configDataSvc.isAppRunOnNW()) return
    const route: Route = ROUTES[operation]
    // Given settings are enough by themselves, so a preview doesn't need those of the shop.
    if (!knownSettings(services) && !given)
      return services.loggerSvc.error(`Not printed: ${route.page}. The shop's printers are not known yet.`)
    const settings = given ?? shopSettings()
    const invoice = settings.invoiceSettings ?? {}
    const { show = false, print = false, width = HIDDEN_A4.width, height = HIDDEN_A4.height } = preview
    // All copies share this job, so the address is built only once. A printer named by the caller
    // goes before that of the settings; an empty name leaves the choice to the default printer.
    const job = {
      name: route.page,
      address: pageAddress(APPCONFIG, route.page, parameters, settings),
      window: { show, width: Math.trunc(width * PIXELS_PER_MM), height },
      isPrinted: print,
      options: { deviceName: printer || invoice[route.printer] || '', ...layoutOf(route, invoice) }
    }
    // The copies are started without waiting for one another. printCopy catches the errors of
    // opening, printing and closing, so one failed copy doesn't stop the rest.
    for (let copy = 0; copy < (copies || copiesOf(route, settings)); copy++) void printCopy(services, job)
  }

  const helper: PrintHelperSvc = {
    print(sale, copies) {
      if (!sale.print_after_sale) return
      const isPacked = shopSettings().ownersInfo?.manufacturer
      // The sale is spread into a new object, so the merged or numbered cart never reaches the
      // caller's sale.
      const salesData = { ...sale, cart: isPacked ? mergedLines(sale.cart ?? []) : numbered(sale.cart) }
      send('print', { serverSalesDataClone: { salesData, employee: sale.employee, tableNo: sale.tableNo } }, { copies })
      // Taken from the sale itself and not from salesData, because merged lines no longer tell the
      // single pieces apart. The reprint number is not passed on: a bill reprinted once with a
      // receiptCopy of 2 brings two copies of the details.
      const details = packageDetails(sale)
      if (isPacked && details.data.length) helper.printPackageDetails(details)
    },
    printPackageDetails: varDetails => send('printPackageDetails', { varDetails }),
    // The requested width is that of the text alone. It replaces bodyWidthPerc, and the window
    // gets the margins on top: 72 mm with margins of 1 and 1.5 and a padding of 2 make 78.5, cut
    // to 78.
    printPreview(given, preview) {
      const invoiceSettings = { ...given.invoiceSettings, bodyWidthPerc: preview.width || 'auto' }
      const width = preview.width && Math.trunc(preview.width + marginsAcross(invoiceSettings))
      const settings = { ...given, invoiceSettings, appType: appState.appType }
      // A width of 0 must become undefined, since the default of send only steps in for undefined.
      send('printPreview', {}, { settings, preview: { ...preview, width: width || undefined } })
    },
    // The flag is set on a fresh object, so the next sale's settings don't carry it.
    printFuelReceipt: fuelData =>
      send('printFuelReceipt', { fuelData }, { settings: { ...shopSettings(), isFuelReceipt: true } }),
    printReport: (summaryReport, rData) => send('printReport', { summaryReport, rData }),
    printReceiveReciept(purchase, copies) {
      if (!purchase.print_after_sale) return
      const receiveData = { ...purchase, cart: numbered(purchase.cart) }
      send('printReceiveReciept', { serverReceiveDataClone: { receiveData, employee: purchase.employee } }, { copies })
    },
    printCreditReceipt(creditPaymentData) {
      // Like sales and purchases, a payment is printed only if it asks for it itself.
      if (creditPaymentData.print_after_sale) send('printCreditReceipt', { creditPaymentData: { creditPaymentData } })
    },
    printKot({ kotInfo, user, tableNo, order_no, sale_time, customer, note }, printer) {
      // No screen sets it: a shop that lacks it prints its tickets.
      if (shopSettings().kotPrinter?.enablePrint === false) return
      // Picks the members one by one to give the page the shape of KotTicket, with the lines
      // directly under salesData.
      const ticket = { salesData: kotInfo.kot_items, employee: user, tableNo, order_no, sale_time, customer, note }
      send('printKot', { serverSalesDataClone: ticket }, { printer })
    },
    printPPlaning: salesData => send('printPPlaning', { serverSalesDataClone: { salesData } }),
    printExpense: salesData => send('printExpense', { serverSalesDataClone: { salesData } }),
    printOrderBill: orderData => send('printOrderBill', { serverSalesDataClone: { orderData } }),
    // Labels have no route: printLabels makes their jobs from the request. Its result is not
    // awaited here.
    printBarcode: request => void printLabels(services, request)
  }
  return helper
}

/**
 * Counts from 1 on copies of the lines; a missing cart gives an empty list.
 */
const numbered = <Line>(cart: readonly Line[] = []) => cart.map((line, index) => ({ ...line, line: index + 1 }))

/**
 * Reads numbers and text alike, so "2" gives 2. A missing receiptCopy ends as 0 and nothing is
 * printed, while a missing kotCopy counts as 1.
 */
function copiesOf({ copies }: Route, { invoiceSettings, kotPrinter }: SettingsDocument): number {
  const setting = { one: 1, receiptCopy: invoiceSettings?.receiptCopy, kotCopy: kotPrinter?.kotCopy ?? 1 }[copies]
  return Number.parseInt(String(setting), 10) || 0
}

/**
 * For "invoice" with landscape set and margins on, it gives marginsType 0 and landscape true; for
 * "margins" the orientation is left out even if the settings turn the page.
 */
function layoutOf({ layout }: Route, { disablePrinterMargin, landscape }: InvoiceSettings) {
  if (!layout) return {}
  const marginsType: 0 | 1 = layout === 'noMargins' || disablePrinterMargin ? 1 : 0
  return layout === 'invoice' ? { marginsType, landscape: Boolean(landscape) } : { marginsType }
}

/**
 * The same sum that receiptWidth in paper.ts adds to the text width, so the preview window is as
 * wide as the page takes its paper to be, apart from the cut fraction.
 */
function marginsAcross({ bodyMarginLeft, bodyMarginRight, padding }: InvoiceSettings): number {
  const length = (value?: TypedNumber) => Number(value) || 0
  return length(bodyMarginLeft) + length(bodyMarginRight) + 2 * length(padding)
}
