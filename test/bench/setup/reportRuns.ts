/** Runs a report in the built client as an owner would, and measures it. */
import dayjs from 'dayjs'
import type { Page } from 'playwright-core'
import type { Menu } from '../../../src/reports/table/reportTable'

export interface Asked {
  menu: Menu
  entry: string
  /** Up to yesterday. Stock reports have none. */
  days?: number
  /** A drop-down and what to choose in it. */
  choice?: [string, string]
}

export async function runReport(page: Page, { menu, entry, days, choice }: Asked) {
  // The menu is opened through the client's own navigation, not by clicks, and none of this is
  // timed.
  await page.evaluate(state => client.navHandler.popAllAndPush(state), menu.state)
  let trigger = page.locator('.q-page .q-item').getByText(entry, { exact: true })
  // With days, the entry only opens the form and Submit becomes the trigger. Without them, or with
  // 0, the entry itself draws the report.
  if (days) {
    await trigger.click()
    await choose(page, 'Dates', 'Enter Custom Date')
    // With days = 30 the period runs from 30 days ago to yesterday, which makes 30 whole days.
    const daysAgo = (count: number) => dayjs().subtract(count, 'day').format('YYYY-MM-DD')
    await page.getByPlaceholder('Select Start Date').fill(daysAgo(days))
    await page.getByPlaceholder('Select End Date').fill(daysAgo(1))
    if (choice) await choose(page, ...choice)
    trigger = page.getByRole('button', { name: 'Submit' })
  }
  await page.waitForTimeout(500)
  // The timeout of 0 switches off Playwright's limit. The function is sent to the page as text, so
  // it can use nothing from this module.
  return trigger.evaluate(untilDrawn, undefined, { timeout: 0 })
}

async function choose(page: Page, dropDown: string, option: string): Promise<void> {
  await page.locator('.q-select', { has: page.getByText(dropDown, { exact: true }) }).click()
  await page.getByRole('option', { name: option }).first().click()
}

/** Runs in the page. */
async function untilDrawn(trigger: HTMLElement) {
  // The 0 keeps Math.max from giving -Infinity when no long task is reported.
  const tasks = [0]
  const observer = new PerformanceObserver(list => tasks.push(...list.getEntries().map(({ duration }) => duration)))
  observer.observe({ entryTypes: ['longtask'] })
  // Lets the present task end first, so that the work of the click is not added to that of the
  // preparation.
  await new Promise(resolve => setTimeout(resolve))
  const start = performance.now()
  trigger.click()
  // Rows, a chart or the empty state each end the wait, checked once a frame. None of them may be
  // on the page before the click, or the wait would end at once.
  while (!document.querySelector('.report-row, .chart-area canvas[width], .report-content .empty-state'))
    await new Promise(requestAnimationFrame)
  const time = performance.now() - start
  // The browser reports a long task some time after it.
  await new Promise(resolve => setTimeout(resolve, 200))
  observer.disconnect()
  return { time, longestTask: Math.max(...tasks) }
}

/** Of just reading these documents from the replica. */
export function readTime(page: Page, ids: string[]): Promise<number> {
  return page.evaluate(async text => {
    const keys = text.split(' ')
    const replica = client.tendrikPouchSvc.getThisLocalPouchDB('maindb')!
    const start = performance.now()
    // Each splice takes its ids out of the list, so 450 ids are read as 200, 200 and 50. They
    // travel as one text split at spaces, so no id may contain a space.
    while (keys.length) await replica.allDocs({ keys: keys.splice(0, 200), include_docs: true })
    return performance.now() - start
  }, ids.join(' '))
}

/** Of just reading all documents of a type from the replica, page by page. */
export function readTimeOfType(page: Page, type: string): Promise<number> {
  return page.evaluate(async type => {
    const replica = client.tendrikPouchSvc.getThisLocalPouchDB('maindb')!
    const start = performance.now()
    for (let startkey = `${type}_`; ;) {
      const { rows } = await replica.allDocs({ startkey, endkey: `${type}_z`, limit: 500, include_docs: true })
      if (rows.length === 0) return performance.now() - start
      // The last id with a zero character behind it is the next possible key, so no document is
      // read twice or left out between pages. 1,200 documents take pages of 500, 500 and 200, and
      // an empty one ends the loop.
      startkey = `${rows.at(-1)!.id}\0`
    }
  }, type)
}

const LOOK_EVERY_MS = 2000

/** In MB, without what could be freed. */
export async function memoryGauge(page: Page) {
  const session = await page.context().newCDPSession(page)

  async function inUse(): Promise<number> {
    await session.send('HeapProfiler.collectGarbage')
    return (await session.send('Runtime.getHeapUsage')).usedSize / 1e6
  }

  // Looks at the heap every two seconds and once more after the work has ended; a peak between two
  // looks is missed. Readings of 80, then 95, 120 and 90 give 40. An error in the work rejects the
  // race and comes out here.
  async function mostAddedDuring(work: () => Promise<unknown>): Promise<number> {
    const before = await inUse()
    const done = work().then(() => true)
    let most = before
    for (let isDone = false; !isDone; most = Math.max(most, await inUse()))
      isDone = await Promise.race([done, page.waitForTimeout(LOOK_EVERY_MS).then(() => false)])
    return most - before
  }

  return { inUse, mostAddedDuring }
}
