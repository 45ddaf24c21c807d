import { afterAll, beforeAll, expect, it } from 'vitest'
import { openBrowserShop, PHONE, type BrowserShop } from '../harness/browserShop'

let shop: BrowserShop
beforeAll(async () => void (shop = await openBrowserShop()))
afterAll(() => shop.close())

it('enters a customer in the middle of a sale, from the keyboard, and is back on the sale with that customer', async () => {
  const page = await shop.openPage(PHONE)
  await shop.signIn(page, 'cashier')
  await page.locator('.dashboard-tile', { hasText: 'Sales' }).click()
  await page.getByPlaceholder('Search Item').fill('Green Tea, 25 bags')
  await page.getByText('Add to cart').click()
  const amount = page.locator('.sale-amount')
  await expect.poll(() => amount.innerText()).not.toContain(' 0.00')
  const total = await amount.innerText()

  await page.getByRole('button', { name: 'More actions' }).click()
  await page.getByText('Add Customer').click()
  await page.getByPlaceholder('Search Customer').waitFor()
  await page.keyboard.type('meera nair')
  await page.getByRole('button', { name: 'New Customer meera nair' }).click()
  await page.getByLabel('Phone number').and(page.locator(':focus')).waitFor()
  await page.keyboard.type('9845012345')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Add to Sale' }).waitFor()
  await page.keyboard.press('Enter')

  await page.getByPlaceholder('Search Item').waitFor()
  await expect.poll(() => amount.innerText()).toBe(total)
  await page.getByLabel('Bill').getByText('Meera Nair').waitFor()
  expect(shop.errors).toEqual([])
})
