import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { SETTINGS_ID } from '../../store-server/settings/defaultSettings'
import { openBrowserShop, type BrowserShop } from '../harness/browserShop'

let shop: BrowserShop
beforeAll(async () => void (shop = await openBrowserShop()))
afterAll(() => shop.close())

/** Browsers give all tabs together six connections to a server. */
it('three tabs of one shop all follow it', async () => {
  const first = await shop.openPage()
  const tabs = [first, await first.context().newPage(), await first.context().newPage()]
  await Promise.all(tabs.map(openCustomers))

  const { coredb, maindb } = shop.server.databases
  const { rows } = await maindb.allDocs<object>({ startkey: 'customer_', include_docs: true, limit: 1 })
  await maindb.put({ ...rows[0].doc!, first_name: 'Zoraya' })
  const settings = await coredb.get<{ ownersInfo: object }>(SETTINGS_ID)
  await coredb.put({ ...settings, ownersInfo: { ...settings.ownersInfo, company: 'Corner Shop' } })

  for (const tab of tabs) {
    await tab.getByPlaceholder('Search').fill('Zoraya')
    await tab.getByText('Zoraya').first().waitFor()
    await tab.getByText('Corner Shop', { exact: true }).waitFor()
  }
  expect(shop.errors).toEqual([])
})

async function openCustomers(tab: Page): Promise<void> {
  if (tab.url() === 'about:blank') await tab.goto(`${shop.server.url}/mobileApp_retail/`)
  await shop.signIn(tab)
  await tab.getByRole('button', { name: 'Customers' }).click()
}
