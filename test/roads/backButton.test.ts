/*
 * Walks through the client on a phone-sized page and checks where going back leads, by the
 * browser's history and by the phone's own button. Each step back should undo one thing: an open
 * dialog, menu or list first, then the record, then the screen. The tests wait for what each step
 * should leave visible before taking the next, since going back too early would count against the
 * wrong state.
 */
import { expect, it } from 'vitest'
import { PHONE, shopForRoads } from '../harness/road'

const shop = shopForRoads()

it('the browser’s back button closes what is open, then leads home, and never out of the session', async () => {
  const device = await shop.device({ viewport: PHONE })
  const { page } = device
  const home = page.getByPlaceholder('Search Module')
  const list = page.getByPlaceholder('Search Customer')

  // Nothing is open yet, so this step must leave the home screen in place for the next line to
  // find its tile.
  await page.goBack()
  await device.openTile('Customers')
  await page.locator('.list-pane .q-item').first().click()
  await device.press('Delete')
  await page.getByRole('alertdialog').waitFor()
  await page.goBack()
  await page.getByRole('alertdialog').waitFor({ state: 'hidden' })
  // Only the dialog has gone. The record still covers the list on this narrow page, and the next
  // step back uncovers it.
  expect(await list.isVisible()).toBe(false)
  await page.goBack()
  await list.waitFor()
  await page.getByLabel('Back').click()
  await home.waitFor()

  await device.openTile('Customers')
  await list.waitFor()
  await device.press('Menu')
  await page.goBack()
  // A closed drawer stays in the page out of sight, so this waits for its class to be there and
  // not for it to be visible.
  await page.locator('.q-drawer.q-layout--prevent-focus').waitFor({ state: 'attached' })
  expect(await list.isVisible()).toBe(true)
  await page.goBack()
  await home.waitFor()
  await page.goBack()
  await home.waitFor()
})

it('on a screen that was opened by its address, back closes what is open and then leads home', async () => {
  const device = await shop.device({ viewport: PHONE })
  const { page } = device
  await device.openAddress('app.customers')
  await page.locator('.list-pane .q-item').first().click()
  await page.getByRole('button', { name: 'Edit' }).waitFor()
  await page.goBack()
  await page.getByPlaceholder('Search Customer').waitFor()
  await page.goBack()
  await page.getByPlaceholder('Search Module').waitFor()
})

it('one press of the phone’s back button takes one step', async () => {
  const device = await shop.device({ viewport: PHONE })
  // Raises the event that Capacitor sends for the real button. It is passed as text because
  // `Capacitor` exists in the page, not in the test.
  const pressBack = () => device.page.evaluate("Capacitor.Plugins.App.notifyListeners('backButton', {})")
  await device.openTile('Customers')
  await device.page.locator('.list-pane .q-item').first().click()
  await device.press('Edit')
  await device.press('Credit Details')
  await device.page.locator('.q-select').filter({ hasText: 'Allow Credit' }).click()
  await device.page.getByRole('listbox').waitFor()
  await pressBack()
  await device.page.getByRole('listbox').waitFor({ state: 'detached' })
  await device.sees('Allow Credit')
  await pressBack()
  // Typing proves that the second press led from the form to the list. The filled search must not
  // use up a press: the third goes straight home.
  await device.type('Search Customer', 'nobody of this name')
  await pressBack()
  await device.page.getByPlaceholder('Search Module').waitFor()
})
