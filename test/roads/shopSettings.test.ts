import { afterAll, beforeAll, expect, it } from 'vitest'
import { openBrowserShop, type BrowserShop } from '../harness/browserShop'

let shop: BrowserShop
beforeAll(async () => void (shop = await openBrowserShop()))
afterAll(() => shop.close())

it('marks what is wrong in the shop’s settings, and shows saved ones at once, on other devices too', async () => {
  const openSettings = async () => {
    const page = await shop.openPage()
    await shop.signIn(page)
    await page.getByRole('button', { name: 'Settings' }).click()
    return page
  }
  const [page, other] = await Promise.all([openSettings(), openSettings()])

  await page.locator('.settings-card', { hasText: 'General Settings' }).click()
  const submit = page.getByRole('button', { name: 'Submit' })
  await page.getByLabel('Company Name').fill('')
  await page.getByLabel('Website').click()
  await page.getByText('* Company name is required').waitFor()
  expect(await submit.isDisabled()).toBe(true)

  await page.getByLabel('Company Name').fill('Blue Basket')
  await submit.click()
  for (const device of [page, other]) await device.locator('.settings-card', { hasText: 'Blue Basket' }).waitFor()
  expect(shop.errors).toEqual([])
})
