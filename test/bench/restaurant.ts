/** A full house: 200 tables with 600 KOTs, a waiter and the counter. */
import type { Page } from 'playwright-core'
import { demoDocuments } from '../../store-server/demoData'
import { demoRestaurant } from '../../store-server/demoData/restaurant'
import { seat, type Party } from '../../store-server/demoData/restaurant/diningRoom'
import { menuDocuments } from '../../store-server/demoData/restaurant/menuDocuments'
import { restaurantSettings } from '../../store-server/demoData/restaurant/settings'
import { newTable, type TableDocument } from '../../store-server/restaurant/tables'
import { openBrowserShop, type BrowserShop } from '../harness/browserShop'
import { roadDevice, type RoadDevice } from '../harness/roadDevice'
import { codeToScan } from '../harness/scannedGoods'
import type { Measurement } from './setup/bench'
import { drawingAfter, scan } from './setup/drawing'
import { median } from './setup/statistics'

/**
 * Measures a restaurant with all its tables taken, on two devices of one shop: the waiter sends
 * orders and the counter shows the tables. A change is watched on the counter's card while it is
 * caused on the waiter's device or in the server's database. Times across devices use the wall
 * clock, times within one page its own timer. The steps build on each other: the counter must show
 * the tables before changes are watched, and the timers must be marked before single changes are
 * timed. A scan in a retail shop, taken beforehand, is the baseline for a tap.
 */
const TABLES = Array.from({ length: 200 }, (_, place) => String(101 + place))
const KOT = { 'Butter Chicken': 1, 'Garlic Naan': 2, 'Masala Tea': 2 }
/**
 * An odd number, so the median is one of the measured times. The bare copies and the KOTs both use
 * the first nine tables.
 */
const KOTS_SENT = 9
const TAPS = 30

const measure: Measurement = async () => {
  // This opens and closes a shop of its own, before the restaurant exists, so the two do not share
  // the machine.
  const retailScan = await retailScanTime()
  const shop = await openBrowserShop({ appType: 'restaurant', data: await fullHouse() })
  try {
    const [waiter, counter] = [await signedIn(shop, 'waiter'), await signedIn(shop, 'counter')]
    await waiter.openTile('Restaurant')
    // Besides giving a time, this leaves the counter on the screen with the table cards, which the
    // later steps watch.
    const allCards = await openTables(counter.page)
    const bare = await timesOf(TABLES.slice(0, KOTS_SENT), number => replicateBare(shop, counter, number))
    const kots = await timesOf(TABLES.slice(0, KOTS_SENT), number => sendKot(waiter, counter.page, number))
    // The order stays open, so the taps that follow all raise the count of one dish in the same
    // order.
    await beginOrder(waiter, TABLES[0])
    const dish = waiter.page.locator('.sale-card', { hasText: 'Kulfi' })
    // The zeros carry no meaning; the array only sets the number of taps.
    const taps = await timesOf(
      Array(TAPS).fill(0),
      async () => (await drawingAfter(waiter.page, () => dish.click())).sincePress
    )
    // Must come before the changes: changeTable counts from the last mark. Without any mark
    // nextChange falls back to 0 and would give the time since the page was loaded.
    await counter.page.evaluate(markTimers)
    const changes = await timesOf(TABLES, number => changeTable(shop, counter.page, number))
    return [
      {
        figure: 'From OK on "Send Kot" to the changed card on another device, median (ms)',
        value: median(kots),
        baseline: median(bare),
        limit: median(bare) + 100
      },
      {
        figure: 'One changed table drawn, worst of 200 (ms)',
        value: Math.max(...changes),
        baseline: allCards,
        limit: 16
      },
      {
        figure: 'From a tap on a dish to the new count, median (ms)',
        value: median(taps),
        baseline: retailScan,
        limit: 50
      }
    ]
  } finally {
    await shop.close()
  }
}

export default measure

async function fullHouse() {
  const [menu, tables] = [menuDocuments(), TABLES.map(number => newTable(number))]
  // Each party gets the same KOT three times, which makes 600 for the 200 tables.
  const parties = TABLES.map((number): Party => [number, 2, 30, KOT, KOT, KOT])
  const kots = await seat(parties, tables, menu, restaurantSettings())
  // Only maindb is replaced, by the menu, the tables and their KOTs. The other databases of the
  // demonstration restaurant stay as they are.
  return { ...(await demoRestaurant.documents()), maindb: [...menu, ...tables, ...kots] }
}

async function signedIn(shop: BrowserShop, user: string): Promise<RoadDevice> {
  const device = roadDevice(await shop.openPage(), shop)
  await device.signIn(user)
  return device
}

/**
 * The cases run strictly one after the other, since they share pages and would disturb each
 * other's times.
 */
async function timesOf<Case>(cases: Case[], time: (one: Case) => Promise<number>): Promise<number[]> {
  const times: number[] = []
  for (const one of cases) times.push(await time(one))
  return times
}

async function retailScanTime(): Promise<number> {
  const data = await demoDocuments()
  // As many codes as there are taps, so both medians rest on 30 times.
  const codes = data.maindb!.flatMap(document => codeToScan(document) ?? []).slice(0, TAPS)
  const shop = await openBrowserShop({ data })
  try {
    const { page, ...till } = await signedIn(shop, 'cashier')
    await till.openTile('Sales')
    return median(await timesOf(codes, async code => (await drawingAfter(page, () => scan(page, code))).sincePress))
  } finally {
    await shop.close()
  }
}

/**
 * Cards are found by place and not by their text. This holds as long as the screen lists the
 * tables in the order of TABLES: "103" is the third card.
 */
const card = (page: Page, number: string) => page.locator('.table-card').nth(TABLES.indexOf(number))

function openTables(page: Page): Promise<number> {
  // Click and clock are both in the page, so the way between this process and the browser is not
  // counted.
  return page.locator('.dashboard-tile', { hasText: 'Restaurant' }).evaluate(async (tile: HTMLElement) => {
    const start = performance.now()
    tile.click()
    while (!document.querySelector('.table-card')?.clientHeight) await new Promise(resolve => setTimeout(resolve))
    return performance.now() - start
  })
}

async function replicateBare(shop: BrowserShop, device: RoadDevice, number: string): Promise<number> {
  // The feed has to listen before the document is written. evaluateHandle would wait for a bare
  // promise, so the promise is wrapped in an object and awaited only after the write.
  const waiting = await (
    await device.services()
  ).evaluateHandle(({ tendrikPouchSvc }) => {
    const feed = tendrikPouchSvc.getThisLocalPouchDB('maindb')!.changes({ since: 'now', live: true })
    return { at: new Promise<number>(resolve => void feed.on('change', () => (resolve(Date.now()), feed.cancel()))) }
  })
  // As KOTs do, it finds the replication at rest.
  await device.page.waitForTimeout(500)
  // Date.now() is used on both sides, because performance.now() counts from a different start in
  // this process and in the page.
  const start = Date.now()
  await shop.server.databases.maindb.put({ _id: `bare_${number}` })
  return (await waiting.evaluate(({ at }) => at)) - start
}

/**
 * Leaves the waiter's device at the desserts of a new order, where both the taps and sendKot find
 * "Kulfi".
 */
async function beginOrder(waiter: RoadDevice, number: string): Promise<void> {
  await card(waiter.page, number).click()
  await waiter.press('New Order')
  await waiter.press('Desserts')
}

/** `at`: by the clock that both devices share. `sinceTimer`: the script and layout that the change took. */
function nextChange(page: Page, number: string) {
  // Returns as soon as the card is being watched. The caller then causes the change and awaits
  // drawn, which is wrapped in an object so that evaluateHandle does not wait for it.
  return card(page, number)
    .locator('.table-facts')
    .evaluateHandle(facts => ({
      drawn: new Promise<{ at: number; sinceTimer: number }>(resolve => {
        // The observer stops at the first change, so later ones cannot count. Reading the height
        // before the clock forces the layout into the time.
        const observer = new MutationObserver(() => {
          observer.disconnect()
          void facts.clientHeight
          const timer = performance.getEntriesByName('timer').at(-1)
          resolve({ at: Date.now(), sinceTimer: performance.now() - (timer?.startTime ?? 0) })
        })
        // The options cover both replaced elements and text that changes within an existing node.
        observer.observe(facts, { subtree: true, childList: true, characterData: true })
      })
    }))
}

async function sendKot(waiter: RoadDevice, other: Page, number: string): Promise<number> {
  await beginOrder(waiter, number)
  await waiter.press('Kulfi')
  await waiter.press('SEND TO KITCHEN')
  // Watching starts when just the OK is left to press, so changes of the card while the order is
  // prepared are not taken for the KOT.
  const change = await nextChange(other, number)
  // The same pause as in replicateBare, so that the figure and its baseline start from the same
  // rest.
  await waiter.page.waitForTimeout(500)
  const start = await waiter.page.locator('.popup-positive').evaluate((ok: HTMLElement) => (ok.click(), Date.now()))
  return (await change.evaluate(({ drawn }) => drawn)).at - start
}

/** Runs in the page. Changes of documents reach the screens from a timer: drawing begins with it. */
function markTimers(): void {
  // The original function is kept first. If the replacement looked up window.setTimeout, it would
  // call itself without end.
  const start = window.setTimeout.bind(window)
  Reflect.set(window, 'setTimeout', (run: () => void, delay?: number) =>
    start(() => (performance.mark('timer'), run()), delay)
  )
}

async function changeTable(shop: BrowserShop, page: Page, number: string): Promise<number> {
  // Scrolling comes before the watching, so its work is not part of the measured change.
  await card(page, number).scrollIntoViewIfNeeded()
  const change = await nextChange(page, number)
  // The document is read and written back whole, because a put needs the current revision that get
  // delivers.
  const table = await shop.server.databases.maindb.get<TableDocument>(`table_${number}`)
  table.orders[0].guests = 5
  await shop.server.databases.maindb.put(table)
  return (await change.evaluate(({ drawn }) => drawn)).sinceTimer
}
