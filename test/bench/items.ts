/** The items screen of a big shop: a new item, the details of a much moved one, labels for the whole catalogue. */
import type { Page } from 'playwright-core'
import type { InventoryDocument, ItemDocument } from '../../store-server/documents'
import type { StoreServer } from '../../store-server/storeServer'
import { openBrowserShop } from '../harness/browserShop'
import { roadDevice, type RoadDevice } from '../harness/roadDevice'
import type { Measurement } from './setup/bench'
import { median } from './setup/statistics'
import { timed } from './setup/timed'

const MOVEMENTS = 2000
const RUNS = 7
/**
 * Passed into the page by untilDrawn, whose inner function cannot see the constants of this
 * module.
 */
const LONGEST_WAIT_MS = 60_000
/** No two items of a shop have one name, and a figure that is missed is taken again in the same shop. */
let namesGiven = 0

const measure: Measurement = async ({ bigDevice }) => {
  // The small shop is measured and closed before the big one is asked for, so the two do not
  // compete.
  const inDemoShop = await newItemInDemoShop()
  const { shop, page, startWork } = await bigDevice()
  // The movements are on the server before the work at the device starts, so they are not written
  // during a measurement.
  const moved = await withManyMovements(shop.server)
  await startWork()
  const keeper = roadDevice(page, shop)
  await keeper.openTile('Items')
  // The three measurements share one page and leave it on different screens, so they run in this
  // order and never together.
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
}

export default measure

async function newItemInDemoShop(): Promise<number> {
  const shop = await openBrowserShop()
  try {
    const keeper = roadDevice(await shop.openPage(), shop)
    await keeper.signIn('admin')
    await keeper.openTile('Items')
    return await newItemTime(keeper)
  } finally {
    await shop.close()
  }
}

async function withManyMovements({ databases: { maindb } }: StoreServer): Promise<ItemDocument> {
  const inventory = await maindb.get<InventoryDocument>('inventory_1')
  const [first] = Object.values(inventory.transactions)
  // Each copy has its own key and a date one higher than the last: a first date of 1000 gives
  // count_5 the date 1005. An amount of 0 leaves the sum of the movements as it was.
  for (let at = 0; at < MOVEMENTS; at++)
    inventory.transactions[`count_${at}`] = { ...first, trans_date: Number(first.trans_date) + at, trans_inventory: 0 }
  // The document still carries the revision it was read with; a write by others in between would
  // make this one fail as a conflict.
  await maindb.put(inventory)
  return maindb.get<ItemDocument>('item_1')
}

/** From the click on the last button with this text until a frame has been drawn with the other text in the selector. */
function untilDrawn(page: Page, button: string, selector: string, text: string): Promise<number> {
  return page.evaluate(
    async ({ button, selector, text, longest }) => {
      // The last match is taken because a dialog is usually added behind the screen it covers, and
      // both may have a button with this text.
      const pressed = [...document.querySelectorAll('button')].findLast(({ innerText }) => innerText === button)
      const start = performance.now()
      pressed!.click()
      // Only the first element that matches the selector is read, once per frame.
      while (!document.querySelector(selector)?.textContent?.includes(text)) {
        // Without this check a text that stays away would keep the loop running in the page.
        if (performance.now() - start > longest) throw new Error(`"${text}" has not come behind "${button}"`)
        await new Promise(requestAnimationFrame)
      }
      // The loop ends inside a frame callback, before the paint; the timer lets that frame be
      // drawn first.
      await new Promise(resolve => setTimeout(resolve))
      return performance.now() - start
    },
    { button, selector, text, longest: LONGEST_WAIT_MS }
  )
}

const windowClosed = (page: Page) => page.locator('.q-dialog').waitFor({ state: 'detached' })

async function newItemTime(keeper: RoadDevice): Promise<number> {
  const times: number[] = []
  // The search text stays for all runs, so each new item has to appear among the cards that match
  // it.
  await keeper.type('Search Item', 'Benchmark')
  for (let run = 0; run < RUNS; run++) {
    // The count goes on across shops: the demo shop gets 1 to 7, the big one then 8 to 14. As
    // numbers only rise, no earlier name contains a later one, and an old card cannot end the
    // wait.
    const name = `Benchmark ${++namesGiven}`
    await keeper.press('Items menu')
    await keeper.press('New Item')
    await keeper.type('Item Name', name)
    await keeper.choose('Category', 'Bakery')
    await keeper.type('Selling Price', '10')
    times.push(await untilDrawn(keeper.page, 'Submit', '.card-grid', name))
    // The next run presses buttons of the screen below, which an open window would cover.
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
    // The baseline reads the same two documents, the item and its inventory, straight from the
    // local database once the window is gone.
    bare.push(await bareRead(page, [[_id, `inventory_${item_id}`]]))
  }
  return { value: median(times), baseline: median(bare) }
}

function bareRead(page: Page, chunks: string[][]): Promise<number> {
  // The clock runs inside the page, so the way between this program and the browser is not
  // counted.
  return page.evaluate(async chunks => {
    const maindb = client.tendrikPouchSvc.getThisLocalPouchDBContoller('maindb')!.localPouchDB
    const start = performance.now()
    for (const keys of chunks) await maindb.allDocs({ keys, include_docs: true })
    return performance.now() - start
  }, chunks)
}

async function labelTimes({ page, ...keeper }: RoadDevice) {
  const ids = await page.evaluate(() => client.itemDataSvc.fullItemsCollection.map(({ id }) => id))
  // Each chunk covers up to 1,000 items and so up to 2,000 keys: 2,500 items make three chunks,
  // the last with 1,000 keys.
  const chunks = Array.from({ length: Math.ceil(ids.length / 1000) }, (_, at) =>
    ids.slice(at * 1000, (at + 1) * 1000).flatMap(id => [`item_${id}`, `inventory_${id}`])
  )
  // Read before the labels screen opens, so that its own loading does not disturb the baseline.
  const bare = await bareRead(page, chunks)
  await keeper.openAddress('app.itemLabels')
  await page.locator('.label-row').first().waitFor()
  // Set inside the callback, because the result of timed is used for the longest task only.
  let all = 0
  const { longestTask } = await timed(page, async () => {
    // The first label row with a ticked box ends the wait.
    all = await untilDrawn(page, 'Select All', '.label-row .q-checkbox[aria-checked=true]', '')
  })
  return { all, bare, longestTask }
}
