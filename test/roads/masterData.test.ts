import { afterAll, beforeAll, expect, it } from 'vitest'
import { openBrowserShop, PHONE, type BrowserShop } from '../harness/browserShop'

let shop: BrowserShop
beforeAll(async () => void (shop = await openBrowserShop()))
afterAll(() => shop.close())

it('adds a unit on the phone, finds it in the list and changes it', async () => {
  const page = await shop.openPage(PHONE)
  await shop.signIn(page)
  await page.getByRole('button', { name: 'Item Management' }).click()
  const card = page.locator('.settings-card', { has: page.getByRole('heading', { name: 'Unit', exact: true }) })

  await card.click()
  await page.getByLabel('Unit Symbol').fill('Tray')
  await page.keyboard.press('Enter')
  await page.getByText('Unit successfully added').waitFor()
  await card.getByText('Tray').waitFor()
  // The window closes by itself; while it fades, another one would stand beside it.
  await page.locator('.modal-view').waitFor({ state: 'detached' })

  await card.click()
  await page.getByRole('tab', { name: 'Details' }).click()
  await page.getByPlaceholder('Search units').fill('tray')
  await page.locator('.modal-view').getByText('Tray', { exact: true }).click()
  await page.getByLabel('description').fill('Thirty eggs')
  await page.getByRole('button', { name: 'Update' }).click()
  await page.locator('.modal-view .q-item').getByText('Thirty eggs').waitFor()
  expect(shop.errors).toEqual([])
})
