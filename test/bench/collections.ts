/*
 * Links the page to the shop, reads all its documents and then fills the client's lists, so that
 * the bare read is the baseline for both the time and the longest task of the filling.
 */
import { ITEMS, type Measurement } from './setup/bench'

const measure: Measurement = async ({ page, server }) => {
  await page.evaluate(choice => measures.linkToShop(choice), server)
  const read = await page.evaluate(() => measures.readAllDocuments())
  const filled = await page.evaluate(amount => measures.fillCollections(amount), ITEMS)
  return [
    {
      figure: 'Filling the lists with 20,000 items (ms)',
      value: filled.time,
      baseline: read.time,
      limit: read.time * 1.5
    },
    { figure: 'Longest task while they fill (ms)', value: filled.longestTask, baseline: read.longestTask, limit: 100 }
  ]
}

export default measure
