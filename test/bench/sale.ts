/** The till at full speed: the built client, with the goods of a big shop on the device. */
import type { Browser, Page } from 'playwright-core'
import { codeToScan } from '../harness/scannedGoods'
import type { BenchRow, Measurement } from './setup/bench'
import { drawingAfter, scan } from './setup/drawing'
import { median } from './setup/statistics'

/**
 * Drives the till as fast as a cashier could: a whole sale, single scans, the same with a slowed
 * processor, and changes to a long cart. A bare page with one field and one request is measured
 * the same way, to show what the browser alone costs. The steps share one page and one supply of
 * codes, and the cart grows from step to step, so their order decides how long it is at each
 * figure.
 */
const SCANS = 50
const MANY_LINES = 200

const measure: Measurement = async ({ bigDevice, browser, emptyVuePage }) => {
  // Finished, and its page closed, before the big device is asked for.
  const bare = await onBarePage(browser, emptyVuePage)
  const { page, documents, startWork } = await bigDevice()
  const codes = documents.flatMap(document => codeToScan(document) ?? [])
  await startWork()
  await openEmptyTill(page)

  // splice takes the codes out of the list, so no later step scans the same place of it again. All
  // steps together need 255: 5, 50, 50 and 150.
  const wholeSale = await sell(page, codes.splice(0, 5))
  const scans = await scanAll(page, codes.splice(0, SCANS))
  // A long cart costs more than a short one: both figures are of the same lengths.
  await openEmptyTill(page)
  const slowScans = await onSlowDevice(page, codes.splice(0, SCANS))
  // Fills the cart from 50 lines to 200 at full speed. The times are not used.
  await scanAll(page, codes.splice(0, MANY_LINES - SCANS))
  const answers: number[] = []
  // Every tenth line is raised by one, from the first to the 191st, which makes 20 answers spread
  // over the whole cart.
  for (let line = 0; line < MANY_LINES; line += 10) {
    // Counted from the answer and not from the press, so the figure holds the work of the client
    // without the wait for the server.
    answers.push(
      (await drawingAfter(page, () => page.locator('.line-stepper button:last-child').nth(line).click())).sinceAnswer
    )
  }
  return [
    { figure: 'From a scan to the line in the cart, median (ms)', value: median(scans), limit: 50 },
    {
      figure: 'The same with the processor slowed four times (ms)',
      value: median(slowScans),
      baseline: median(scans),
      limit: 100
    },
    bare,
    { figure: 'From a scan to the line in the cart, worst (ms)', value: Math.max(...scans), limit: 100 },
    {
      figure: 'One answer applied to a cart of 200 lines and drawn, worst (ms)',
      value: Math.max(...answers),
      limit: 50
    },
    { figure: 'A whole sale: 5 scans, quick pay, next empty cart (ms)', value: wholeSale, limit: 3000 }
  ]
}

export default measure

/** The store server gives a device its open cart back, also that of an earlier measurement. */
async function openEmptyTill(page: Page): Promise<void> {
  // The cart is cancelled on the server before the till is opened; in the other order the screen
  // could still receive the old lines.
  await page.evaluate(async () => {
    await client.salesServerApis.cancelSalesApi()
    client.navHandler.setRootAndGo('app.permitted_modules')
  })
  await page.locator('.dashboard-tile', { hasText: 'Sales' }).click()
  await page.getByText('The cart is empty').waitFor()
  // An empty cart is not enough: the field must have the focus before the first code is scanned.
  await page.waitForFunction(() => document.activeElement?.closest('.search-field'))
}

async function scanAll(page: Page, codes: string[]): Promise<number[]> {
  const times: number[] = []
  for (const code of codes) times.push((await drawingAfter(page, () => scan(page, code))).sincePress)
  return times
}

/** As on a cheap tablet. */
async function onSlowDevice(page: Page, codes: string[]): Promise<number[]> {
  const device = await page.context().newCDPSession(page)
  // The rate stays on the page until it is set again.
  await device.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const times = await scanAll(page, codes)
  // Back to full speed, because the page is used further: the long cart is filled and its answers
  // are timed on it.
  await device.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  return times
}

/** What the slowing does to the browser's own share of a scan. */
async function onBarePage(browser: Browser, address: string): Promise<BenchRow> {
  const page = await browser.newPage()
  try {
    await page.goto(address)
    await page.evaluate(makeBareTill)
    const codes = Array<string>(30).fill('8901234567890')
    // The quick run comes first and is the baseline; the slowed one follows on the same page with
    // the same codes.
    const baseline = median(await scanAll(page, codes))
    const figure = 'A bare page with one field, one call and a list, slowed four times; unslowed (ms)'
    // Without a limit the row counts as reached. It is there for comparison and cannot fail the
    // run.
    return { figure, value: median(await onSlowDevice(page, codes)), baseline }
  } finally {
    await page.close()
  }
}

/** Runs in the page. */
function makeBareTill(): void {
  // The list has the class of the real cart, as sell uses it.
  document.body.innerHTML = '<input><ul class="cart-lines"></ul>'
  const [field, lines] = [document.querySelector('input')!, document.querySelector('ul')!]
  field.focus()
  // The change event comes when an edited field is confirmed, not with each character. The text
  // goes into the line before the field is emptied for the next code.
  field.addEventListener('change', () => {
    const line = Object.assign(document.createElement('li'), { textContent: field.value })
    field.value = ''
    // "no-store" makes each scan a real request past the cache. The line is added only after the
    // answer, so that a scan here includes a round trip.
    void fetch(location.href, { cache: 'no-store' })
      .then(answer => answer.text())
      .then(() => lines.append(line))
  })
}

async function sell(page: Page, codes: string[]): Promise<number> {
  const start = performance.now()
  // The codes follow each other without waiting for their lines. The wait below is for the fifth
  // line, so each code must give a line of its own.
  for (const code of codes) await scan(page, code)
  await page
    .locator('.cart-lines li')
    .nth(codes.length - 1)
    .waitFor()
  await page.getByRole('button', { name: 'Quick Pay' }).click()
  await page.getByRole('button', { name: 'Ok', exact: true }).click()
  await page.getByText('Sales Receipt').waitFor()
  // The sale ends only when the receipt is closed, the next cart is empty and the field is ready
  // again, so the time covers all that a cashier waits for.
  await page.keyboard.press('Escape')
  await page.getByText('The cart is empty').waitFor()
  await page.waitForFunction(() => document.activeElement?.closest('.search-field'))
  return performance.now() - start
}
