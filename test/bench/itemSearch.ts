/*
 * Fills the page's catalogue with 50,000 items and then times searches in it against a plain
 * filter. The filling has to come first, since the search is given no amount of its own.
 */
import type { Measurement } from './setup/bench'

const ITEMS = 50_000
const FRAME_MS = 16

const measure: Measurement = async ({ page }) => {
  const { longestTask } = await page.evaluate(amount => measures.fillCatalogue(amount), ITEMS)
  const { search, filter } = await page.evaluate(() => measures.searchCatalogue())
  return [
    { figure: 'Longest task while the catalogue gets 50,000 items (ms)', value: longestTask, limit: 100 },
    {
      figure: 'Search in 50,000 items, worst of 1,000; plain filter (ms)',
      value: search,
      baseline: filter,
      limit: Math.min(FRAME_MS, filter)
    }
  ]
}

export default measure
