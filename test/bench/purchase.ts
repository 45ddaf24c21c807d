/** Receiving goods at full speed: the built client and the stand-in, with the goods and the past sales of a big shop. */
import type { Page } from 'playwright-core'
import type { ItemDocument, StoredDocument } from '../../store-server/documents'
import type { StoreServer } from '../../store-server/storeServer'
import { codeToScan } from '../harness/scannedGoods'
import type { BenchRow, Measurement } from './setup/bench'
import { drawingAfter, scan } from './setup/drawing'
import { median } from './setup/statistics'

/**
 * Scans the same goods into a sale and then into a purchase on one device, so that the sale gives
 * the baseline for the purchase. A second figure needs no screen: it posts serial numbers straight
 * to the store server and compares the slowest check with one read of the whole stock. The check
 * is finished before the device starts its work, and the scans run one at a time.
 */
const SCANS = 40
const CHECKED_NUMBERS = 100

const measure: Measurement = async ({ bigDevice }) => {
  const { shop, page, documents, startWork } = await bigDevice()
  // Documents that are not bought at once, or that have no code, become an empty list and drop
  // out. The first 40 codes of the rest are used.
  const codes = documents.flatMap(document => (isBoughtAtOnce(document) && codeToScan(document)) || []).slice(0, SCANS)
  const check = await checkOfNumbers(shop.server)
  await startWork()
  await page.locator('.dashboard-tile', { hasText: 'Sales' }).click()
  // The scans may begin only when the search field has the focus, which the screen sets some time
  // after the click.
  await page.waitForFunction(() => document.activeElement?.closest('.search-field'))
  // Both screens get the same codes in the same order, so a difference between the medians comes
  // from the screen and not from the goods.
  const inSale = await scanAll(page, codes)
  await page.evaluate(() => void (location.hash = '/app/receivings'))
  await page.getByPlaceholder('Search By All').focus()
  const figure = 'From a scan to the line in the purchase cart, median; in a sale (ms)'
  return [{ figure, value: await scanAll(page, codes), baseline: inSale, limit: 60 }, check]
}

export default measure

/**
 * A document without info passes as well, because both flags are then undefined. Whether it can be
 * scanned is left to codeToScan.
 */
function isBoughtAtOnce(document: StoredDocument): boolean {
  const { info } = document as Partial<ItemDocument>
  return !info?.multipleUnits && !info?.hasVariants
}

async function scanAll(page: Page, codes: string[]): Promise<number> {
  const times: number[] = []
  for (const code of codes) {
    // A hand needs longer for the next item than the store server for the tax step of the last.
    await page.waitForTimeout(150)
    times.push((await drawingAfter(page, () => scan(page, code))).sincePress)
  }
  return median(times)
}

async function checkOfNumbers({ databases, url }: StoreServer): Promise<BenchRow> {
  // The login goes out with an empty session header. Its reply brings the session that the checks
  // then send.
  const post = (key: string, body: object, mappsessionid = '') =>
    fetch(`${url}/${key}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json', mappsessionid },
      body: JSON.stringify(body)
    }).then(reply => reply.json() as Promise<{ sessionID?: string }>)
  const { sessionID } = await post('login/loginRestApi', { username: 'admin', password: 'admin' })
  const check = (number: number) => post('items/validateUniqueDetails', { uids: [`NEW-${number}`] }, sessionID)
  const range = { startkey: 'inventory_', endkey: 'inventory_z', include_docs: true }
  // The range takes the ids from "inventory_" to "inventory_z", and include_docs makes it read the
  // documents themselves and not just their keys.
  const baseline = await timeOf(() => databases.maindb.allDocs(range))
  // The first check makes the index.
  await check(0)
  const times: number[] = []
  // The length is read before the new time is pushed, so the numbers run from NEW-0 to NEW-99.
  // NEW-0 was already asked once, untimed; the others are new to the server.
  while (times.length < CHECKED_NUMBERS) times.push(await timeOf(() => check(times.length)))
  return {
    figure: "The stand-in's check of a serial number, worst of 100; reading all stock (ms)",
    value: Math.max(...times),
    baseline,
    limit: 50
  }
}

/**
 * A rejected call passes its error on and gives no time, so a failure cannot count as a quick run.
 */
async function timeOf(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now()
  await work()
  return performance.now() - start
}
