import { afterAll, beforeAll, expect, it } from 'vitest'
import { openBrowserShop, PHONE, type BrowserShop } from '../harness/browserShop'

let shop: BrowserShop
beforeAll(async () => void (shop = await openBrowserShop()))
afterAll(() => shop.close())

it('the browser’s back button closes what is open, then leads home, and never out of the session', async () => {
  const page = await shop.openPage(PHONE)
  await shop.signIn(page)
  const home = page.getByPlaceholder('Search Module')
  const list = page.getByPlaceholder('Search Customer')

  await page.locator('.dashboard-tile', { hasText: 'Customers' }).click()
  await page.locator('.list-pane .q-item').first().click()
  await page.getByRole('tab', { name: 'Delete' }).click()
  await page.getByRole('alertdialog').waitFor()
  await page.goBack()
  await page.getByRole('alertdialog').waitFor({ state: 'hidden' })
  expect(await list.isVisible()).toBe(false)
  await page.goBack()
  await list.waitFor()
  await page.getByLabel('Back').click()
  await home.waitFor()

  await page.locator('.dashboard-tile', { hasText: 'Customers' }).click()
  await list.waitFor()
  await page.goBack()
  await home.waitFor()
  await page.goBack()
  await home.waitFor()
  expect(shop.errors).toEqual([])
})
