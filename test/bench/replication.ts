/*
 * Times the first copy of the items from the server into the page, once as a replica and then with
 * the default settings, which give the baselines. The second copy starts only when the first has
 * ended.
 */
import type { Measurement } from './setup/bench'

const measure: Measurement = async ({ page, server }) => {
  const replica = await page.evaluate(choice => measures.copyAsReplica(choice), server)
  const plain = await page.evaluate(choice => measures.copyWithDefaults(choice), server)
  // The smaller bound wins: a plain copy of 20,000 ms sets the limit to 20,000, while one of
  // 40,000 ms leaves it at 30,000.
  return [
    {
      figure: 'First copy of 20,000 items (ms)',
      value: replica.time,
      baseline: plain.time,
      limit: Math.min(plain.time, 30_000)
    },
    {
      figure: 'Longest task while they are copied (ms)',
      value: replica.longestTask,
      baseline: plain.longestTask,
      limit: 100
    }
  ]
}

export default measure
