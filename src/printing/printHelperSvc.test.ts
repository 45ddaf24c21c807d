/*
 * Runs the print helper against a fake desktop shell and looks at the windows it asks for: their
 * page, parameters, size, print options and whether they were closed. The fixture from printing()
 * collects windows and log lines, and windowsOf makes the calls, waits until the work behind them
 * has settled and hands over the windows opened since the last time. Sales, tickets and reports
 * come first, then failures and previews, and last the labels, which are split into jobs.
 */
import { setImmediate as settle } from 'node:timers/promises'
import { describe, expect, it, vi } from 'vitest'
import { folderShell } from '../../test/harness/folderShell'
import { createTestServices } from '../../test/harness/testServices'
import type { BuildConfig } from '../core/buildConfig'
import { buildNamed } from '../core/builds'
import type { PageWindowSize, PrintOptions } from '../platform/desktopShell'
import type { BarcodeSettings } from '../settings/sections/barcodeSettings'
import type { SettingsDocument } from '../settings/settingsDocument'
import type { LabelJob } from './labels/labelJobs'
import type { PrintHelperSvc } from './printHelperSvc'

/**
 * What the shell saw of one window. Without printed nothing was printed successfully, and without
 * isClosed the window is still open.
 */
interface OpenedWindow {
  path: string
  parameters: Record<string, unknown>
  size: PageWindowSize
  printed?: PrintOptions
  isClosed?: boolean
}

/**
 * The numbers of copies differ, 2 for receipts and 3 for tickets, so that a route which reads the
 * wrong setting shows up. One is text and the other a number, since both forms must work.
 */
const SETTINGS: SettingsDocument = {
  invoiceSettings: { salesPrinter: 'Counter', kotPrinter: 'Kitchen', receiptCopy: '2', landscape: true },
  kotPrinter: { enablePrint: true, kotCopy: 3 }
}

/** A desktop client whose shell notes the windows that it is asked for. */
function printing(settings: SettingsDocument = SETTINGS, build: Partial<BuildConfig> = {}) {
  const windows: OpenedWindow[] = []
  const logged: string[] = []
  const { desktopShell } = folderShell({
    createLogger: () => ({ log: (level, text) => void logged.push(`${level} ${text}`) }),
    listPrinters: async () => ['Labels'],
    async openPage(address, size) {
      // Reads the address much as drawPage does, so a parameter that is badly encoded or no JSON
      // throws here, and the expected window is missing.
      const [path, query] = address.split('?')
      const parameters = [...new URLSearchParams(query)].map(([name, value]) => [name, JSON.parse(value)] as const)
      const window: OpenedWindow = { path, parameters: Object.fromEntries(parameters), size }
      windows.push(window)
      return {
        async print(options) {
          // Throws before the options are noted, so a window of this printer never counts as
          // printed.
          if (options.deviceName === 'Broken') throw new Error('Out of paper')
          window.printed = options
        },
        close: async () => void (window.isClosed = true)
      }
    }
  })
  // The overrides come last, so a test can change a single member of the desktop build, such as
  // runEnvironment.
  const services = createTestServices({ desktopShell, APPCONFIG: Object.assign(buildNamed('desktop'), build) })
  Object.assign(services.appState, { appType: 'retail', mergedConfigurationsData: settings })

  // The helper's methods return nothing to wait for. The fake shell answers without timers, so the
  // promise steps of opening, printing and closing are through before the immediate fires.
  async function windowsOf(call: (helper: PrintHelperSvc) => void): Promise<OpenedWindow[]> {
    call(services.printHelperSvc)
    await settle()
    // Empties the shared list, so that a second call on the same fixture gets only its own
    // windows.
    return windows.splice(0)
  }
  return { services, windowsOf, logged, errors: () => logged.filter(line => line.startsWith('error')) }
}

const asked = { print_after_sale: 1 }
/**
 * The "&" in the name would break the query if it were not encoded.
 */
const kot = { kotInfo: { kot_items: [{ name: 'Dal & rice' }] }, user: 'Asha', tableNo: 4, order_no: 7 }
const plan = { bomListReceiptData: [], ingListReceiptData: [], ppModalData: {} }
/**
 * landscape comes from SETTINGS; marginsType is 0 because disablePrinterMargin is not set there.
 */
const invoiceLayout = { deviceName: 'Counter', landscape: true, marginsType: 0 }
const MERGED = 'mergedConfigurationsData'
const PLAIN = 'ConfigurationsData'

// prettier-ignore
it.each<[string, (helper: PrintHelperSvc) => void, string[], number, object]>([
  ['invoiceUnified', on => on.print(asked), ['serverSalesDataClone', MERGED], 2, invoiceLayout],
  ['invoiceUnified', on => on.print(asked, 1), ['serverSalesDataClone', MERGED], 1, invoiceLayout],
  ['invoiceUnified', on => on.printFuelReceipt({}), ['fuelData', MERGED], 1, { deviceName: 'Counter', marginsType: 0 }],
  ['variantDetails', on => on.printPackageDetails({ data: [], totalQty: 0 }), ['varDetails', MERGED], 2, invoiceLayout],
  ['reportPrintTemplate', on => on.printReport({}, []), ['summaryReport', 'rData'], 1, { deviceName: 'Counter' }],
  ['purchaseInvoice', on => on.printReceiveReciept(asked), ['serverReceiveDataClone', PLAIN], 2, { deviceName: 'Counter' }],
  ['purchaseInvoice', on => on.printReceiveReciept(asked, 1), ['serverReceiveDataClone', PLAIN], 1, { deviceName: 'Counter' }],
  ['creditReceiptForPrint', on => on.printCreditReceipt(asked), ['creditPaymentData', PLAIN], 2, { deviceName: 'Counter' }],
  ['kotPrint', on => on.printKot(kot, ''), ['serverSalesDataClone', PLAIN], 3, { deviceName: 'Kitchen' }],
  ['kotPrint', on => on.printKot(kot, 'Bar'), ['serverSalesDataClone', PLAIN], 3, { deviceName: 'Bar' }],
  ['receiptHCopyProductionPlanningModal', on => on.printPPlaning(plan), ['serverSalesDataClone', PLAIN], 2, { deviceName: 'Counter', marginsType: 1 }],
  ['receiptExpenseHardCopy', on => on.printExpense({}), ['serverSalesDataClone', PLAIN], 2, { deviceName: 'Counter', marginsType: 1 }],
  ['orderBillPrint', on => on.printOrderBill({}), ['serverSalesDataClone', PLAIN], 1, { deviceName: 'Kitchen' }]
])('%s (%#) has its parameters, copies and printer, and a phone leaves it', async (page, call, names, copies, printed) => {
  const windows = await printing().windowsOf(call)
  // The width is that of A4: 210 * 3.779 = 793.59, cut to 793. Where the table expects no
  // landscape or marginsType, the route has no such layout and the options must lack them.
  expect(windows.map(window => ({ ...window, parameters: Object.keys(window.parameters) }))).toEqual(
    Array(copies).fill({
      path: `./app/resourcesTemplates/${page}.html`,
      parameters: names,
      size: { show: false, width: 793, height: 600 },
      printed,
      isClosed: true
    })
  )
  // The same call on a phone must return before it opens a window.
  expect(await printing(SETTINGS, { runEnvironment: 'mobileDevice' }).windowsOf(call)).toEqual([])
})

// Each row stops at another place: the first three at print_after_sale, the fourth because a
// missing receiptCopy counts as 0 copies, and the last at enablePrint.
it.each<[string, SettingsDocument, (helper: PrintHelperSvc) => void]>([
  ['a sale that does not ask for it', SETTINGS, on => on.print({ print_after_sale: 0 })],
  ['a purchase that does not', SETTINGS, on => on.printReceiveReciept({})],
  ['a payment that does not', SETTINGS, on => on.printCreditReceipt({})],
  ['a shop without a number of copies', {}, on => on.print(asked)],
  ['a kitchen whose printing is off', { kotPrinter: { enablePrint: false } }, on => on.printKot(kot)]
])('nothing is printed for %s', async (_case, settings, call) => {
  expect(await printing(settings).windowsOf(call)).toEqual([])
})

// Here kotCopy falls back to 1, and a missing enablePrint is not the same as false.
it('a kitchen of which the settings say nothing gets one ticket', async () => {
  expect(await printing({}).windowsOf(on => on.printKot(kot))).toHaveLength(1)
})

it('a manufacturer’s bill merges its lines, and the package details list each piece', async () => {
  const shirt = {
    item_id: 1,
    price: 10,
    discount: 0,
    quantity: 0.1,
    totalWithTax: 1.1,
    itemTaxList: [{ name: 'GST', Amt: 0.1 }]
  }
  // The first and third line share price and discount and should merge; the price of 12 keeps the
  // second apart. Only the first and third have a skuName or imeiNumbers to list in the package
  // details.
  const cart = [
    { ...shirt, skuName: 'L' },
    { ...shirt, price: 12 },
    { ...shirt, quantity: 0.2, imeiNumbers: ['35'] }
  ]
  // sale_id and num differ to show which of them the package details carry: they are expected to
  // have 41.
  const sale = { ...asked, sale_id: 900, num: 41, cart }
  // Compared at the end, since merging and numbering must work on copies and leave the caller's
  // sale as it was.
  const before = structuredClone(sale)

  // The reprint number 1 holds for the bill alone. The package details follow the settings, whose
  // receiptCopy is 2, so three windows open in all.
  const [bill, ...details] = await printing({ ...SETTINGS, ownersInfo: { manufacturer: true } }).windowsOf(on =>
    on.print(sale, 1)
  )
  // A plain sum of 0.1 and 0.2 is 0.30000000000000004 in floating point, so the 0.3 expected here
  // also asks for rounding. The tax amounts add up as well, 0.1 + 0.1 = 0.2.
  const merged = { line: 1, quantity: 0.3, totalWithTax: 2.2, itemTaxList: [{ Amt: 0.2 }], skuName: '' }
  expect(bill.parameters.serverSalesDataClone).toMatchObject({ salesData: { cart: [merged, { line: 2, price: 12 }] } })
  expect(details.map(({ parameters }) => parameters.varDetails)).toEqual(
    Array(2).fill({ sale_id: 41, data: [cart[0], cart[2]], totalQty: 0.3 })
  )
  expect(sale).toEqual(before)
  // Without the manufacturer setting the same sale gives its bill and no package details.
  expect(await printing().windowsOf(on => on.print(sale, 1))).toHaveLength(1)
})

it('pages get a copy of the settings, without the mailbox password; the log gets no address', async () => {
  const ownersInfo = { company: 'Tea & Co', emailPassword: 'secret' }
  // The password stands in two places, at the top and inside a terminal, and must be gone from
  // both.
  const settings = { ...SETTINGS, ownersInfo, terminals: { till: { ownersInfo } } }
  const { logged, windowsOf } = printing(settings, { runEnvironment: 'nodeWebKit' })
  // The fuel receipt comes first and opens one window, so the second window is the sale's first
  // copy. This order would reveal a fuel flag that stuck to the shop's settings.
  const [fuel, sale] = await windowsOf(on => (on.printFuelReceipt({}), on.print(asked)))

  expect(sale.path).toBe('./resourcesTemplates/invoiceUnified.html')
  expect(fuel.parameters[MERGED]).toMatchObject({ isFuelReceipt: true, ownersInfo: { company: 'Tea & Co' } })
  expect(JSON.stringify(sale.parameters)).not.toMatch(/secret|isFuelReceipt/)
  expect(logged.join()).toMatch(/page loaded TS<\d+> TimeElapsed<\d+> Delta<\d+>/)
  // The company name is in the address, so finding it in the log would mean that the address was
  // logged.
  expect(logged.join()).not.toContain('Tea')
})

it('a failed print is only logged, and its window closes; a preview stays open', async () => {
  const { errors, services, windowsOf } = printing()
  const show = vi.spyOn(services.popups, 'show')
  // Each of the 3 copies fails by itself: one error doesn't keep the others from being tried, and
  // every window closes all the same.
  expect(await windowsOf(on => on.printKot(kot, 'Broken'))).toMatchObject(Array(3).fill({ isClosed: true }))
  expect(errors()).toEqual(Array(3).fill('error Not printed: kotPrint on "Broken". Out of paper'))
  // The cashier's screen must stay free of a popup when a print fails.
  expect(show).not.toHaveBeenCalled()

  const invoiceSettings = { bodyMarginLeft: '1', bodyMarginRight: 1.5, padding: 2 }
  const [preview] = await windowsOf(on => on.printPreview({ invoiceSettings }, { show: true, width: 72, height: 500 }))
  // The margins add 1 + 1.5 + 2 * 2 = 6.5 mm to the 72 of the text. 78.5 is cut to 78 mm before it
  // becomes pixels, which gives 294.
  expect(preview.size).toEqual({ show: true, width: Math.trunc(78 * 3.779), height: 500 })
  // The request says show but not print, so the window is neither printed nor closed.
  expect([preview.printed, preview.isClosed]).toEqual([undefined, undefined])
})

it('a ticket that comes before the shop’s settings is logged', async () => {
  const { errors, services, windowsOf } = printing()
  // printKot finds no enablePrint that is false and goes on; it is send that misses the settings
  // and logs the line.
  services.appState.mergedConfigurationsData = undefined
  expect(await windowsOf(on => on.printKot(kot))).toEqual([])
  expect(errors()).toEqual([expect.stringContaining('Not printed: kotPrint')])
})

describe('labels', () => {
  const paper = { paperWidth: 210, paperHeight: 297, a4Left: 8, a4Right: 8, a4Top: 20.5, a4Bottom: 20.5 }
  // Between the margins, 194 mm across hold 3 labels of 46 + 7.5 mm, and 256 mm down hold 20 of 11
  // + 1.8 mm. That makes 60 labels a sheet and 1500 on 25 sheets, the size at which the expected
  // jobs split.
  const SHEET = { ...paper, width: 46, height: 11, marginRight: 7.5, marginBottom: 1.8, printer: 'Labels' }
  // The numbers tell the labels apart, so that a lost, doubled or misplaced one is noticed.
  const labels = (length: number) => Array.from({ length }, (_, number) => ({ number }))
  const limited = (nLimitCopy: number) => ({ bLimitCopyHandling: true, nLimitCopy })

  // The columns are the settings, the number of labels, the offset and the expected job sizes. An
  // offset of 4 takes 4 places from the first job, hence 1496 + 4; with a limit of 10 it changes
  // nothing.
  it.each<[string, BarcodeSettings, number, number | undefined, number[]]>([
    ['two sheets', {}, 100, undefined, [100]],
    ['50 sheets', {}, 3000, undefined, [1500, 1500]],
    ['one more than 25 sheets', {}, 1501, undefined, [1500, 1]],
    ['25 sheets after a used one', {}, 1500, 4, [1496, 4]],
    [
      'limited jobs, also where labels are printed by hand',
      { ...limited(10), printManually: true },
      25,
      4,
      [10, 10, 5]
    ],
    ['an empty list', {}, 0, undefined, []]
  ])('%s', async (_case, settings, count, offset, sizes) => {
    const request = { item: labels(count), offset, print: true }
    const windows = await printing({ barcode: { ...SHEET, ...settings } }).windowsOf(on => on.printBarcode(request))
    const jobs = windows.map(({ parameters }) => parameters.params as LabelJob)
    expect(jobs.map(({ item }) => item.length)).toEqual(sizes)
    // Put together again, the jobs must give all labels in their first order.
    expect(jobs.flatMap(({ item }) => item)).toEqual(request.item)
    // Only the first job starts on the used sheet, so the later ones must carry no offset.
    expect(jobs.map(job => job.offset)).toEqual(sizes.map((_, index) => (index ? undefined : offset)))
  })

  // 3000 labels would make two jobs, yet the reason may be logged only once. The rows have a limit
  // of 0, a label wider than its sheet, a sheet without height and no printer.
  it.each<[BarcodeSettings, string]>([
    [limited(0), 'no room'],
    [{ width: 300 }, 'no room'],
    [{ paperHeight: undefined }, 'no room'],
    [{ printer: '' }, 'Printer Not Found']
  ])('%j opens no window and logs one line', async (settings, reason) => {
    const { errors, windowsOf } = printing({ barcode: { ...SHEET, ...settings } })
    expect(await windowsOf(on => on.printBarcode({ item: labels(3000), print: true }))).toEqual([])
    expect(errors()).toEqual([expect.stringContaining(reason)])
  })

  // Both rows ask for a preview, but with limited jobs the window is expected to stay hidden. The
  // second row also shows the layout when neither orientation nor margin is set.
  it.each<[BarcodeSettings, boolean, object]>([
    [{ orientation: 'portrait', margin: 'none' }, true, { landscape: false, marginsType: 1 }],
    [limited(10), false, { landscape: true, marginsType: 0 }]
  ])('with %j a preview is shown: %s', async (settings, show, options) => {
    const { windowsOf } = printing({ barcode: { ...SHEET, ...settings } })
    const [window] = await windowsOf(on => on.printBarcode({ item: labels(1), print: true, preview: true }))
    expect(window).toMatchObject({ size: { show, width: 811 }, printed: { deviceName: 'Labels', ...options } })
    // A shown window is left for the user to close; a hidden one must be closed by the program.
    expect(Boolean(window.isClosed)).toBe(!show)
  })
})
