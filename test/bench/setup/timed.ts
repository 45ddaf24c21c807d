import type { Page } from 'playwright-core'

export interface Timed {
  time: number
  /** Longest time that one task held up the screen; 0 when all were below 50 ms. */
  longestTask: number
}

/** The browser reports a long task some time after it. */
const REPORT_DELAY_MS = 200

export async function timed(page: Page, work: () => Promise<unknown>): Promise<Timed> {
  const watch = await page.evaluateHandle(() => {
    const tasks = [0]
    const observer = new PerformanceObserver(list => tasks.push(...list.getEntries().map(({ duration }) => duration)))
    observer.observe({ type: 'longtask' })
    return { tasks, observer }
  })
  const start = performance.now()
  await work()
  const time = performance.now() - start
  await page.waitForTimeout(REPORT_DELAY_MS)
  const longestTask = await watch.evaluate(({ tasks, observer }) => {
    observer.disconnect()
    return Math.max(...tasks)
  })
  return { time, longestTask }
}
