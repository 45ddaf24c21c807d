import type { Measurement } from './setup/bench'

/** One of fifty is on credit, unless its customer owes too much already: 2,000 are left. */
const SALES = 104_000
const CUSTOMERS = 5000
const RETURNS = 2000
const MOST_MS = 100

const measure: Measurement = async ({ page, server }) => {
  await page.evaluate(choice => measures.linkToShop(choice), server)
  await page.evaluate(amounts => measures.fillSales(...amounts), [SALES, CUSTOMERS, RETURNS] as const)
  const read = await page.evaluate(() => measures.readAllSales())
  const found = await page.evaluate(() => measures.findSales())
  const { longest, pendingSales } = await page.evaluate(() => measures.askDues())
  return [
    { figure: 'Index of 104,000 sales, made once; just reading them (ms)', value: found.time, baseline: read.time },
    { figure: 'Longest task while it is made (ms)', value: found.longestTask, limit: MOST_MS },
    {
      figure: `What one customer owes, with ${pendingSales} sales on credit, worst (ms)`,
      value: longest,
      limit: MOST_MS
    }
  ]
}

export default measure
