import { it } from 'vitest'
import { SETTINGS_ID } from '../../store-server/settings/defaultSettings'
import { shopForRoads, type RoadDevice } from '../harness/road'

const shop = shopForRoads()

/** Browsers give all tabs together six connections to a server. */
it('three tabs of one shop all follow it', async () => {
  const first = await shop.device({ user: null })
  const tabs = [first, await first.newTab(), await first.newTab()]
  await Promise.all(tabs.map(openCustomers))

  const { coredb, maindb } = shop.server.databases
  const { rows } = await maindb.allDocs<object>({ startkey: 'customer_', include_docs: true, limit: 1 })
  await maindb.put({ ...rows[0].doc!, first_name: 'Zoraya' })
  const settings = await coredb.get<{ ownersInfo: object }>(SETTINGS_ID)
  await coredb.put({ ...settings, ownersInfo: { ...settings.ownersInfo, company: 'Corner Shop' } })

  for (const tab of tabs) {
    await tab.type('Search Customer', 'Zoraya')
    await tab.sees('Zoraya')
    await tab.page.getByText('Corner Shop', { exact: true }).waitFor()
  }
})

async function openCustomers(tab: RoadDevice): Promise<void> {
  await tab.signIn('admin')
  await tab.openTile('Customers')
}
