/** A new device at a big shop: how soon it can sell, and how long the whole first copy takes. */
import type { Page } from 'playwright-core'
import type { StoredDocument } from '../../store-server/documents'
import { openBrowserShop, type BrowserShop } from '../harness/browserShop'
import type { Measurement } from './setup/bench'
import { bigShop } from './setup/bigShop'
import { exposeServices } from './setup/clientInPage'

const ITEMS = 50_000
const LONGEST_COPY_MS = 600_000

const measure: Measurement = async ({ page: barePage }) => {
  const small = await firstStart(await bigShop())
  // The bare copy runs in the benchmark's own page but reads from this shop's server, so it gets
  // the same documents. The small shop passes no such function, and its bare time of 0 is not
  // used.
  const big = await firstStart(await bigShop({ items: ITEMS }), async ({ server }) =>
    barePage.evaluate(choice => measures.writeBare(choice), {
      appName: 'retail' as const,
      serverIp: '127.0.0.1',
      port: server.port,
      tendrikServerUrl: server.url
    })
  )
  return [
    {
      figure: 'A new device at 50,000 items: to the first item that can be sold (ms)',
      value: big.firstItem,
      baseline: small.firstItem,
      limit: 2 * small.firstItem
    },
    { figure: 'Its whole first copy (ms)', value: big.wholeCopy, baseline: big.bare, limit: 1.3 * big.bare }
  ]
}

export default measure

async function firstStart(maindb: StoredDocument[], baseline = async (_shop: BrowserShop) => 0) {
  const shop = await openBrowserShop({ data: { maindb } })
  try {
    const page = await shop.openPage()
    // The waits below may last as long as the whole copy, far beyond Playwright's usual 30
    // seconds.
    page.setDefaultTimeout(LONGEST_COPY_MS)
    await shop.signIn(page)
    await exposeServices(page)
    await page.locator('.dashboard-tile', { hasText: 'Sales' }).click()
    // An item counts as soon as it has a quantity other than zero.
    const firstItem = await timeOf(page, () => client.itemDataSvc.fullItemsCollection.some(({ quantity }) => quantity))
    const wholeCopy = await timeOf(
      page,
      () => !client.tendrikPouchSvc.getThisLocalPouchDBContoller('maindb')!.isFilling()
    )
    // Closed first, so the device no longer asks the server for anything while the bare copy is
    // timed.
    await page.close()
    // The baseline needs the running server and therefore comes before the shop is closed.
    return { firstItem, wholeCopy, bare: await baseline(shop) }
  } finally {
    await shop.close()
  }
}

/** Since the page was asked for. */
async function timeOf(page: Page, isReached: () => boolean): Promise<number> {
  await page.waitForFunction(isReached, undefined, { polling: 20 })
  // The page's clock starts with its navigation, so signing in and the click on the tile are
  // included. A reload in between would start it anew.
  return page.evaluate(() => performance.now())
}
