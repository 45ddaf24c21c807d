/** The delivery search of a big shop, and the history of a busy day, in the built client. */
import type { Page } from 'playwright-core'
import { demoDocuments, generate } from '../../store-server/demoData'
import { openBrowserShop } from '../harness/browserShop'
import type { BenchRow, Measurement } from './setup/bench'
import { exposeServices } from './setup/clientInPage'
import { median } from './setup/statistics'

const CUSTOMERS = 20_000
const SALES_TODAY = 2000
/**
 * The texts follow each other as in typing, growing and shrinking again, so a search also has to
 * widen its result.
 */
const TYPED = ['a', 'an', 'ana', 'an', '9', '98', '984', 'ra', 'rao', 'nobody', 'e', '']

const measure: Measurement = async () => {
  const data = await demoDocuments()
  // The generated batches are added to the demo documents in place; a batch without maindb adds
  // nothing.
  for await (const { maindb = [] } of generate({ customers: CUSTOMERS, sales: 1, salesToday: SALES_TODAY }))
    data.maindb!.push(...maindb)
  const shop = await openBrowserShop({ data })
  try {
    const page = await shop.openPage()
    await shop.signIn(page)
    await exposeServices(page)
    // The comparison is strict: exactly 20,000 customers still wait, and more have to arrive
    // within five minutes.
    await page.waitForFunction(all => client.customerDataSvc.getAllCustomers().length > all, CUSTOMERS, {
      timeout: 300_000
    })
    // Starting earlier would mix the building of the lists into the times. The loop asks again
    // every half second.
    await page.evaluate(async () => {
      while (!(await client.pouchPreChangesHelper.areListsCurrent()))
        await new Promise(resolve => setTimeout(resolve, 500))
    })
    // The array awaits one after the other, which matters because both measurements steer the same
    // page.
    return [await search(page), await history(page)]
  } finally {
    await shop.close()
  }
}

async function search(page: Page): Promise<BenchRow> {
  await page.evaluate(() => client.navHandler.push('app.homeDeliveryRetail'))
  const [drawn, plain] = await page
    .getByPlaceholder('Search Customer')
    .evaluate(async (field: HTMLInputElement, texts) => {
      // The first list holds the times to drawn rows, the second those of the plain filter.
      const times: number[][] = [[], []]
      for (const text of texts) {
        // The pause gives work left over from the preceding text time to end before the clock
        // starts.
        await new Promise(resolve => setTimeout(resolve, 200))
        let start = performance.now()
        field.value = text
        field.dispatchEvent(new Event('input'))
        // A frame callback runs before the browser paints, so the timer set inside it fires after
        // that and the drawing is counted.
        await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
        times[0].push(performance.now() - start)
        start = performance.now()
        // The comparison does the naive work: it looks into every value of every customer, then
        // sorts the matches by first name.
        client.customerDataSvc
          .getAllCustomers()
          .filter(customer => Object.values(customer).some(value => String(value).toLowerCase().includes(text)))
          .sort((one, other) => one.first_name!.toLowerCase().localeCompare(other.first_name!.toLowerCase()))
        times[1].push(performance.now() - start)
      }
      // The two maxima may belong to different texts.
      return times.map(list => Math.max(...list))
    }, TYPED)
  const figure = 'A key in the delivery search to drawn rows, 20,000 customers, worst (ms)'
  // The stricter bound applies: a plain filter of 30 ms gives a limit of 30, one of 80 ms a limit
  // of 50.
  return { figure, value: drawn, baseline: plain, limit: Math.min(50, plain) }
}

async function history(page: Page): Promise<BenchRow> {
  const [opened, called]: number[][] = [[], []]
  for (let round = 0; round < 5; round++) {
    // The bare call comes first and is the baseline; the second time runs from the navigation to
    // the first sale in the page.
    const [call, opening] = await page.evaluate(async () => {
      const start = performance.now()
      await client.salesServerApis.getTakingsApi()
      const answered = performance.now()
      client.navHandler.push('app.managesales')
      while (!document.querySelector('.history-sale')) await new Promise(requestAnimationFrame)
      return [answered - start, performance.now() - answered]
    })
    called.push(call)
    opened.push(opening)
    await page.evaluate(() => client.navHandler.pop())
    // A sale left from this round would satisfy the next round's selector at once and give a time
    // near zero.
    await page.locator('.history').waitFor({ state: 'detached' })
  }
  const baseline = median(called)
  return { figure: 'Opening a history of 2,000 sales (ms)', value: median(opened), baseline, limit: baseline + 200 }
}

export default measure
