/** The production screens on a device with 50,000 items. */
import type { Page } from 'playwright-core'
import type { StateName } from '../../src/core/screenStates'
import { generate } from '../../store-server/demoData'
import { openBrowserShop } from '../harness/browserShop'
import { KITCHEN } from '../harness/kitchen'
import { roadDevice } from '../harness/roadDevice'
import type { BenchRow, Measurement } from './setup/bench'
import { exposeServices } from './setup/clientInPage'
import { median } from './setup/statistics'

const ITEMS = 50_000
const RUNS = 7
const MOST_TASK_MS = 100

const measure: Measurement = async ({ page }) => {
  const { costing, bareRead, longestTask } = await page.evaluate(items => measures.costBigPlan(items), ITEMS)
  return [
    ...(await openingRows()),
    {
      figure: 'Exploding and costing 20 bills, three deep, 100 ingredients; reading their documents (ms)',
      value: costing,
      baseline: bareRead,
      limit: 2 * bareRead
    },
    { figure: 'Longest task meanwhile (ms)', value: longestTask, limit: MOST_TASK_MS }
  ]
}

export default measure

async function openingRows(): Promise<BenchRow[]> {
  const shop = await openBrowserShop({ data: 'demo' })
  try {
    const { page, signIn } = roadDevice(await shop.openPage(), shop)
    await signIn('admin')
    await exposeServices(page)
    const both = async () => [await openingTime(page, 'app.updateStock'), await openingTime(page, 'app.createBom')]
    const small = await both()
    await addItems(page)
    const big = await both()
    return ['stock update', 'bill editor'].map((name, place) => ({
      figure: `Opening the ${name} with 50,000 items; in the demonstration shop (ms)`,
      value: big[place],
      baseline: small[place],
      limit: 2 * small[place]
    }))
  } finally {
    await shop.close()
  }
}

/** Into the replica, as the replication does. */
async function addItems(page: Page): Promise<void> {
  const before = await page.evaluate(() => client.itemDataSvc.fullItemsCollection.length)
  for await (const { maindb = [] } of generate({ items: ITEMS })) {
    const documents = JSON.stringify(maindb.map(document => ({ ...document, _rev: `1-${'0'.repeat(32)}` })))
    await page.evaluate(
      text =>
        client.tendrikPouchSvc
          .getThisLocalPouchDB('maindb')!
          .bulkDocs(JSON.parse(text) as object[], { new_edits: false }),
      documents
    )
  }
  await page.waitForFunction(count => client.itemDataSvc.fullItemsCollection.length >= count, before + ITEMS, {
    timeout: 300_000
  })
}

async function openingTime(page: Page, state: StateName): Promise<number> {
  const times: number[] = []
  while (times.length < RUNS) {
    await page.evaluate(() => client.navHandler.goToRoot())
    await page.locator('.picker-cards').waitFor({ state: 'detached' })
    times.push(await page.evaluate(open, [state, KITCHEN.batter] as const))
  }
  return median(times)
}

/** Runs in the page. */
async function open([state, preparedId]: readonly [StateName, string]): Promise<number> {
  client.COMMONFUNC.setSelectedBom(client.itemDataSvc.getItemCollectionItemById(preparedId))
  const start = performance.now()
  client.navHandler.push(state)
  while (!document.querySelector('.picker-cards')?.clientHeight) await new Promise(resolve => setTimeout(resolve))
  return performance.now() - start
}
