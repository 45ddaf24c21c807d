/** Returns and receivables of a big shop, in the built client: from the key or press to the drawn screen. */
import type { Page } from 'playwright-core'
import { DEMO_SHOP } from '../../store-server/demoData/generate'
import type { SaleDocument } from '../../store-server/sales/storedSale/saleDocument'
import { SALE_HEADER, splitFields } from '../../store-server/sales/storedSale/transactionFields'
import type { BenchRow, Measurement } from './setup/bench'
import { BIG_SHOP } from './setup/bigDevice'
import { readTime, readTimeOfType } from './setup/reportRuns'

/**
 * Measures two screens on the big device, first the lookup of invoices for a return and then the
 * list of open bills with its search. Each part goes to its screen through the navigation, fires
 * the event itself inside the page and waits there until the result shows. The baselines come from
 * reading the same kind of documents, or from a simple search through the same rows. Where many
 * times are taken, the worst one counts.
 */
const LOOKUPS = 100
/**
 * The texts are typed in this order, each replacing the last. "nobody" stands at the end because
 * it has to leave the list empty, which untilNarrowed checks.
 */
const TYPED = ['r', 'ra', 'rao', '9', '98', 'b', 'biscuit', 'nobody']
const ONE_FRAME_MS = 16

const measure: Measurement = async ({ bigDevice }) => {
  const { page, documents, startWork } = await bigDevice()
  await startWork()
  const sales = documents.filter(({ _id }) => _id.startsWith('sale_')) as SaleDocument[]
  // Skips the demonstration shop's own sales, keeps those with mods and takes an even sample of
  // them. With 1,000 returns the step is 10 and places 0, 10, 20 and so on give 100 invoices. The
  // number of returns must be divisible by LOOKUPS: a step of 10.5 would match only every 21st
  // place.
  const invoices = sales
    .slice(DEMO_SHOP.sales + DEMO_SHOP.salesToday)
    .filter(sale => 'mods' in sale)
    .filter((_, place) => place % (BIG_SHOP.returns / LOOKUPS) === 0)
    .map(({ sales_info }) => splitFields(SALE_HEADER, sales_info).num)
  return [await lookUp(page, invoices), ...(await receivables(page))]
}

export default measure

async function lookUp(page: Page, invoices: string[]): Promise<BenchRow> {
  await page.evaluate(() => client.navHandler.popAllAndPush('app.salesreturns'))
  const field = page.getByPlaceholder('Enter Sale ID')
  const times: number[] = []
  for (const invoice of invoices) {
    // Filling in the number is not timed; the clock starts with the Enter key in untilFound.
    await field.fill(invoice)
    // The number is converted because the loop in untilFound compares strictly, and a string would
    // never equal a numeric id.
    times.push(await field.evaluate(untilFound, Number(invoice)))
  }
  return {
    figure: `From Enter to the drawn lines of an invoice, worst of ${times.length}; reading all sales (ms)`,
    value: Math.max(...times),
    baseline: await readTimeOfType(page, 'sale'),
    limit: 100
  }
}

/** Runs in the page. Generated sales have their invoice's number. */
async function untilFound(field: HTMLElement, saleId: number): Promise<number> {
  const start = performance.now()
  // Both key and keyCode are set, so a handler that reads either one sees Enter.
  field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', keyCode: 13, bubbles: true }))
  while (client.salesReturnsDataSvc.salesReturnDataObj.salesId !== saleId) {
    // Without this bound an invoice that is not found would keep the loop running for ever.
    if (performance.now() - start > 30_000) throw new Error(`The invoice ${saleId} is not found`)
    await new Promise(requestAnimationFrame)
  }
  // The sale's data is set before its lines are drawn. One more timer turn lets the pending update
  // of the screen run within the time.
  await new Promise(resolve => setTimeout(resolve))
  return performance.now() - start
}

async function receivables(page: Page): Promise<BenchRow[]> {
  await page.evaluate(() => client.navHandler.popAllAndPush('app.payments'))
  // The list must be open before the keys are timed, and this step opens it.
  const opening = await page.getByText('All Receivables').evaluate(untilListed)
  // Nobody types at once.
  await page.waitForTimeout(1000)
  const keys: number[] = []
  for (const text of TYPED) keys.push(await page.getByPlaceholder('Search Here').evaluate(untilNarrowed, text))
  // One call gives both baselines: the ids of the open bills, which are then read by id, and the
  // time of a plain search.
  const { bills, plainKey } = await page.evaluate(searchPlainly, TYPED)
  const byId = await readTime(page, bills)
  return [
    {
      figure: `"All Receivables" drawn, ${bills.length} open bills; reading them by id (ms)`,
      value: opening,
      baseline: byId,
      limit: 2 * byId
    },
    {
      figure: 'One key in its search, laid out, worst; a plain search through all values (ms)',
      value: Math.max(...keys),
      baseline: plainKey,
      limit: ONE_FRAME_MS
    }
  ]
}

/** Runs in the page. */
async function untilListed(entry: HTMLElement): Promise<number> {
  const start = performance.now()
  entry.click()
  // The first row is enough to end the wait; the timer after it lets the rest of that turn finish.
  while (!document.querySelector('.dues-row')) await new Promise(requestAnimationFrame)
  await new Promise(resolve => setTimeout(resolve))
  return performance.now() - start
}

/** Runs in the page. Vue has drawn before a promise made after the key is settled; the size forces the layout. */
async function untilNarrowed(field: HTMLInputElement, text: string): Promise<number> {
  const start = performance.now()
  // Setting the value from a script fires no event, so the input event has to be sent by hand.
  field.value = text
  field.dispatchEvent(new Event('input', { bubbles: true }))
  await Promise.resolve()
  document.body.getBoundingClientRect()
  const time = performance.now() - start
  // Tests the assumption behind the short wait. If rows remain for a text that matches none, the
  // drawing came later than one promise, and the other times would be too short as well.
  if (text === 'nobody' && document.querySelector('.dues-row')) throw new Error('The rows were not drawn yet')
  return time
}

/** Runs in the page. */
async function searchPlainly(texts: string[]) {
  const rows = [...(await client.paymentsQuerySvc.getAllPendingPayments()).values()]
  const times = texts.map(text => {
    const start = performance.now()
    for (const row of rows) {
      // Walks through a row with a stack in place of recursion and stops at the first hit. For
      // "ra" and a row { a: { b: "Rao" } } it pops the row, then the inner object, then "Rao",
      // which matches in lower case. Null counts as an object without values. The rows must hold
      // no cycles, or the stack would never empty.
      for (const values: unknown[] = [row]; values.length;) {
        const value = values.pop()
        if (typeof value === 'object') values.push(...(Object.values(value ?? {}) as unknown[]))
        else if (`${value as string}`.toLowerCase().includes(text)) break
      }
    }
    return performance.now() - start
  })
  // One row can hold several open bills, so there may be more ids than rows.
  const bills = rows.flatMap(({ pendingTransactions }) => pendingTransactions.map(({ sale_id }) => `sale_${sale_id}`))
  return { bills, plainKey: Math.max(...times) }
}
