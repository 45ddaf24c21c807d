import { expect, it } from 'vitest'
import { demoDocuments } from '../../store-server/demoData'
import { beginItem, findItem, submitItem } from '../harness/itemRoads'
import { PHONE, shopForRoads, type RoadDevice } from '../harness/road'
import { goodsToScan } from '../harness/scannedGoods'

const shop = shopForRoads()

async function look(device: RoadDevice, name: string): Promise<void> {
  await device.checkAccess()
  await device.screenshot(`units-${name}`)
}

const unlocked = ({ page }: RoadDevice, button: string) =>
  page.getByRole('button', { name: button, exact: true }).last().isEnabled()

async function priceAtTill(device: RoadDevice, barcode: string): Promise<string> {
  await device.openAddress('app.sales')
  await device.sees('No of Items')
  await device.scan(barcode)
  const lines = device.page.locator('.cart-lines li')
  await lines.first().waitFor()
  const text = await lines.last().innerText()
  await device.press(/^Remove /)
  return text
}

it('sells, changes and buys an item in several units', async () => {
  const keeper = await shop.device({ viewport: PHONE })
  await keeper.openTile('Items')
  await beginItem(keeper, 'Saffron', '4100001')
  await keeper.type('Quantity', '25')
  await keeper.press('Multiple Units')
  await keeper.type('Selling price', '90')
  await keeper.press('Menu of Nos')
  await keeper.press('Add Unit')
  await keeper.choose('Units', 'Box')
  await keeper.type('1 Box =', '10')
  await keeper.type('Selling price', '800')
  await look(keeper, 'new')
  await submitItem(keeper)

  await findItem(keeper, '4100001')
  await keeper.sees('Stock: 25 Nos')
  await keeper.press('View')
  await keeper.press('Edit')
  await keeper.press(/^Box\b/)
  await keeper.type('Selling price', '850')
  await look(keeper, 'edit')
  await submitItem(keeper)

  await keeper.openAddress('app.receivings')
  await keeper.scan('4100001')
  await keeper.choose('Units', 'Box')
  await keeper.type('Qty', '2')
  await keeper.type('Purchase Price', '600')
  await look(keeper, 'purchase')
  await keeper.press('Add To Cart')
  await keeper.sees('2 Box')
  await keeper.press('Back')
  await keeper.press('Cart with')
  await keeper.press('Make Payments')
  await keeper.press(/^Pay /)
  await keeper.press('Finish')
  await keeper.answer('Ok')
  await keeper.press('Close')
  await keeper.sees('Category View')
  await keeper.caughtUp()
  const { unitsInfo, quantity } = await (
    await keeper.services()
  ).evaluate(({ itemDataSvc }) => itemDataSvc.fullItemsCollection.find(({ item_number }) => item_number === '4100001')!)
  const prices = Object.values(unitsInfo).map(unit => [unit.purchasePrice, unit.pProfilesData[1].sellingPrice])
  expect([quantity, ...prices]).toEqual([45, [60, 90], [600, 850]])
})

it('takes a price for each profile, and none that was typed is lost', async () => {
  const keeper = await shop.device()
  await keeper.openTile('Item Management')
  await keeper.press('Price Profile')
  await keeper.press(/settings/i)
  await keeper.press('Enable Individual Pricing Profiles')
  await keeper.press('Close')

  await keeper.openAddress('app.items')
  await beginItem(keeper, 'Brass Lamp', '4100002')
  await keeper.press('Select Price Profile')
  await keeper.type('Selling Price', '700')
  expect(await unlocked(keeper, 'Submit')).toBe(false)
  await keeper.sees('Press "Add Profile" to take this price')
  await look(keeper, 'profile-missing')
  await keeper.press('Add Profile')
  await keeper.choose('Price Profile', 'Wholesale')
  await keeper.type('Selling Price', '600')
  await keeper.press('Add Profile')
  await submitItem(keeper)
  expect(await priceAtTill(keeper, '4100002')).toContain('700.00')

  await findItem(keeper, '4100002')
  await keeper.press('View')
  await keeper.press('Edit')
  await keeper.press('Remove price')
  await look(keeper, 'profile-edit')
  await submitItem(keeper)

  await keeper.openAddress('app.receivings')
  await keeper.scan('4100002')
  await keeper.type('Quantity', '4')
  await keeper.type('Selling Price', '650')
  await keeper.press('Add')
  await keeper.sees('Press "Add Profile" to take this price')
  await look(keeper, 'profile-purchase')
  await keeper.press('Add Profile')
  await keeper.press('Add')
  await keeper.sees('4 Nos')
})

it('sells by the price profile that is chosen at the till', async () => {
  const till = await shop.device()
  const { page } = till
  const total = async () => Number((await page.locator('.sale-amount').innerText()).replace(/[^\d.]/g, ''))
  const firstLine = page.locator('.cart-lines li').first()
  await till.openTile('Sales')
  await till.sees('No of Items')
  const [{ code }] = goodsToScan((await demoDocuments()).maindb!)
  await till.scan(code)
  await firstLine.waitFor()
  const counterPrice = await total()
  await till.press(/^Remove /)

  await till.choose('Select Profile', 'Wholesale')
  await till.sees('not the default prices')
  await till.type('Search Item', code)
  await till.keys('Enter')
  await firstLine.waitFor()
  expect(await total()).toBeLessThan(counterPrice)
  await till.press(/^Remove /)
  await till.choose('Select Profile', 'Default Profile')
  await page.getByText('not the default prices').waitFor({ state: 'detached' })
})
