/** What customers owe, found among the stored sales of a big shop. */
import type { Measurement } from './setup/bench'
import { readTimeOfType } from './setup/reportRuns'

const MOST_MS = 100
const ASKED_CUSTOMERS = 300

const measure: Measurement = async ({ bigDevice }) => {
  const { page, indexing, restart } = await bigDevice()
  await restart()
  const baseline = await readTimeOfType(page, 'sale')
  const { longest, pendingSales } = await page.evaluate(askDues, ASKED_CUSTOMERS)
  return [
    { figure: 'Index of 104,000 sales, made once; just reading them (ms)', value: indexing.time, baseline },
    { figure: 'Longest task while it is made (ms)', value: indexing.longestTask, limit: MOST_MS },
    {
      figure: `What one customer owes, with ${pendingSales} sales on credit, worst (ms)`,
      value: longest,
      limit: MOST_MS
    }
  ]
}

export default measure

/** Runs in the page. The longest time that the dues of one customer took, of many who have some. */
async function askDues(customers: number): Promise<{ longest: number; pendingSales: number }> {
  const all = [...(await client.paymentsQuerySvc.getAllPendingPayments())]
  let longest = 0
  for (const [customerId] of all.slice(0, customers)) {
    // The best of three counts: other programs may hold up one of them.
    const times: number[] = []
    while (times.length < 3) {
      const start = performance.now()
      await client.paymentsQuerySvc.getPendingPaymentsByCustomer(customerId)
      times.push(performance.now() - start)
    }
    longest = Math.max(longest, Math.min(...times))
  }
  return {
    longest,
    pendingSales: all.reduce((count, [, { pendingTransactions }]) => count + pendingTransactions.length, 0)
  }
}
