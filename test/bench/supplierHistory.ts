/** What one supplier has delivered, found among the stored purchases of a big shop. */
import dayjs from 'dayjs'
import { DEMO_SHOP } from '../../store-server/demoData/generate'
import type { Measurement } from './setup/bench'
import { readTimeOfType } from './setup/reportRuns'
import { median } from './setup/statistics'

const ASKED_SUPPLIERS = 20

const measure: Measurement = async ({ bigDevice }) => {
  const { page, restart } = await bigDevice()
  await restart()
  const baseline = await readTimeOfType(page, 'receiving')
  const period = { start_date: dayjs().subtract(1, 'month').toDate(), end_date: new Date() }
  const ask = (number: number) =>
    page.evaluate(askHistory, { ...period, selectedSupplier: DEMO_SHOP.suppliers + number })
  // The first question waits until the device knows all transactions.
  const { count } = await ask(1)
  const times: number[] = []
  while (times.length < ASKED_SUPPLIERS) times.push((await ask(times.length + 2)).time)
  const figure = `One supplier's month (${count} of 5,000 purchases), median; reading all (ms)`
  return [{ figure, value: median(times), baseline, limit: 100 }]
}

export default measure

/** Runs in the page. */
async function askHistory(filter: { start_date: Date; end_date: Date; selectedSupplier: number }) {
  const start = performance.now()
  const { length } = await client.recQuerySvc.getReceivingsDetails({ ...filter, sale_type: 'all' })
  return { time: performance.now() - start, count: length }
}
