/*
 * Creates an employee with custom rights on the owner's device, then signs in as that employee on
 * a second device to see what the rights allow.
 */
import { expect, it } from 'vitest'
import { typeOver } from '../harness/browserShop'
import { PHONE, shopForRoads } from '../harness/road'

const shop = shopForRoads()

it('an employee with rights of his own signs in to what was ticked', async () => {
  const device = await shop.device()
  const { page } = device
  await device.press('Employees')
  await device.press('Create New Employee')
  await page.getByText('Create New Employee').click()

  const form = page.getByRole('dialog')
  const entries = { Username: 'Clerk', 'First Name': 'Ravi', 'Last Name': 'Rao', 'Phone Number': '0044' }
  for (const [label, text] of Object.entries(entries)) await device.type(label, text)
  // The password and its repetition are found by field type and both receive the same text.
  for (const password of await form.locator('[type=password]').all()) await typeOver(password, 'clerk')
  await device.keys('Escape')
  await device.answer('Cancel')
  await device.checkAccess()
  await device.press('Set Permissions')
  await device.choose('Select Profile:', 'Custom permission')
  await form.getByText('Employees', { exact: true }).click()
  // Everything in the opened group is cleared first, so that View is the only right ticked there
  // afterwards.
  await device.press('Allow None')
  await device.press('View')
  await device.checkAccess()
  await device.press('Submit')

  await page.getByText('Ravi Rao').click()
  await device.sees('Details of Ravi')
  await device.press('Delete')
  await device.answer('Cancel')
  expect(await page.getByRole('tab', { selected: true }).innerText()).toContain('Details')

  const clerks = await shop.device({ user: 'clerk', viewport: PHONE })
  await clerks.openTile('Employees')
  await clerks.sees('Ravi Rao')
  // Seeing the list proves that the page has loaded; only then does a count of zero show that the
  // button is withheld.
  expect(await clerks.page.getByRole('button', { name: 'New Employee' }).count()).toBe(0)
})
