import type { Measurement } from './setup/bench'

/** One of fifty is on credit, unless its customer owes too much already: 2,000 are left. */
const SALES = 104_000
const CUSTOMERS = 5000
const RETURNS = 2000
const MOST_MS = 100
const ONE_FRAME_MS = 16
/** Generated sales go on after the demonstration's 360. Each of these has a return. */
const INVOICES = Array.from({ length: 100 }, (_, index) => 361 + (index * SALES) / 100)

const measure: Measurement = async ({ page, server }) => {
  await page.evaluate(choice => measures.linkToShop(choice), server)
  await page.evaluate(amounts => measures.fillSales(...amounts), [SALES, CUSTOMERS, RETURNS] as const)
  const read = await page.evaluate(() => measures.readAllSales())
  const found = await page.evaluate(() => measures.findSales())
  const { longest, pendingSales } = await page.evaluate(() => measures.askDues())
  const invoice = await page.evaluate(numbers => measures.findInvoices(numbers), INVOICES)
  const report = await page.evaluate(() => measures.openReceivables())
  return [
    { figure: 'Index of 104,000 sales, made once; just reading them (ms)', value: found.time, baseline: read.time },
    { figure: 'Longest task while it is made (ms)', value: found.longestTask, limit: MOST_MS },
    {
      figure: `What one customer owes, with ${pendingSales} sales on credit, worst (ms)`,
      value: longest,
      limit: MOST_MS
    },
    {
      figure: 'From Enter to the lines of an invoice, worst of 100; reading all sales (ms)',
      value: invoice,
      baseline: read.time,
      limit: MOST_MS
    },
    {
      figure: `"All Receivables" ready to draw, ${report.bills} open bills; reading them by id (ms)`,
      value: report.opening,
      baseline: report.byId,
      limit: 2 * report.byId
    },
    {
      figure: 'One key in its search, worst; a plain search through all values (ms)',
      value: report.key,
      baseline: report.plainKey,
      limit: ONE_FRAME_MS
    }
  ]
}

export default measure
