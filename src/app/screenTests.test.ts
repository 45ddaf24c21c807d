// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { takeFaults } from '../../test/harness/faults'
import { mountTemplate } from '../../test/harness/mountTemplate'
import { openScreen, serverForTests } from '../../test/harness/openScreen'

const shop = serverForTests()

// Typing, opening a window and filling it all go through the mounted template, so the screen and
// its template are tested together.
it('a screen opens with its lists filled, and its template works with windows and popups', async () => {
  const { screen, services } = await openScreen('app.customers', { shop })
  expect(services.itemDataSvc.getAllItemIds().length).toBeGreaterThan(200)
  const view = await mountTemplate('Customers/Customers', screen)
  await view.type('Search Customer', 'meera nair')
  await view.press('New Customer')
  await view.type('Phone number', '9845012345')

  // The promise settles only when a button is pressed, so it is awaited after the press; awaiting
  // it here would never end.
  const answer = services.popups.show({ text: 'Really?', buttons: [{ text: 'Surely' }] })
  await view.press('Surely')
  expect(await answer).toBe('Surely')
})

it('a screen opens for any user of any kind of shop', async () => {
  const { services } = await openScreen('app.support', { shop: { appType: 'restaurant' }, user: 'waiter' })
  expect(services.appState).toMatchObject({ appType: 'restaurant', loggedInEmployeeId: 'waiter' })
})

// The empty screen lacks what the template reads. Mounting does not reject, so the error can be
// seen only among the noted faults, which are taken here.
it('an error in a template is noted, to fail the test', async () => {
  await mountTemplate('Common/permitted_modules', {})
  expect(takeFaults().join()).toContain('TypeError')
})
