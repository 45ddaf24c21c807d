import { expect, it } from 'vitest'
import { shopForRoads } from '../harness/road'

const shop = shopForRoads()

it('marks what is wrong in the shop’s settings, and shows saved ones at once, on other devices too', async () => {
  const openSettings = async () => {
    const device = await shop.device()
    await device.openTile('Settings')
    return device
  }
  const [device, other] = await Promise.all([openSettings(), openSettings()])
  const { page } = device

  await page.locator('.settings-card', { hasText: 'General Settings' }).click()
  const submit = page.getByRole('button', { name: 'Submit' })
  await device.type('Company Name', '')
  await page.getByLabel('Website').click()
  await device.sees('* Company name is required')
  expect(await submit.isDisabled()).toBe(true)

  await device.type('Company Name', 'Blue Basket')
  await submit.click()
  for (const shown of [page, other.page]) await shown.locator('.settings-card', { hasText: 'Blue Basket' }).waitFor()
})
