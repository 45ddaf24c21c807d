import { afterAll, beforeAll, expect, it } from 'vitest'
import { COUNTER, openBrowserShop, PHONE, type BrowserShop } from '../harness/browserShop'

let shop: BrowserShop
beforeAll(async () => void (shop = await openBrowserShop()))
afterAll(() => shop.close())

it('an employee with rights of his own signs in to what was ticked', async () => {
  const page = await shop.openPage(COUNTER)
  await shop.signIn(page)
  await page.getByRole('button', { name: 'Employees' }).click()
  await page.getByRole('button', { name: 'Create New Employee' }).click()
  await page.getByText('Create New Employee').click()

  const form = page.getByRole('dialog')
  const entries = { Username: 'Clerk', 'First Name': 'Ravi', 'Last Name': 'Rao', 'Phone Number': '0044' }
  for (const [label, text] of Object.entries(entries)) await form.getByLabel(label).fill(text)
  for (const password of await form.locator('[type=password]').all()) await password.fill('clerk')
  await form.getByRole('button', { name: 'Set Permissions' }).click()
  await form.getByLabel('Select Profile:').click()
  await page.getByRole('option', { name: 'Custom permission' }).click()
  await form.getByText('Employees', { exact: true }).click()
  await form.getByRole('checkbox', { name: 'Allow None' }).click()
  await form.getByRole('checkbox', { name: 'View' }).click()
  await form.getByRole('button', { name: 'Submit' }).click()

  await page.getByText('Ravi Rao').click()
  await page.getByText('Details of Ravi').waitFor()

  const clerks = await shop.openPage(PHONE)
  await shop.signIn(clerks, 'clerk')
  await clerks.getByRole('button', { name: 'Employees' }).click()
  await clerks.getByText('Ravi Rao').waitFor()
  expect(await clerks.getByRole('button', { name: 'Create New Employee' }).count()).toBe(0)
  expect(shop.errors).toEqual([])
})
