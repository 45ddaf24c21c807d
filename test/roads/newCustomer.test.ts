/*
 * Interrupts a sale on the phone to enter a new customer, then checks that the sale continues with
 * the same total and the new name on the bill.
 */
import { expect, it } from 'vitest'
import { PHONE, shopForRoads } from '../harness/road'

const shop = shopForRoads()

it('enters a customer in the middle of a sale, from the keyboard, and is back on the sale with that customer', async () => {
  const device = await shop.device({ user: 'cashier', viewport: PHONE })
  const { page } = device
  await device.openTile('Sales')
  await device.type('Search Item', 'Green Tea, 25 bags')
  await page.getByText('Add to cart').click()
  const amount = page.locator('.sale-amount')
  // The total is read only once, so it must not be taken while still zero. The leading space
  // matters: "120.00" also contains "0.00", but not " 0.00".
  await expect.poll(() => amount.innerText()).not.toContain(' 0.00')
  const total = await amount.innerText()

  await device.press('More actions')
  await page.getByText('Add Customer').click()
  await page.getByPlaceholder('Search Customer').waitFor()
  await device.checkAccess()
  // These keys go to whatever has the focus, so the step works only if the search box took it by
  // itself.
  await page.keyboard.type('meera nair')
  await device.press('New Customer meera nair')
  await page.getByLabel('Phone number').and(page.locator(':focus')).waitFor()
  await device.checkAccess()
  await page.keyboard.type('9845012345')
  await device.press('Close')
  expect(await device.answer('Cancel')).toContain('You will lose your changes')
  await page.getByLabel('Phone number').focus()
  await device.keys('Enter')
  await page.getByRole('button', { name: 'Add to Sale' }).waitFor()
  await device.keys('Enter')

  await page.getByPlaceholder('Search Item').waitFor()
  await expect.poll(() => amount.innerText()).toBe(total)
  await page.getByLabel('Bill').getByText('Meera Nair').waitFor()
})
