/*
 * Prints from the desktop till through a real CUPS server and judges the PDFs that reach its
 * queues by size, text and scanned points. One shop, CUPS, mail server and signed-in shell are
 * shared by the tests. A typical test writes settings to the store server, waits until the till
 * has them, sets off a print by a sale, a pushed kitchen order or a direct call to printHelperSvc,
 * and takes the job from its queue. Settings pile up from test to test, so some tests count on a
 * printer chosen earlier, and their order matters.
 */
import { readdir } from 'node:fs/promises'
import { join } from 'node:path'
import JsBarcode from 'jsbarcode'
import type { JSHandle } from 'playwright-core'
import { afterAll, afterEach, beforeAll, describe, expect, it, vi } from 'vitest'
import type { Services } from '../../src/core/services'
import { buildNamed } from '../../src/core/builds'
import { pageAddress } from '../../src/printing/pages/pageAddress'
import type { InvoiceSettings, SettingsDocument } from '../../src/settings/settingsDocument'
import { isRecord } from '../../store-server/fields'
import { SETTINGS_ID } from '../../store-server/settings/defaultSettings'
import { openBrowserShop, type BrowserShop } from '../harness/browserShop'
import { missingPrintTools, startCups, type Cups } from '../harness/cups'
import { openDesktopTill, type DesktopTill } from '../harness/desktopTill'
import { noteFault } from '../harness/faults'
import { startMailServer, type MailServer } from '../harness/mailServer'
import { waitUntil } from '../harness/patience'
import { readPdf, type Pdf } from '../harness/pdf'
import { roadDevice, type RoadDevice } from '../harness/roadDevice'

/**
 * With CI set, the search for tools is skipped and the list stays empty, so the suite runs there
 * in any case and absent tools make it fail. Elsewhere a single missing tool skips the whole suite
 * with a warning.
 */
const missing = process.env.CI ? [] : missingPrintTools()
if (missing.length)
  console.warn(`Printing is not tried: this machine lacks ${missing.join(', ')} (cups, poppler-utils).`)

/**
 * Spread into invoiceSettings to choose the paper: the tests get pages 80 mm wide with ROLL and
 * 210 mm wide with SHEET. Because setUp merges fields, SHEET after ROLL changes bodyWidthPerc
 * alone and leaves the stored padding and margins.
 */
const ROLL = { bodyWidthPerc: 76, padding: 1, bodyMarginLeft: 1, bodyMarginRight: 1 }
const SHEET = { bodyWidthPerc: 0 }
const LONG_NAME = 'Cold-pressed <b>groundnut</b> oil from the farmers of Anantapur'

describe.skipIf(missing.length)('in the desktop shell, with a real CUPS', () => {
  // client is a handle to the services inside the till's page. A reload of that page makes it
  // useless, so a test that reloads must fetch a new one for the tests after it.
  let shop: BrowserShop, cups: Cups, mail: MailServer, shell: DesktopTill, till: RoadDevice, client: JSHandle<Services>

  beforeAll(async () => {
    ;[shop, cups, mail] = await Promise.all([
      openBrowserShop(),
      startCups(['Counter', 'Kitchen'], ['Roll']),
      startMailServer('mailbox-secret')
    ])
    // CUPS clients find their server by this variable, so it has to be set before the shell opens.
    vi.stubEnv('CUPS_SERVER', cups.address)
    shell = await openDesktopTill({ storePort: shop.server.port, mail: mail.service })
    shell.page.on('pageerror', noteFault)
    till = roadDevice(shell.page, shop)
    await till.signIn('admin')
    client = await till.services()
  })
  afterEach(() => waitUntil('no print window stays', async () => (await shell.renderer.countPages()) === 0))
  afterAll(async () => {
    await shell?.close()
    await Promise.all([shop?.close(), cups?.close(), mail?.close()])
    vi.unstubAllEnvs()
  })

  /** Changes fields of sections on the server, and waits until the till has them. */
  async function setUp(changes: SettingsDocument): Promise<void> {
    const stored = await shop.server.databases.coredb.get<Record<string, unknown>>(SETTINGS_ID)
    // Merging goes one level deep. With receiptCopy '2' and salesPrinter 'Counter' stored, a
    // change of invoiceSettings to receiptCopy 1 keeps the printer, while a nested value such as
    // the list categoryProfiles is replaced whole. A plain value such as cloudPrintOnMobile: false
    // takes the place of the old one.
    for (const [name, fields] of Object.entries(changes))
      stored[name] = isRecord(fields) ? Object.assign({}, stored[name], fields) : fields
    const { rev } = await shop.server.databases.coredb.put(stored)
    const revision = () =>
      client.evaluate(({ appState }) => Reflect.get(appState.mergedConfigurationsData!, '_rev') as string)
    // The revisions must be equal, not merely newer, so calls to setUp have to be awaited one
    // after another: a second write could carry the till past the revision awaited here.
    await waitUntil('the till has the settings', async () => (await revision()) === rev)
  }

  // Sells one item by hand on the given device and returns with the receipt still open, so a
  // caller that goes on with the same device presses Close first.
  async function sellTea(device: RoadDevice): Promise<void> {
    await device.openAddress('app.sales')
    await device.type('Search Item', 'Green Tea, 25 bags')
    await device.page.getByText('Add to cart').click()
    await device.press('Quick Pay')
    await device.answer('Ok')
    await device.sees('Invoice Total:')
  }

  it('with the settings as they come, a roll printer gets slips as wide as its roll, and short ones upright', async () => {
    // No paper is chosen here. The test has to come before those that store ROLL or SHEET, since
    // their fields would still be in the settings.
    await setUp({ invoiceSettings: { salesPrinter: 'Roll', kotPrinter: 'Roll' }, kotPrinter: { enablePrint: true } })
    const isBlank = ({ scan }: Pdf, y: number) => !scan({ x: 0, y, length: 80 }).includes(true)
    await client.evaluate(({ printHelperSvc }) => {
      const cart = Array.from({ length: 4 }, (_, index) => ({ name: `Tea ${index}`, quantity: 1, price: 20 }))
      printHelperSvc.print({ print_after_sale: 1, cart, total: 80 })
    })
    const [receipt] = await cups.take('Roll')
    expect(receipt).toMatchObject({ width: 80, pages: [expect.stringMatching(/INVOICE[^]*Tea 3[^]*Invoice Total/)] })
    // Drawn for a sheet and made to fit, it would be a third as high.
    expect(isBlank(receipt, 100)).toBe(false)

    await client.evaluate(({ printHelperSvc }) => {
      const cart = Array.from({ length: 60 }, (_, index) => ({ name: `Rice ${index}`, quantity: 1, price: 20 }))
      printHelperSvc.print({ print_after_sale: 1, cart, total: 1200 })
    })
    // Rice 9 has to be on the first page without Rice 59, while the text of the whole job has Rice
    // 59 followed by the total: the receipt was cut into pages and its end was not lost.
    const [long] = await cups.take('Roll')
    // The driver knows no length but 297 mm. In one piece the receipt would be printed at a third of its size.
    expect(long.pages[0]).toMatch(/Rice 9 (?!.*Rice 59 )/)
    expect(long.text).toMatch(/Rice 59 .*Invoice Total/)

    const kot_items = [{ name: 'Dal', quantity: 1 }]
    shop.server.push('printKotReceipt', { kotInfo: { kot_items }, user: 'Asha', tableNo: 12, order_no: 7 })
    const [ticket] = await cups.take('Roll')
    expect(ticket.text).toMatch(/Table No: 12.*Dal 1/)
    // The driver puts it into the middle of its 297 mm, where it would reach these lines if it lay on its side.
    for (let y = 95; y < 120; y++) expect(isBlank(ticket, y), `${y} mm`).toBe(true)
  })

  it('a sale comes out unasked in two copies, and a phone’s sale once', async () => {
    // Counted before the first sale, so the last check can add up the jobs: two copies from the
    // till and one for the phone make three. A second print of the phone's sale would make four.
    const jobsBefore = await cups.countJobs()
    await setUp({ cloudPrintOnMobile: false, invoiceSettings: { ...ROLL, salesPrinter: 'Counter', receiptCopy: '2' } })
    await sellTea(till)
    const copies = await cups.take('Counter', 2)
    expect(copies.map(({ width, pages }) => [width, pages.length])).toEqual([
      [80, 1],
      [80, 1]
    ])
    expect(copies[0].text).toMatch(/Green Basket.*Green Tea, 25 bags.*Invoice Total:.*By Cash/)
    expect(copies[1].text).toBe(copies[0].text)
    await till.press('Close')

    // The width and the number of copies change, but salesPrinter stays 'Counter' from the call
    // above, and the invoice test below relies on that too.
    await setUp({ invoiceSettings: { ...SHEET, receiptCopy: 1 } })
    const phone = roadDevice(await shop.openPage(), shop)
    await phone.signIn('cashier')
    await sellTea(phone)
    await phone.page.context().close()
    expect(await cups.take('Counter')).toMatchObject([
      { width: 210, height: 297, pages: [expect.stringContaining('Green Tea')] }
    ])
    expect(await cups.countJobs()).toBe(jobsBefore + 3)
  })

  it('the invoice has the frame, stamp and blocks that the settings ask for', async () => {
    const originalDuplicateTextCss = { top: 6, right: 8, fontSize: 20 }
    const invoiceSettings = {
      ...SHEET,
      showShippingInfo: true,
      headShippingFloat: 'left' as const,
      originalDuplicateTextCss
    }
    const sale = { print_after_sale: 1, taxes: { CGST: 9 }, total: 109, shippingDetails: { address: '4 Mill Lane' } }
    // Stores the shared settings overridden by the given ones, prints the sale and takes one job
    // from Counter. hasFrame looks at a row from x 5 to 15 mm, 280 mm down the 297 mm sheet, which
    // the left line of a frame has to cross.
    const printed = async (settings: InvoiceSettings, bRePrint: boolean) => {
      await setUp({ invoiceSettings: { ...invoiceSettings, ...settings } })
      await client.evaluate(({ printHelperSvc }, sale) => printHelperSvc.print(sale), { ...sale, bRePrint })
      const [{ scan, text }] = await cups.take('Counter')
      return { text, hasFrame: scan({ x: 5, y: 280, length: 10 }).includes(true) }
    }

    const copy = await printed({ pageBorder: true, isTaxInSameRow: true }, true)
    expect(copy.hasFrame).toBe(true)
    expect(copy.text).toMatch(/Duplicate.*Shipping Address: 4 Mill Lane.*Tax Breakings.*Change Due/)

    // pageBorder and isTaxInSameRow need an explicit false, since leaving them out would keep the
    // values that the first call stored.
    const first = await printed({ pageBorder: false, isTaxInSameRow: false, showShippingInfo: false }, false)
    expect(first.hasFrame).toBe(false)
    expect(first.text).toMatch(/Change Due.*Tax Breakings/)
    expect(first.text).not.toMatch(/Duplicate|Mill Lane/)
  })

  it('each kitchen printer gets its own dishes; one that does not exist is logged, and the next job prints', async () => {
    // Gives category 1 to Attic and category 2 to Kitchen. CUPS was started without a queue named
    // Attic, so that job has to fail. Category 3 belongs to no profile and falls to printerName,
    // which is Counter.
    const categoryProfiles = ['Attic', 'Kitchen'].map((printer, index) => ({ printer, categories: [index + 1] }))
    await setUp({ kotPrinter: { enablePrint: true, kotCopy: 1, printerName: 'Counter', categoryProfiles } })
    const kot_items = [
      { name: 'Pickle', quantity: 1, categoryId: 1 },
      { name: 'Paneer Butter Masala', quantity: 2, categoryId: 2, description: 'no onions' },
      { name: 'Dal', quantity: -1, categoryId: 2 },
      { name: 'Lime Soda', quantity: 3, categoryId: 3 }
    ]
    shop.server.push('printKotReceipt', { kotInfo: { kot_items }, user: 'Asha', tableNo: 12, order_no: 7 })

    const [[kitchen], [bar]] = [await cups.take('Kitchen'), await cups.take('Counter')]
    expect(kitchen).toMatchObject({
      width: 80,
      pages: [expect.stringMatching(/Table No: 12.*Paneer.*no onions.*Dal -1/)]
    })
    // The column head right before Lime Soda and the total of 3 at the very end show that it is
    // alone on this ticket: the Pickle meant for Attic is not diverted to Counter.
    expect(bar.text).toMatch(/qty Lime Soda 3 Total Quantity 3$/)
    await waitUntil('it is logged', async () => (await shell.errorLog()).includes('Not printed: kotPrint on "Attic"'))
    expect(await shell.errorLog()).not.toContain('Pickle')
  })

  it('a long kitchen ticket begins on its first sheet, with the note on the order', async () => {
    const salesData = Array.from({ length: 45 }, (_, index) => ({ name: `Dish ${index}`, quantity: 1 }))
    const ticket = { salesData, tableNo: 4, order_no: 7, note: 'No nuts' }
    const address = pageAddress(buildNamed('desktop'), 'kotPrint', { serverSalesDataClone: ticket }, {})
    const page = await shell.renderer.draw(
      address,
      { show: false, width: 793, height: 600 },
      { width: 210, height: 297 }
    )
    const { pages } = readPdf(await page.pdf({ preferCSSPageSize: true }))
    // The test opened this page itself and has to close it, or the afterEach hook would wait in
    // vain for the window to go.
    await page.close()
    expect(pages).toEqual([expect.stringMatching(/No nuts.*Dish 0 /), expect.stringContaining('Dish 44')])
  })

  it('the kitchen gets its tickets while nobody is logged in at the till', async () => {
    const categoryProfiles = [{ printer: 'Kitchen', categories: [2] }]
    await setUp({ kotPrinter: { enablePrint: true, kotCopy: 1, categoryProfiles } })
    // The wait for the load event begins before the key is pressed, so a quick reload can't slip
    // past it. The page then asks for a login, and the old client handle is gone.
    await Promise.all([shell.page.waitForEvent('load'), till.keys('F5')])
    await till.sees('Login')
    client = await till.services()
    const isListening = () => client.evaluate(({ tendrikSocktServr }) => tendrikSocktServr.socketServer?.connected)
    // An order pushed before the socket is connected would find nobody listening.
    await waitUntil('the till listens', isListening)

    const kot_items = [
      { name: 'Jalebi', quantity: 0.25, unit: 'Kg', categoryId: 2 },
      { name: 'Halwa', quantity: 1, unit: 'Kg', categoryId: 2 },
      { name: 'Idli', quantity: 2, unit: 'Nos', categoryId: 2 }
    ]
    shop.server.push('printKotReceipt', { kotInfo: { kot_items }, user: 'Asha', tableNo: 3, order_no: 1 })
    const [ticket] = await cups.take('Kitchen')
    expect(ticket.text).toMatch(/Jalebi 0.25 Kg Halwa 1 Kg Idli 2 Total/)
    await till.signIn('admin')
  })

  it('100 labels fill two sheets, and their bars hold the code', async () => {
    await setUp({ barcode: { printer: 'Counter', printManually: false } })
    const label = (code: string) => ({
      name: LONG_NAME,
      barcode: code,
      barcodeImage: code,
      skuName: code === 'A-1' ? 'L/Red' : '--',
      sellingPrice: 'Price 12345 /-'
    })
    const item = [
      label('8901234567894'),
      label('चाय-1'),
      ...Array.from({ length: 98 }, (_, index) => label(`A-${index}`))
    ]
    // With offset 4 the first four places stay free and the first label lands on the fifth. A
    // sheet has 60 places, so 56 labels go on the first sheet and the other 44 on the second.
    await client.evaluate(
      ({ printHelperSvc }, item) => printHelperSvc.printBarcode({ item, offset: 4, print: true }),
      item
    )

    const [sheets] = await cups.take('Counter')
    expect(sheets).toMatchObject({ width: 210, height: 297 })
    expect(sheets.pages.map(page => page.split('Price 12345 /-').length - 1)).toEqual([56, 44])
    expect(sheets.text).toContain('Cold-pressed <b>groundnut</b>')
    expect(sheets.text).toMatch(/^(?!.*--).*L\/Red/)

    // The fifth place: second row, second column.
    const points = sheets.scan({ x: 8 + 53.5, y: 20.5 + 12.8 + 4.5, length: 46 })
    // Cuts off the blank margins, so that both ends lie on bars, as a CODE128 symbol begins and
    // ends with one.
    const bars = points.slice(points.indexOf(true), points.lastIndexOf(true) + 1)
    // Given a plain object instead of an element, JsBarcode puts its result into encodings, where
    // data is a string with 1 for a dark module and 0 for a light one.
    const wanted: { encodings?: { data: string }[] } = {}
    JsBarcode(wanted, '8901234567894', { format: 'CODE128' })
    const { data } = wanted.encodings![0]
    // Reads each module at its middle, away from the edges of the bars. If 400 points stood for
    // 100 modules, module 0 would be read at point 2 and module 99 at point 398. Number turns true
    // into 1 and false into 0, to match data.
    const read = [...data].map((_, module) => Number(bars[Math.floor(((module + 0.5) * bars.length) / data.length)]))
    expect(read.join('')).toBe(data)
  })

  it.each([
    ['a roll', ROLL, 80],
    ['A4', SHEET, 210]
  ])('every other page is drawn on %s', async (_paper, paper, width) => {
    await setUp({ invoiceSettings: { ...paper, salesPrinter: 'Counter', kotPrinter: 'Counter', receiptCopy: 1 } })
    // The function runs inside the page and can't see LONG_NAME, so the name is passed in. It asks
    // for nine prints in a row without awaiting them, which is why the jobs are found by their
    // text below and not by their position.
    await client.evaluate(({ appState, printHelperSvc: print }, name) => {
      const item = { name, skuName: 'L/Red', quantity: 0.125, unit: 'Kg', price: 98760, totalWithTax: 12345 }
      const payments = [{ payment_type: 'Cash', payment_amount: 12345 }]
      const bought = { ...item, unitId: 1, unitsInfo: { 1: { purchasePrice: 98760 } }, totalNoGlobalDiscount: 12345 }
      const sums = { total: 12345, totalNoGlobalDiscount: 12345, taxes: { GST: 617.25 }, payments }
      const dues = { balanceCredit: 900, paidAmount: 250.5, currentCreditAmt: 649.5, payments: { Cash: 250.5 } }
      print.printPackageDetails({ sale_id: 41, data: [{ ...item, serialnumber: 'SN-7' }], totalQty: 0.125 })
      print.printReceiveReciept({ print_after_sale: 1, receiving_id: 9, supplier: 'Mill', cart: [bought], ...sums })
      print.printCreditReceipt({ print_after_sale: 1, customer: { first_name: 'Meera', last_name: 'Rao' }, ...dues })
      print.printPPlaning({
        ppModalData: { name: 'Monday', status: 'approved', ppTimeStamp: 1e12, createdTs: 1e12 },
        bomListReceiptData: [{ name: 'Bread', bomQuantity: 40, bomUnitName: 'Pcs' }],
        ingListReceiptData: [{ name, bomQuantity: 1, orderQuantity: 0.125, ingUnitName: 'Kg' }]
      })
      print.printExpense({ category: 'Rent', amount: 12345 })
      print.printOrderBill({ tableNo: 12, cart: [item], total: 12345, taxes: { GST: 587.86 } })
      print.printFuelReceipt({ billNo: 77, name: 'Diesel', quantity: 12.5 })
      print.printPreview(appState.mergedConfigurationsData!, { print: true, width: 100 })
      print.printReport({ title: 'Day Book', headers: ['Date', 'Total'], summary_data: { total: 'Rs 5' } }, [
        ['1 May', 5]
      ])
    }, LONG_NAME)

    const printed = await cups.take('Counter', 9)
    // Gives the width and page count of the jobs whose text matches. Comparing with a list of one
    // pair also proves that exactly one job has that text.
    const pageWith = (text: RegExp) =>
      printed.filter(pdf => text.test(pdf.text)).map(pdf => [pdf.width, pdf.pages.length])
    for (const text of [
      /Package Details Invoice No.: 41.*0.125 Kg.*SN-7 Total Quantity 0.125/,
      /Purchase Receipt.*Supplier: Mill.*<b>groundnut.*98760 0.125 Kg.*GST \(included\)\D*617.25 Total: \D*12345/,
      /Credit Receipt \d{4}-\S+ \S+ Customer Meera Rao.*Previous Credit Amount: Rs 900.00.*Current Credit\D*649.50/,
      /PP Name : Monday.*Prepared Items.*Bread 40 Pcs Ingredients.*0.125 Kg.*Status : approved/,
      /Expense Category: Rent Amount: \D*12345/,
      /Bill Table No: 12.*98760 0.125 12345.*Total:/,
      /Bill No. :77.*Diesel.*12.5Lts./
    ])
      expect(pageWith(text), String(text)).toEqual([[width, 1]])
    expect(pageWith(/^Day Book Date Total 1 May 5 Total Rs 5$/)).toEqual([[210, 1]])
    expect(pageWith(/Grand Total/)).toEqual([[104, 1]])
  })

  it('a sale mails its invoice as a PDF, however soon the receipt is closed; a refused login is told; no file stays', async () => {
    const ownersInfo = { email: 'owner@shop.example', emailPassword: 'mailbox-secret' }
    const enableEmail = {
      value: true,
      afterSale: true,
      toOwner: true,
      toOthers: true,
      othersEmail: 'a@b.example, c@d.example'
    }
    await setUp({ ownersInfo, enableEmail, invoiceSettings: { ...SHEET, receiptCopy: 0 } })
    await sellTea(till)
    await till.press('Close')
    await waitUntil('the mail has come', () => mail.received.length)
    expect(mail.received).toMatchObject([
      { user: ownersInfo.email, to: [ownersInfo.email, 'a@b.example', 'c@d.example'] }
    ])
    const [{ message }] = mail.received
    expect(message).toContain('From: Green Basket Report <owner@shop.example>')
    // Base64 contains no hyphen, so the match ends at the hyphens that open the next MIME
    // boundary. Buffer ignores the line breaks inside.
    const invoice = readPdf(Buffer.from(/filename=Invoice\r\n\r\n([^-]+)/.exec(message)![1], 'base64'))
    expect(invoice).toMatchObject({
      width: 297,
      height: 210,
      pages: [expect.stringMatching(/Green Tea, 25.* 0902 .*bags/)]
    })

    // Replaces the password alone and keeps the stored address. The mail server was started with
    // 'mailbox-secret', so it refuses this login.
    await setUp({ ownersInfo: { emailPassword: 'forgotten-secret' } })
    await sellTea(till)
    await till.sees('Failed to send email')
    await waitUntil('no file stays', async () => !(await readdir(join(shell.dataFolder, 'mail'))).length)
    expect(mail.received).toHaveLength(1)
    // Both passwords end in -secret, so one check covers the two.
    expect(await shell.errorLog()).not.toContain('-secret')
  })
})
