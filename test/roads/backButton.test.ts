import { expect, it } from 'vitest'
import { PHONE, shopForRoads } from '../harness/road'

const shop = shopForRoads()

it('the browser’s back button closes what is open, then leads home, and never out of the session', async () => {
  const device = await shop.device({ viewport: PHONE })
  const { page } = device
  const home = page.getByPlaceholder('Search Module')
  const list = page.getByPlaceholder('Search Customer')

  await device.openTile('Customers')
  await page.locator('.list-pane .q-item').first().click()
  await device.press('Delete')
  await page.getByRole('alertdialog').waitFor()
  await page.goBack()
  await page.getByRole('alertdialog').waitFor({ state: 'hidden' })
  expect(await list.isVisible()).toBe(false)
  await page.goBack()
  await list.waitFor()
  await page.getByLabel('Back').click()
  await home.waitFor()

  await device.openTile('Customers')
  await list.waitFor()
  await page.goBack()
  await home.waitFor()
  await page.goBack()
  await home.waitFor()
})
