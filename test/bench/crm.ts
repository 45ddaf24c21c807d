/** The CRM of a shop with 20,000 customers, in the whole client. */
import type { JSHandle, Page } from 'playwright-core'
import type { Services } from '../../src/core/services'
import { demoDocuments, generate } from '../../store-server/demoData'
import { giveSpecialDays } from '../../store-server/demoData/promotions'
import type { CustomerDocument } from '../../store-server/documents'
import { openBrowserShop } from '../harness/browserShop'
import { roadDevice } from '../harness/roadDevice'
import type { BenchRow, Measurement } from './setup/bench'
import { untilIndexIsRead } from './setup/bigDevice'
import { exposeServices } from './setup/clientInPage'
import { median } from './setup/statistics'

const CUSTOMERS = 20_000
const DND_NUMBERS = 5000
const KEYS = 1000
const LONGEST_TASK_MS = 100

/**
 * Takes the baselines first, on the same device and data, and then walks through the CRM as a user
 * would. Each step starts from the screen that the previous one left, so steps can't be moved or
 * dropped singly.
 */
const measure: Measurement = async () => {
  const { data, customers, numberArr } = await crowdedShop()
  const shop = await openBrowserShop({ data })
  try {
    const device = roadDevice(await shop.openPage(), shop)
    const { page } = device
    await shop.signIn(page, 'manager')
    const services = await device.services()
    // Waits up to five minutes for the lists to be complete, or their loading would run into the
    // measurements.
    await page.waitForFunction(all => !all.pouchPreChangesHelper.areListsComing(), services, { timeout: 300_000 })
    // A new device reads the whole shop for it, and would do so in the midst of a measurement.
    await exposeServices(page)
    await untilIndexIsRead(page)
    // Measuring the memory drops compiled code. It comes before the campaign screen opens, and so before its baseline too.
    await heapMb(page)
    const bare = await baselines(services, numberArr)
    const post = await barePost(services, customers)
    await device.caughtUp()
    // The handle keeps the array in the page, where the observer goes on adding to it. It is read
    // once, after the last step.
    const tasks = await page.evaluateHandle(watchTasks)
    const rows: BenchRow[] = []
    // Playwright sends `timeUntil` to the page as source text, so that function can use only its
    // argument and what the browser has.
    const timed = async (figure: string, press: string, until: string, baseline: number, limit: number) =>
      rows.push({ figure: `${figure} (ms)`, value: await page.evaluate(timeUntil, { press, until }), baseline, limit })

    // Opens the CRM once and leaves it again, so the dashboard timed below isn't on its first
    // opening. The way back to the home screen serves as its baseline.
    await device.openTile('CRM')
    await page.getByRole('button', { name: 'Back', exact: true }).waitFor()
    const home = await page.evaluate(timeUntil, { press: 'Back', until: 'Item Management' })
    await timed('The CRM dashboard, usable', 'CRM', 'DND Numbers', home, 150)
    await timed('5,000 DND numbers with their names', 'DND Numbers', numberArr[0], bare.dnd, 200)
    await device.press('Back')
    const before = await heapMb(page)
    await timed('The campaign screen with its customers', 'Advanced Campaign', 'recipients', bare.read, 1.3 * bare.read)
    await page.waitForTimeout(1000)
    // The difference between the heap before the screen opened and a second after it was drawn,
    // both after a garbage collection.
    rows.push({ figure: 'Memory that it takes (MB)', value: (await heapMb(page)) - before, limit: 60 })
    const keys = await page.getByLabel('Tags :').evaluate(typeNames, KEYS)
    rows.push({
      figure: 'A key in "Tags :", worst of 1,000 (ms)',
      value: Math.max(...keys),
      baseline: bare.filter,
      limit: 16
    })
    rows.push({ figure: 'The same, median (ms)', value: median(keys), baseline: bare.filter })
    // Nobody is chosen after this, so the full count of recipients can only come from pressing
    // "Check All".
    await device.press('Uncheck All')
    await timed('"Check All", drawn', 'Check All', `${CUSTOMERS} recipients`, bare.filter, 50)
    await device.choose('Gender :', 'Female')
    await timed('"Filter", drawn', 'Filter', 'recipients', bare.filter, 50)
    await device.press('Clear')
    await timed('"Next", drawn', 'Next', 'Send SMS', bare.filter, 50)
    await device.choose('Select template type :', 'Custom')
    await device.choose('Select template :', /something new/)
    // The limit grants the client 150 ms on top of what the bare request took.
    await timed('A campaign to all, until "Success"', 'Send SMS', 'Success', post, post + 150)
    // The browser reports only tasks over 50 ms. If there were none, the 0 keeps `Math.max` from
    // giving minus infinity.
    const longest = await tasks.evaluate(durations => Math.max(0, ...durations))
    return [...rows, { figure: 'Longest task in the CRM, if over 50 (ms)', value: longest, limit: LONGEST_TASK_MS }]
  } finally {
    await shop.close()
  }
}

export default measure

async function crowdedShop() {
  const demo = await demoDocuments()
  const customers: CustomerDocument[] = []
  // The generated shop comes in portions, and only the `maindb` part is kept; a portion without
  // one adds nothing.
  for await (const { maindb = [] } of generate({ customers: CUSTOMERS }))
    customers.push(...(maindb as CustomerDocument[]))
  giveSpecialDays(customers, Date.now())
  // The numbers are stored with `91` in front, which the baseline cuts off again with `slice(2)`
  // before it looks for the customer.
  const numberArr = customers.slice(-DND_NUMBERS).map(({ phone_number }) => `91${phone_number}`)
  const templates = demo.maindb!.filter(({ _id }) => _id.startsWith('ct_'))
  const dndList = { _id: 'senderId_1', numberArr }
  // Replaces the demonstration's `maindb` by its `ct_` documents, the customers and the list of
  // numbers. The other databases stay as they are.
  return { data: { ...demo, maindb: [...templates, ...customers, dndList] }, customers, numberArr }
}

/**
 * Does by hand, without any screen, what the CRM has to do at least: read the customers, filter
 * them and find names for numbers. The results are thrown away; only the times count.
 */
function baselines(services: JSHandle<Services>, numbers: string[]) {
  return services.evaluate(async ({ tendrikPouchSvc }, numbers) => {
    const maindb = tendrikPouchSvc.getThisLocalPouchDB('maindb')!
    const all: CustomerDocument[] = []
    const start = performance.now()
    for (let isMore = true; isMore;) {
      // The null character makes the smallest key after the last ID, so no customer is read twice.
      // The loop ends with the first empty page: 20,000 customers take 200 full pages and one
      // more.
      const range = { startkey: `${all.at(-1)?._id ?? 'customer_'}\u0000`, endkey: 'customer_\uffff' }
      const { rows } = await maindb.allDocs<CustomerDocument>({ ...range, include_docs: true, limit: 100 })
      all.push(...rows.map(({ doc }) => doc!))
      isMore = rows.length > 0
    }
    const readAt = performance.now()
    // Looks through every field of every customer, in lower case, with no index to help.
    all.filter(customer => Object.values(customer).some(value => String(value).toLowerCase().includes('nair')))
    const filteredAt = performance.now()
    // Searches from the first customer anew for each number, which makes this the slow way that
    // the screen is compared with.
    numbers.map(number => number.slice(2)).forEach(number => all.find(({ phone_number }) => phone_number === number))
    return { read: readAt - start, filter: filteredAt - readAt, dnd: performance.now() - filteredAt }
  }, numbers)
}

function barePost(services: JSHandle<Services>, all: CustomerDocument[]): Promise<number> {
  const customers = all.map(({ _id }) => ({ _id, smsStatus: 'pending', cAppStatus: 'pending' }))
  // Passed to the page as text and parsed there before the clock starts, so building the 20,000
  // recipients isn't part of the time.
  const body = JSON.stringify({ message: 'Hello', eventDateTime: new Date(), customers })
  return services.evaluate(async ({ configDataSvc, httpClient }, body) => {
    const request = { method: 'POST', url: configDataSvc.from('crm/create')!, data: JSON.parse(body) as object }
    const start = performance.now()
    await httpClient.request(request)
    return performance.now() - start
  }, body)
}

async function heapMb(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page)
  // Without it, garbage that happens to be lying about would count as memory in use.
  await session.send('HeapProfiler.collectGarbage')
  return (await session.send('Runtime.getHeapUsage')).usedSize / 2 ** 20
}

/** Runs in the page, like the two below. */
function watchTasks(): number[] {
  // Returned while still empty; the observer holds on to the same array and fills it later.
  const durations: number[] = []
  new PerformanceObserver(list => durations.push(...list.getEntries().map(({ duration }) => duration))).observe({
    type: 'longtask'
  })
  return durations
}

async function timeUntil({ press, until }: { press: string; until: string }): Promise<number> {
  const buttons = [...document.querySelectorAll('button')]
  // Matches the label or one whole line of the button's text, so a button with further lines is
  // found too. The first match wins.
  const button = buttons.find(one => one.ariaLabel === press || one.innerText.split('\n').includes(press))!
  const start = performance.now()
  await new Promise<void>(resolve => {
    // Set up before the click, so that no change is missed. It checks the text only when the page
    // changes: a text that was there already ends the wait at the first change.
    const observer = new MutationObserver(() => {
      if (!document.body.textContent.includes(until)) return
      observer.disconnect()
      resolve()
    })
    observer.observe(document.body, { subtree: true, childList: true, characterData: true })
    button.click()
  })
  // The frame callback runs before the browser paints, and the timeout set in it runs later, so
  // the time includes the drawing.
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
  return performance.now() - start
}

async function typeNames(field: HTMLInputElement, keys: number): Promise<number[]> {
  const words = ['nair', 'wholesale', 'bengaluru', 'nobody']
  // Each word as it grows: "nair" gives n, na, nai and nair. The four words make 28 texts.
  const texts = words.flatMap(word => [...word].map((_, end) => word.slice(0, end + 1)))
  const times: number[] = []
  // Counts down, so the texts get shorter, as if letters were being deleted. Key 999 takes text
  // 999 % 28 = 19, "bengalu". The last key, 0, empties the field, so no tag filter is left for the
  // steps that follow.
  for (let key = keys - 1; key >= 0; key--) {
    // Gives the browser a turn between keys, so work left over from one isn't charged to the next.
    await new Promise(resolve => setTimeout(resolve))
    const start = performance.now()
    field.value = key ? texts[key % texts.length] : ''
    field.dispatchEvent(new Event('input'))
    // Vue draws in a microtask that is queued already.
    await Promise.resolve()
    // Reading the height forces the layout now, which would otherwise happen after the clock has
    // stopped.
    void document.body.clientHeight
    times.push(performance.now() - start)
  }
  return times
}
