/** The production screens on a device with 50,000 items. */
import type { Page } from 'playwright-core'
import type { StateName } from '../../src/core/screenStates'
import { openBrowserShop } from '../harness/browserShop'
import { KITCHEN } from '../harness/kitchen'
import { roadDevice } from '../harness/roadDevice'
import type { BenchRow, Measurement } from './setup/bench'
import type { BigDevice } from './setup/bigDevice'
import { exposeServices } from './setup/clientInPage'
import { median } from './setup/statistics'

/**
 * Times the costing of nested bills and the opening of two screens that show picker cards. The
 * opening times are taken twice by the same helpers, first in a freshly opened demonstration shop
 * and then on the big device, so that the small shop gives the baseline. Each opening starts from
 * the root screen and is timed inside the page. The limits are multiples of a baseline, except for
 * the longest task, which has a fixed one.
 */
const ITEMS = 50_000
const RUNS = 7
const MOST_TASK_MS = 100

const measure: Measurement = async ({ page, bigDevice }) => {
  // The function runs in the page and cannot see this module's constants, so the number of items
  // goes in as an argument.
  const { costing, bareRead, longestTask } = await page.evaluate(items => measures.costBigPlan(items), ITEMS)
  return [
    ...(await openingRows(await bigDevice())),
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

async function openingRows({ page, startWork }: BigDevice): Promise<BenchRow[]> {
  // The demonstration shop is opened, measured and closed before the work on the big device
  // starts, so the two are not measured at once.
  const small = await inDemonstrationShop()
  await startWork()
  const big = await openingTimes(page)
  // Names and times are paired by place: this order must be the one in openingTimes, or the rows
  // get each other's figures.
  return ['stock update', 'bill editor'].map((name, place) => ({
    figure: `Opening the ${name} with 50,000 items; in the demonstration shop (ms)`,
    value: big[place],
    baseline: small[place],
    limit: 2 * small[place]
  }))
}

async function inDemonstrationShop(): Promise<number[]> {
  const shop = await openBrowserShop()
  try {
    const page = await shop.openPage()
    await roadDevice(page, shop).signIn('admin')
    await exposeServices(page)
    return await openingTimes(page)
  } finally {
    await shop.close()
  }
}

const openingTimes = async (page: Page) => [
  await openingTime(page, 'app.updateStock'),
  await openingTime(page, 'app.createBom')
]

async function openingTime(page: Page, state: StateName): Promise<number> {
  const times: number[] = []
  while (times.length < RUNS) {
    // The cards of the last run must be gone before the next one. Otherwise open would find them
    // at once and return almost no time.
    await page.evaluate(() => client.navHandler.goToRoot())
    await page.locator('.picker-cards').waitFor({ state: 'detached' })
    times.push(await page.evaluate(open, [state, KITCHEN.batter] as const))
  }
  // Of seven times the fourth in size counts, so one slow run does not move the figure.
  return median(times)
}

/** Runs in the page. */
async function open([state, preparedId]: readonly [StateName, string]): Promise<number> {
  // The bill is chosen before the clock starts, so that only the opening is timed.
  client.COMMONFUNC.setSelectedBom(client.itemDataSvc.getItemCollectionItemById(preparedId))
  const start = performance.now()
  client.navHandler.push(state)
  // A missing element gives undefined and one without layout gives 0, so both keep the loop
  // waiting. Reading the height forces the layout into the time, and the timer gives the page its
  // turn to draw.
  while (!document.querySelector('.picker-cards')?.clientHeight) await new Promise(resolve => setTimeout(resolve))
  return performance.now() - start
}
