/** The sign-in at the device of a big shop: the dashboard at once, the lists behind it without a stutter. */
import type { Page } from 'playwright-core'
import type { Measurement } from './setup/bench'
import { untilIndexIsRead, untilListsAreFilled, type BigDevice } from './setup/bigDevice'
import { median } from './setup/statistics'
import { timed } from './setup/timed'

const RUNS = 3
/** Nobody signs in faster. */
const TYPING_MS = 1500

const measure: Measurement = async ({ bigDevice }) => {
  const device = await bigDevice()
  const runs: Awaited<ReturnType<typeof signInAt>>[] = []
  // One after another, because all runs restart and use the same device.
  while (runs.length < RUNS) runs.push(await signInAt(device))
  const tasks = runs.map(({ longestTask }) => longestTask)
  const pauses = runs.map(({ idlePause }) => idlePause)
  return [
    {
      figure: 'From "Login" to the dashboard with 50,000 items and 104,000 sales, median (ms)',
      value: median(runs.map(({ dashboard }) => dashboard)),
      limit: 1000
    },
    {
      figure: 'Until all lists are filled, median (ms)',
      value: median(runs.map(({ time }) => time))
    },
    {
      figure: 'Longest task meanwhile; pause of an idle page, median (ms)',
      value: median(tasks),
      baseline: median(pauses),
      limit: 100
    },
    { figure: 'The same, worst (ms)', value: Math.max(...tasks), baseline: Math.max(...pauses), limit: 100 },
    {
      figure: 'Longest task of the first question about sales, median (ms)',
      value: median(runs.map(({ indexTask }) => indexTask)),
      limit: 100
    }
  ]
}

export default measure

async function signInAt({ page, restart }: BigDevice) {
  // The idle page shows how long the machine itself makes a page wait, as the baseline for the
  // longest task. Opening it takes the front, so the measured page is brought back before it has
  // to draw frames.
  const idlePage = await page.context().newPage()
  await page.bringToFront()
  await restart()
  await page.getByLabel('Username:').fill('admin')
  await page.waitForTimeout(TYPING_MS)
  await page.getByLabel('Password:').fill('admin')
  // Started just before the login, so that the pauses come from the same stretch of time as the
  // tasks.
  const pauses = await idlePage.evaluateHandle(watchPauses)
  let dashboard = 0
  const filling = await timed(page, async () => {
    dashboard = await pressLogin(page)
    await untilListsAreFilled(page)
  })
  // Must be read before the page closes, because the handle ends with it.
  const idlePause = await pauses.evaluate(({ longest }) => longest)
  await idlePage.close()
  // Timed apart from the filling, so that its longest task does not mix with that of the lists.
  const index = await timed(page, () => untilIndexIsRead(page))
  return { ...filling, indexTask: index.longestTask, dashboard, idlePause }
}

/** The time until the tiles are drawn. */
function pressLogin(page: Page): Promise<number> {
  // Clock and click are both in the page, so the way between the test and the browser is not
  // counted.
  return page.evaluate(async () => {
    const start = performance.now()
    document.querySelector<HTMLElement>('button[type=submit]')!.click()
    while (!document.querySelector('.dashboard-tile')) await new Promise(requestAnimationFrame)
    // A frame callback runs before its frame is painted. One more frame makes sure that the one
    // with the tiles has been drawn.
    await new Promise(requestAnimationFrame)
    return performance.now() - start
  })
}

/** Runs in a page without any work: how long it has to wait for the machine, from now on. */
function watchPauses() {
  // The interval goes on changing this same object, so a later look through the handle sees the
  // newest value. An undisturbed page shows about 10 ms, the interval itself; a gap of 90 ms
  // between two ticks shows as 90.
  const watch = { longest: 0, last: performance.now() }
  setInterval(() => {
    const now = performance.now()
    watch.longest = Math.max(watch.longest, now - watch.last)
    watch.last = now
  }, 10)
  return watch
}
