/** The items screen of a big shop: a new item, the details of a much moved one, labels for the whole catalogue. */
import type { Page } from 'playwright-core'
import { demoSettings } from '../../store-server/demoData/settings'
import type { InventoryDocument, ItemDocument, StoredDocument } from '../../store-server/documents'
import { openBrowserShop } from '../harness/browserShop'
import { roadDevice, type RoadDevice } from '../harness/roadDevice'
import type { Measurement } from './setup/bench'
import { bigShop } from './setup/bigShop'
import { exposeServices } from './setup/clientInPage'
import { median } from './setup/statistics'

const ITEMS = 50_000
const MOVEMENTS = 2000
const RUNS = 7
const LONG_WAIT_MS = 600_000

const measure: Measurement = async () => {
  const inDemoShop = await atItems(await bigShop(0), newItemTime)
  const maindb = await bigShop(ITEMS)
  const moved = withManyMovements(maindb)
  return atItems(maindb, async keeper => {
    const newItem = await newItemTime(keeper)
    const details = await detailsTimes(keeper, moved)
    const labels = await labelTimes(keeper)
    return [
      {
        figure: 'From Submit to the new item’s card, median (ms)',
        value: newItem,
        baseline: inDemoShop,
        limit: 2 * inDemoShop
      },
      { figure: 'From "View" to the details of an item with 2,000 movements, median (ms)', ...details, limit: 100 },
      {
        figure: 'Labels: selecting the whole catalogue (ms)',
        value: labels.all,
        baseline: labels.bare,
        limit: 1.5 * labels.bare
      },
      { figure: 'The longest task meanwhile; 0 is under 50 (ms)', value: labels.longestTask, limit: 100 }
    ]
  })
}

export default measure

async function atItems<Result>(
  maindb: StoredDocument[],
  work: (keeper: RoadDevice) => Promise<Result>
): Promise<Result> {
  const shop = await openBrowserShop({ data: { maindb, coredb: [demoSettings()] } })
  try {
    const page = await shop.openPage()
    await shop.signIn(page)
    await exposeServices(page)
    const count = maindb.filter(({ _id }) => _id.startsWith('item_')).length
    const isReady = (count: number) =>
      client.itemDataSvc.fullItemsCollection.length >= count &&
      !client.pouchPreChangesHelper.areListsComing() &&
      !document.body.innerText.includes('Preparing')
    await page.waitForFunction(isReady, count, { timeout: LONG_WAIT_MS, polling: 1000 })
    const keeper = roadDevice(page, shop)
    await keeper.openTile('Items')
    return await work(keeper)
  } finally {
    await shop.close()
  }
}

function withManyMovements(maindb: StoredDocument[]): ItemDocument {
  const inventory = maindb.find(({ _id }) => _id === 'inventory_1') as InventoryDocument
  const [first] = Object.values(inventory.transactions)
  for (let at = 0; at < MOVEMENTS; at++)
    inventory.transactions[`count_${at}`] = { ...first, trans_date: Number(first.trans_date) + at, trans_inventory: 0 }
  return maindb.find(({ _id }) => _id === 'item_1') as ItemDocument
}

/** From the click on the last button with this text until a frame has been drawn with the other text in the selector. */
function untilDrawn(page: Page, button: string, selector: string, text: string): Promise<number> {
  return page.evaluate(
    async ([button, selector, text]) => {
      const pressed = [...document.querySelectorAll('button')].findLast(({ innerText }) => innerText === button)
      const start = performance.now()
      pressed!.click()
      while (!document.querySelector(selector)?.textContent?.includes(text)) await new Promise(requestAnimationFrame)
      await new Promise(resolve => setTimeout(resolve))
      return performance.now() - start
    },
    [button, selector, text]
  )
}

const windowClosed = (page: Page) => page.locator('.q-dialog').waitFor({ state: 'detached' })

async function newItemTime(keeper: RoadDevice): Promise<number> {
  const times: number[] = []
  await keeper.type('Search Item', 'Benchmark')
  for (let run = 0; run < RUNS; run++) {
    await keeper.press('Items menu')
    await keeper.press('New Item')
    await keeper.type('Item Name', `Benchmark ${run}`)
    await keeper.choose('Category', 'Bakery')
    times.push(await untilDrawn(keeper.page, 'Submit', '.card-grid', `Benchmark ${run}`))
    await windowClosed(keeper.page)
  }
  return median(times)
}

async function detailsTimes({ page, ...keeper }: RoadDevice, { _id, item_id, info }: ItemDocument) {
  const times: number[] = []
  const bare: number[] = []
  await keeper.type('Search Item', info.item_number)
  await keeper.sees(info.name)
  for (let run = 0; run < RUNS; run++) {
    times.push(await untilDrawn(page, 'View', '.modal-view', 'STOCK DETAILS'))
    await keeper.press('Close')
    await windowClosed(page)
    bare.push(await bareRead(page, [[_id, `inventory_${item_id}`]]))
  }
  return { value: median(times), baseline: median(bare) }
}

function bareRead(page: Page, chunks: string[][]): Promise<number> {
  return page.evaluate(async chunks => {
    const maindb = client.tendrikPouchSvc.getThisLocalPouchDBContoller('maindb')!.localPouchDB
    const start = performance.now()
    for (const keys of chunks) await maindb.allDocs({ keys, include_docs: true })
    return performance.now() - start
  }, chunks)
}

async function labelTimes({ page, ...keeper }: RoadDevice) {
  const ids = await page.evaluate(() => client.itemDataSvc.fullItemsCollection.map(({ id }) => id))
  const chunks = Array.from({ length: Math.ceil(ids.length / 1000) }, (_, at) =>
    ids.slice(at * 1000, (at + 1) * 1000).flatMap(id => [`item_${id}`, `inventory_${id}`])
  )
  const bare = await bareRead(page, chunks)
  await keeper.openAddress('app.itemLabels')
  await page.locator('.label-row').first().waitFor()
  const tasks = await page.evaluateHandle(() => {
    const durations: number[] = []
    new PerformanceObserver(list => durations.push(...list.getEntries().map(({ duration }) => duration))).observe({
      type: 'longtask'
    })
    return durations
  })
  const all = await untilDrawn(page, 'Select All', '.label-row .q-checkbox[aria-checked=true]', '')
  return { all, bare, longestTask: Math.max(0, ...(await tasks.jsonValue())) }
}
