/** What a REST call costs more than with the bare HTTP client: queue, session, and the sign that something loads. */
import { openBrowserShop } from '../harness/browserShop'
import type { Measurement } from './setup/bench'
import { exposeServices } from './setup/clientInPage'
import { median } from './setup/statistics'

const CALLS = 500

const measure: Measurement = async () => {
  const shop = await openBrowserShop()
  try {
    const page = await shop.openPage()
    await page.getByLabel('Username:').waitFor()
    await exposeServices(page)
    const { ours, bare } = await page.evaluate(callsInTurn, CALLS)
    const baseline = median(bare)
    return [
      {
        figure: 'A REST call with an empty queue; with the bare HTTP client, median (ms)',
        value: median(ours),
        baseline,
        limit: baseline + 1
      }
    ]
  } finally {
    await shop.close()
  }
}

export default measure

/** Runs in the page. One after the other, so that both meet the machine in the same state. */
async function callsInTurn(calls: number): Promise<{ ours: number[]; bare: number[] }> {
  const { httpClient, storeLink } = client
  const address = `${storeLink.server!.tendrikServerUrl}/core/tendrikElements?appName=retail`
  const bareClient = httpClient.create({ adapter: 'xhr' })
  const times = { ours: [] as number[], bare: [] as number[] }
  for (let call = 0; call < calls; call++) {
    const isOurs = call % 2 === 0
    const start = performance.now()
    await (isOurs ? httpClient : bareClient).get(address)
    times[isOurs ? 'ours' : 'bare'].push(performance.now() - start)
  }
  return times
}
