/** The sign-in at a device that has the goods of a big shop: the dashboard at once, the lists behind it without a stutter. */
import type { Page } from 'playwright-core'
import { openBrowserShop, type BrowserShop } from '../harness/browserShop'
import { ITEMS, type Measurement } from './setup/bench'
import { bigShop } from './setup/bigShop'
import { exposeServices } from './setup/clientInPage'
import { median } from './setup/statistics'

const RUNS = 7
/** Nobody signs in faster. */
const TYPING_MS = 1500

interface SignIn {
  /** From the press of "Login" to the drawn tiles. */
  dashboard: number
  /** Of the page, from the press until the last item is in its list; 0 when all were below 50 ms. */
  longestTask: number
}

const measure: Measurement = async () => {
  const shop = await openBrowserShop({ data: { maindb: await bigShop(ITEMS) } })
  try {
    const page = await shop.openPage()
    await untilCopied(page, shop)
    const runs = await signInOftenAt(page)
    const dashboards = runs.map(({ dashboard }) => dashboard)
    const tasks = runs.map(({ longestTask }) => longestTask)
    const pauses = runs.map(({ idlePause }) => idlePause)
    return [
      {
        figure: 'From "Login" to the dashboard with 20,000 items, median (ms)',
        value: median(dashboards),
        limit: 1000
      },
      {
        figure: 'Longest task while the lists fill; pause of an idle page, median (ms)',
        value: median(tasks),
        baseline: median(pauses),
        limit: 100
      },
      { figure: 'The same, worst (ms)', value: Math.max(...tasks), baseline: Math.max(...pauses), limit: 100 }
    ]
  } finally {
    await shop.close()
  }
}

export default measure

async function untilCopied(page: Page, { server }: BrowserShop): Promise<void> {
  await page.getByLabel('Username:').waitFor()
  await exposeServices(page)
  const { doc_count: amount } = await server.databases.maindb.info()
  const amountOnDevice = () =>
    page.evaluate(async () => (await client.tendrikPouchSvc.getThisLocalPouchDB('maindb')!.info()).doc_count)
  while ((await amountOnDevice()) < amount) await page.waitForTimeout(500)
}

async function signInOftenAt(page: Page): Promise<(SignIn & { idlePause: number })[]> {
  const runs = []
  const idlePage = await page.context().newPage()
  await page.bringToFront()
  for (let run = 0; run < RUNS; run++) {
    await page.reload()
    await page.getByLabel('Username:').fill('admin')
    await page.waitForTimeout(TYPING_MS)
    await page.getByLabel('Password:').fill('admin')
    await exposeServices(page)
    const longestPause = await watchPauses(idlePage)
    const times = await page.evaluate(signIn, ITEMS)
    runs.push({ ...times, idlePause: await longestPause() })
  }
  return runs
}

/** Runs in the page. */
async function signIn(items: number): Promise<SignIn> {
  const tasks = [0]
  const observer = new PerformanceObserver(list => tasks.push(...list.getEntries().map(({ duration }) => duration)))
  observer.observe({ entryTypes: ['longtask'] })
  const start = performance.now()
  document.querySelector<HTMLElement>('button[type=submit]')!.click()
  while (!document.querySelector('.dashboard-tile')) await new Promise(requestAnimationFrame)
  await new Promise(requestAnimationFrame)
  const dashboard = performance.now() - start
  while (client.itemDataSvc.fullItemsCollection.length < items) await new Promise(resolve => setTimeout(resolve, 100))
  // The browser reports a long task some time after it.
  await new Promise(resolve => setTimeout(resolve, 500))
  observer.disconnect()
  return { dashboard, longestTask: Math.max(...tasks) }
}

/** How long a page without any work has to wait for the machine, from now on. */
async function watchPauses(page: Page): Promise<() => Promise<number>> {
  const longest = await page.evaluateHandle(() => {
    const watch = { pause: 0, last: performance.now() }
    setInterval(() => {
      const now = performance.now()
      watch.pause = Math.max(watch.pause, now - watch.last)
      watch.last = now
    }, 10)
    return watch
  })
  return () => longest.evaluate(({ pause }) => pause)
}
