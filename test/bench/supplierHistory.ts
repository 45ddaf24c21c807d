import { DEMO_SHOP } from '../../store-server/demoData/generate'
import type { Measurement } from './setup/bench'
import { median } from './setup/statistics'

const AMOUNTS = { purchases: 5000, suppliers: 50, sales: 100_000, customers: 5000 }
const ASKED_SUPPLIERS = 20

const measure: Measurement = async ({ page, server }) => {
  await page.evaluate(choice => measures.linkToShop(choice), server)
  await page.evaluate(amounts => measures.fillReplica(amounts), AMOUNTS)
  const read = await page.evaluate(() => measures.readAllPurchases())
  const ask = (number: number) => page.evaluate(id => measures.askHistory(id), DEMO_SHOP.suppliers + number)
  // The first question waits until the device knows all transactions.
  const { count } = await ask(1)
  const times: number[] = []
  while (times.length < ASKED_SUPPLIERS) times.push((await ask(times.length + 2)).time)
  const figure = `One supplier's month (${count} of 5,000 purchases), median; reading all (ms)`
  return [{ figure, value: median(times), baseline: read.time, limit: 100 }]
}

export default measure
