// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import type { ItemDocument } from '../../store-server/documents'
import { openOrder } from '../../test/harness/openOrder'
import { openPurchase } from '../../test/harness/openPurchase'
import { openTill } from '../../test/harness/openTill'

it.each([
  ['a sale', openTill, ['Onion', 'Potato']],
  ['a purchase', () => openPurchase(), ['Torch LED', 'Storage Jar 1 L']],
  ['the order of a table', () => openOrder('13'), ['Kulfi', 'Tomato Soup']]
])('a short code adds its own item to %s, though it is a part of others', async (_cart, open, [name, otherName]) => {
  const { answer, caughtUp, screen, server, services } = await open()
  const { maindb } = server.databases
  // The text 5 is the whole code of the first item but also a part of x15, so a search by parts
  // alone would find both.
  for (const [itemName, item_number] of [
    [name, '5'],
    [otherName, 'x15']
  ]) {
    const { _id } = services.itemDataSvc.fullItemsCollection.find(item => item.name.startsWith(itemName))!
    const item = await maindb.get<ItemDocument>(_id)
    await maindb.put({ ...item, info: { ...item.info, item_number } })
  }
  await caughtUp()

  screen.codeScanned('5')
  // The cart is looked up again on each poll. Purchases keep it in another clone than sales and
  // orders do.
  const cart = () =>
    'serverReceiveDataClone' in screen
      ? screen.serverReceiveDataClone.receiveData.cart
      : screen.serverSalesDataClone.salesData.cart
  const lines = () => cart().map(({ name, quantity }) => [name, Number(quantity)])
  await expect.poll(lines).toEqual([[expect.stringContaining(name), 1]])
  // The same code entered by hand must raise the quantity of the existing line to 2, not add a
  // second line.
  screen.searchItemNow('5')
  await expect.poll(lines).toEqual([[expect.stringContaining(name), 2]])
  // x1 is a part of x15 and nobody's whole code, so it must be refused.
  screen.codeScanned('x1')
  expect(await answer('Close')).toContain('x1 was not added. No item has this code')
  expect(lines()).toHaveLength(1)
})
