/*
 * Times the customer search inside the page at 20,000 customers and reports it beside a plain
 * filter, with one frame as the limit.
 */
import type { Measurement } from './setup/bench'

const CUSTOMERS = 20_000
const FRAME_MS = 16

const measure: Measurement = async ({ page }) => {
  const { search, filter } = await page.evaluate(amount => measures.searchCustomers(amount), CUSTOMERS)
  return [
    {
      figure: 'Search in 20,000 customers, worst of 1,000; plain filter (ms)',
      value: search,
      baseline: filter,
      limit: FRAME_MS
    }
  ]
}

export default measure
