import type { Measurement } from './setup/bench'

const SALES = 100_000
const CUSTOMERS = 5000
const MOST_MS = 100

const measure: Measurement = async ({ page, server }) => {
  await page.evaluate(choice => measures.linkToShop(choice), server)
  await page.evaluate(([sales, customers]) => measures.fillSales(sales, customers), [SALES, CUSTOMERS] as const)
  const read = await page.evaluate(() => measures.readAllSales())
  const found = await page.evaluate(() => measures.findSales())
  const { longest, pendingSales } = await page.evaluate(() => measures.askDues())
  return [
    { figure: 'Index of 100,000 sales, made once; just reading them (ms)', value: found.time, baseline: read.time, limit: read.time * 2 },
    { figure: 'Longest task while it is made (ms)', value: found.longestTask, limit: MOST_MS },
    { figure: `What one customer owes, with ${pendingSales} sales on credit, worst (ms)`, value: longest, limit: MOST_MS }
  ]
}

export default measure
