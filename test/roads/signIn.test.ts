import { afterAll, beforeAll, expect, it } from 'vitest'
import { openBrowserShop, PHONE, type BrowserShop } from '../harness/browserShop'

let shop: BrowserShop
beforeAll(async () => void (shop = await openBrowserShop()))
afterAll(() => shop.close())

it('leads from the opened page to the shop’s login, and from there to the modules that the user may open', async () => {
  const page = await shop.openPage(PHONE)
  await page.getByLabel('Username:').fill('admin')
  await page.getByLabel('Password:').fill('wrong')
  await page.keyboard.press('Enter')
  await page.getByRole('alertdialog').getByText('Close').click()

  await shop.signIn(page, 'admin')
  const tilesOf = () => page.locator('.dashboard-tile').allTextContents()
  const administrators = await tilesOf()
  await page.getByRole('button', { name: 'Logout' }).click()

  await shop.signIn(page, 'cashier')
  const cashiers = await tilesOf()
  expect(cashiers.length).toBeLessThan(administrators.length)
  expect(administrators).toEqual(expect.arrayContaining(cashiers))
  expect(shop.errors).toEqual([])
})
