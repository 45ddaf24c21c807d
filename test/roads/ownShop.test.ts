/** What new owners do: they empty the demonstration, set their shop up through the screens, and trade. */
import { existsSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, describe, expect, it, onTestFinished, vi } from 'vitest'
import type { StoreServerOptions } from '../../store-server/storeServer'
import { openBrowserShop, PHONE } from '../harness/browserShop'
import { missingPrintTools, startCups, type Cups } from '../harness/cups'
import { openDesktopTill } from '../harness/desktopTill'
import { noteFault } from '../harness/faults'
import { waitUntil } from '../harness/patience'
import { readPdf } from '../harness/pdf'
import { roadDevice, type RoadDevice } from '../harness/roadDevice'

/**
 * On CI the list is left empty, so the suite runs there even if a print tool is lacking and fails
 * instead of being skipped unnoticed. Elsewhere a lacking tool skips the suite with a warning.
 */
const missing = process.env.CI ? [] : missingPrintTools()
if (missing.length) console.warn(`An own shop is not tried: this machine lacks ${missing.join(', ')}.`)

const BARCODE = '4000001'
/**
 * The first two digits of a GSTIN are the state code, and 27 is Maharashtra. The supplier in
 * `buyTen` is in the same state, which is why the purchase receipt shows CGST and SGST.
 */
const GSTIN_OF_MAHARASHTRA = '27AAGFG4821K1ZA'
const PASSWORD = 'a-secret'

/**
 * Maps a field's label to its text, or to the option to choose. Fields are filled in the order in
 * which the keys are written.
 */
type Entries = Record<string, string>

/** The demonstration on disk, with the owner's till in the desktop shell. */
async function openShop(appType: 'retail' | 'restaurant', options: StoreServerOptions = {}) {
  const folder = await mkdtemp(join(tmpdir(), 'own-shop-'))
  // The options come last in the spread and so win over the folder and the type given here.
  const shop = await openBrowserShop({ folder, appType, ...options })
  const shell = await openDesktopTill({ storePort: shop.server.port }, appType)
  // The shell is closed before the server it talks to, and the folder goes last, when neither uses
  // it any longer.
  onTestFinished(async () => {
    await shell.close()
    await shop.close()
    await rm(folder, { recursive: true })
  })
  shell.page.on('pageerror', noteFault)
  const owner = roadDevice(shell.page, shop)
  await owner.signIn('admin')
  return { shop, shell, owner }
}

async function openCard({ page }: RoadDevice, heading: string): Promise<void> {
  await page.locator('.settings-card', { has: page.getByRole('heading', { name: heading, exact: true }) }).click()
}

/**
 * Texts are typed before options are chosen, and both may be empty: `changePassword` passes `{}`
 * just to submit the step it is on. It returns only when the windows have closed, so the next
 * helper starts on a free page.
 */
async function fillIn(owner: RoadDevice, entries: Entries, choices: Entries = {}): Promise<void> {
  for (const [label, text] of Object.entries(entries)) await owner.type(label, text)
  for (const [label, option] of Object.entries(choices)) await owner.choose(label, option)
  await owner.press('Submit')
  await owner.windowsClosed()
}

/**
 * The reset asks for confirmation seven times in a row. Too few answers would leave a question
 * open over the page and block the next step.
 */
async function emptyShop(owner: RoadDevice): Promise<void> {
  await owner.openTile('Settings')
  await openCard(owner, 'Factory Reset')
  await owner.press('Reset All Database')
  for (let question = 0; question < 7; question++) await owner.answer('Ok')
}

/** Everybody knows the password of the demonstration. Ends at the home screen, after a new login. */
async function changePassword(owner: RoadDevice): Promise<void> {
  await owner.openTile('Employees')
  await owner.page.getByText('Shop Administrator').click()
  for (const name of ['Edit', 'Change Password']) await owner.press(name)
  // This leaves the form at its second step, where the `fillIn` with no entries submits it.
  await typePerson(owner, { 'Phone Number': '9800000001' })
  // The words stand there for two seconds only.
  await Promise.all([owner.sees(/^Successfully/), fillIn(owner, {})])
  for (const name of ['Back', 'Logout']) await owner.press(name)
  await owner.signIn('admin', PASSWORD)
}

/** Ends at the second step of the form. */
async function typePerson(owner: RoadDevice, person: Entries): Promise<void> {
  // The password pair is spread after the person's own fields, so it is typed last and would
  // replace entries of the same name.
  for (const [label, text] of Object.entries({ ...person, Password: PASSWORD, 'Confirm Password': PASSWORD }))
    await owner.type(label, text)
  await owner.press('Set Permissions')
}

async function nameShop(owner: RoadDevice, company: string): Promise<void> {
  await owner.openTile('Settings')
  await openCard(owner, 'General Settings')
  const contact = { 'Company Address': '3 Station Road, Pune', 'Company Phone No.': '02012345678' }
  await fillIn(owner, { 'Company Name': company, ...contact, GSTIN: GSTIN_OF_MAHARASHTRA })
}

/**
 * The category and the tax are made first because the item form offers them as options. The tax is
 * then chosen by its composed label: Taxname "GST" with percent "18" becomes "GST 18%". `choices`
 * can add further options or replace these two.
 */
async function makeItem(owner: RoadDevice, category: string, percent: string, item: Entries, choices: Entries) {
  await owner.openAddress('app.appSettingConfig')
  await openCard(owner, 'Categories')
  await fillIn(owner, { 'Category name': category })
  await openCard(owner, 'Tax')
  await fillIn(owner, { Taxname: 'GST', percent })
  await owner.openAddress('app.items')
  await owner.press('New Item')
  await fillIn(owner, item, { Category: category, 'Sales Tax': `GST ${percent}%`, ...choices })
}

async function makeEmployee(owner: RoadDevice, name: string, profile: string): Promise<void> {
  await owner.openAddress('app.employees')
  await owner.press('Create New Employee')
  await owner.page.getByText('Create New Employee').click()
  // `name` serves as both user name and first name. After this the form stands at the rights,
  // where the profile is chosen and the form submitted.
  await typePerson(owner, { Username: name, 'First Name': name, 'Last Name': 'Rao', 'Phone Number': '9800000003' })
  await fillIn(owner, {}, { 'Select Profile:': profile })
}

// An empty list has length 0, which lets the suite run.
describe.skipIf(missing.length)('an own shop', () => {
  let cups: Cups
  beforeAll(async () => {
    cups = await startCups(['Counter'], ['Roll'])
    // Print commands started from this process inherit the variable and so reach the CUPS server
    // of the test instead of the machine's own.
    vi.stubEnv('CUPS_SERVER', cups.address)
  })
  afterAll(async () => {
    // If the start failed, `cups` is still undefined; the `?.` keeps that first error from being
    // followed by a second one here.
    await cups?.close()
    vi.unstubAllEnvs()
  })

  it('buys, sells and prints, and its backup comes back on every device', async () => {
    // LPDEST names the default CUPS destination, so jobs without a printer of their own come out
    // at Counter. The restaurant test points it at Roll.
    vi.stubEnv('LPDEST', 'Counter')
    const { shop, shell, owner } = await openShop('retail')
    await emptyShop(owner)
    await changePassword(owner)
    await nameShop(owner, 'Konkan Stores')
    const prices = { 'Purchase Price': '10', MRP: '25', 'Selling Price': '20' }
    const item = { 'Item Name': 'Mango Bar', Barcode: BARCODE, ...prices }
    await makeItem(owner, 'Snacks', '18', item, { 'Purchase Tax': 'GST 18%' })
    await makeEmployee(owner, 'ravi', 'Manager Profile')
    await buyTen(owner)
    const [purchase] = await cups.take('Counter')
    // Ten pieces at 10 make 100; 18% tax adds 9 CGST and 9 SGST, which gives 118.
    expect(purchase.text).toMatch(/Konkan Stores.*Mango Bar.*CGST \(included\)\D*9.*SGST.*Total: \D*118/)

    const manager = roadDevice(await shop.openPage(), shop)
    await manager.signIn('ravi', PASSWORD)
    await sell(owner)
    await sell(manager)
    const [receipt] = await cups.take('Counter')
    // One matcher in the array also demands that the receipt fits on a single page. 20 plus 18% is
    // 23.6.
    expect(receipt.pages).toEqual([expect.stringMatching(/Konkan Stores.*Mango Bar.*CGST.*Invoice Total: 23.6/)])
    expect(receipt.text).not.toContain('if any')
    expect(await printedLabels(owner, shell.dataFolder, await shop.openPage())).toMatch(/Mango Bar/)

    await openBackups(owner)
    // The backup holds the state after two sales: 10 - 2 = 8 in stock and 2 × 23.60 = 47.20 sold.
    // The restore further down must bring back exactly these figures.
    await owner.press('Take Backup')
    await owner.sees(/^Backup .* taken/)
    await owner.press('Close')
    // The third sale comes after the backup and must vanish with the restore. The scan that
    // follows leaves an unpaid item in the manager's cart, to see what becomes of it.
    await sell(manager)
    await manager.openAddress('app.sales')
    await manager.scan(BARCODE)
    // 10 - 3 = 7 and 3 × 23.60 = 70.80; the item in the manager's open cart does not count.
    expect(await booksOn(owner)).toEqual({ stock: 'Stock: 7 Nos', sold: 'Rs 70.80' })

    await openBackups(owner)
    await owner.press('Restore')
    await owner.press(/-casual$/)
    await owner.answer('Ok')
    await owner.sees(/^Restored to/)
    await owner.press('Close')
    // The manager tries to pay with the cart from before the restore. The device asks for a new
    // login and then says that the cart is gone, so this sale must not show up in the books below.
    await manager.press('Quick Pay')
    await manager.answer('Ok')
    expect(await manager.answer('Close')).toContain('log in again')
    await manager.signIn('ravi', PASSWORD)
    expect(await manager.answer('Ok')).toContain('What you had in the cart here is gone')
    // Both devices are read, since the restored figures have to replace what each of them held
    // before.
    for (const device of [owner, manager])
      expect(await booksOn(device)).toEqual({ stock: 'Stock: 8 Nos', sold: 'Rs 47.20' })
  })

  it('a waiter’s order comes out in the kitchen, and its bill at the counter', async () => {
    vi.stubEnv('LPDEST', 'Roll')
    const { shop, owner } = await openShop('restaurant', { plain: noteFault })
    await emptyShop(owner)
    await owner.openTile('Restaurant')
    await owner.press('New Table')
    // The table number 5 made here is what `openTable` looks for, on the waiter's phone and on the
    // owner's till alike.
    await fillIn(owner, { 'Enter Table No': '5' })
    await makeItem(owner, 'Mains', '5', { 'Item Name': 'Thali', 'Selling Price': '200' }, {})
    await makeEmployee(owner, 'meera', 'Waiter Profile')

    const waiter = roadDevice(await shop.openPage(PHONE), shop)
    await waiter.signIn('meera', PASSWORD)
    await waiter.openTile('Restaurant')
    await openTable(waiter)
    // The category is opened before its item, and on the phone the cart is opened before the order
    // can be sent.
    for (const name of ['New Order', 'Mains', 'Thali', /^Cart with/, 'SEND TO KITCHEN']) await waiter.press(name)
    await waiter.answer('Ok')
    const [kot] = await cups.take('Roll')
    expect(kot).toMatchObject({ width: 80, pages: [expect.stringMatching(/Table No: 5.*Thali 1/)] })

    // The owner opens the same table on the till and finds the waiter's order there to be paid:
    // 200 plus 5% is 210.
    await owner.openAddress('app.restaurant')
    await openTable(owner)
    for (const name of ['Update Order', 'More actions', 'Quick Pay']) await owner.press(name)
    await owner.answer('Ok')
    const [bill] = await cups.take('Roll')
    expect(bill).toMatchObject({
      width: 80,
      pages: [expect.stringMatching(/Table No.: 5.*Thali.*Invoice Total: 210.*CGST 5/)]
    })
  })
})

/**
 * The exact match keeps tables such as 15 or 50 from being clicked.
 */
const openTable = ({ page }: RoadDevice) => page.locator('.table-card').getByText('5', { exact: true }).click()

async function buyTen(owner: RoadDevice): Promise<void> {
  await owner.openAddress('app.suppliers')
  await owner.press('New Supplier')
  const supplier = { 'Company Name': 'Sahyadri Foods', 'First Name': 'Meena' }
  // The message is watched for from before the form is sent. `fillIn` returns only after the
  // windows have closed, and by then the message may have gone.
  await Promise.all([owner.sees('Supplier successfully created'), fillIn(owner, supplier, { State: 'Maharashtra' })])
  await owner.openAddress('app.receivings')
  await owner.scan(BARCODE)
  await owner.press(/^Quantity of/)
  await owner.type('Quantity', '10')
  await owner.keys('Enter')
  await owner.press('Make Payments')
  await owner.press('Add Supplier')
  await owner.type('Search Supplier', 'Sahyadri')
  await owner.keys('Enter')
  // This is pressed before paying; the test then takes the purchase receipt from the Counter
  // printer.
  await owner.press('Print Receipt')
  await owner.press(/^Pay/)
  await owner.press('Finish')
  await owner.answer('Ok')
  await owner.sees('Purchase Receipt')
  await owner.press('Close')
  await owner.windowsClosed()
}

async function sell(device: RoadDevice): Promise<void> {
  await device.openAddress('app.sales')
  // Waiting for the empty cart makes sure that the page has loaded and that the amount will cover
  // this one item alone.
  await device.sees('The cart is empty')
  await device.scan(BARCODE)
  await device.press('Quick Pay')
  await device.answer('Ok')
  await device.sees('Invoice Total:')
  await device.press('Close')
  await device.windowsClosed()
}

/** They are handed to the system's browser, for which `page` stands in. */
async function printedLabels(owner: RoadDevice, dataFolder: string, page: RoadDevice['page']): Promise<string> {
  await owner.openAddress('app.itemLabels')
  await owner.page.locator('.label-row').first().getByRole('checkbox').click()
  await owner.press(/^Print \d+ label/)
  await owner.answer('NO')
  const file = join(dataFolder, 'app/resourcesTemplates/barcodeTemplateToPrint.html')
  // The file is written by the desktop program, outside this page, so its appearance on disk is
  // the sign that it can be opened.
  await waitUntil('the labels are written', () => existsSync(file))
  // The page opens the print window by itself.
  await page.addInitScript(() => void (window.print = () => {}))
  await page.goto(`file://${file}`)
  // The PDF is made only once a barcode has been drawn; an earlier one could lack the labels.
  await page.locator('.label svg').first().waitFor()
  // The page size set in the label's own style sheet is kept instead of a default paper size.
  return readPdf(await page.pdf({ preferCSSPageSize: true })).text
}

async function openBackups(owner: RoadDevice): Promise<void> {
  await owner.openAddress('app.storeConfig')
  await openCard(owner, 'Backup and Restore Settings')
}

/**
 * The device catches up first, so that sales made elsewhere are counted. Both results are the
 * texts on the screen, such as "Stock: 7 Nos", and the device is left on the sales report.
 */
async function booksOn(device: RoadDevice) {
  await device.caughtUp()
  await device.openAddress('app.items')
  await device.type('Search Item', BARCODE)
  const stock = await device.page.locator('.item-card').getByText('Stock:').innerText()
  await device.openAddress('app.summaryrep')
  await device.press('Sale')
  await device.press('Submit')
  return { stock, sold: await device.page.locator('.report-totals .total dd').innerText() }
}
