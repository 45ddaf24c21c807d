/*
 * Adds a unit of measure on a phone-sized screen and then edits it through the list in the same
 * settings card. There are no `expect` calls: each wait fails the test when its text does not
 * appear in time.
 */
import { it } from 'vitest'
import { PHONE, shopForRoads } from '../harness/road'

const shop = shopForRoads()

it('adds a unit on the phone, finds it in the list and changes it', async () => {
  const device = await shop.device({ viewport: PHONE })
  const { page } = device
  await device.openTile('Item Management')
  // The exact heading keeps out cards whose heading merely contains the word "Unit".
  const card = page.locator('.settings-card', { has: page.getByRole('heading', { name: 'Unit', exact: true }) })

  await card.click()
  await device.type('Unit Symbol', 'Tray')
  await device.keys('Enter')
  await device.sees('Unit successfully added')
  await card.getByText('Tray').waitFor()
  // The window closes by itself; while it fades, another one would stand beside it.
  await page.locator('.modal-view').waitFor({ state: 'detached' })

  await card.click()
  await device.press('Details')
  await device.type('Search units', 'tray')
  await page.locator('.modal-view').getByText('Tray', { exact: true }).click()
  await device.type('description', 'Thirty eggs')
  await device.press('Update')
  await page.locator('.modal-view .q-item').getByText('Thirty eggs').waitFor()
})
