/*
 * Follows longer tasks through a shop: a home delivery ordered on one device and billed on
 * another, a change of the discount method, the calculator, messages from a marketplace, and the
 * scaling of pictures. The devices come from one shop whose demonstration data is built in the
 * callback of shopForRoads, which also picks the goods and the customer that the tests use. Most
 * steps go through the screen; services are called directly where a stock, a discount or a stream
 * has no easy place on it.
 */
import { expect, it } from 'vitest'
import { demoDocuments } from '../../store-server/demoData'
import type { CustomerDocument, ItemDocument } from '../../store-server/documents'
import { fakeMarketplace } from '../harness/fakeMarketplace'
import { PHONE, shopForRoads, type RoadDevice } from '../harness/road'
import { goodsToScan, type Goods } from '../harness/scannedGoods'

let goods: Goods[]
let taxedGoods: Goods[]
let customer: CustomerDocument
/**
 * The callback fills the three variables above, so they can be used inside the tests but not while
 * the file loads. customer is an object within the returned data, so the number set on it reaches
 * the shop and later matches the marketplace's scan event.
 */
const shop = shopForRoads(async () => {
  const data = await demoDocuments()
  goods = goodsToScan(data.maindb!)
  taxedGoods = goodsToScan(data.maindb!.filter(document => (document as ItemDocument).info?.bSPTaxInclusive))
  customer = data.maindb!.find(({ _id }) => _id.startsWith('customer_')) as CustomerDocument
  customer.quorvId = '123456'
  return { data }
})

/**
 * Waits until the device has caught up before reading, or the quantity could be from before a sale
 * made elsewhere. An id that the device doesn't know makes the call fail.
 */
async function stockOf(device: RoadDevice, itemId: number): Promise<number> {
  await device.caughtUp()
  return (await device.services()).evaluate(({ itemDataSvc }, id) => itemDataSvc.getItemByItemId(id)!.quantity!, itemId)
}

async function openOrders(device: RoadDevice) {
  await device.press('More actions')
  await device.press('Order for Payment')
  return device.page.locator('.order-open')
}

it('one device sends goods to a customer, another bills them, and the history has the sale', async () => {
  const [counter, phone] = await Promise.all([shop.device(), shop.device({ user: 'cashier', viewport: PHONE })])
  const stock = await stockOf(counter, goods[0].id)
  await counter.openAddress('app.homeDeliveryRetail')
  await counter.press(/^Details of/)
  await counter.checkAccess()
  await counter.type('Search Customer to add for Delivery', customer.phone_number)
  await counter.keys('Enter')
  await counter.sees(`Delivery for ${customer.first_name}`)
  for (const { code } of goods.slice(0, 2)) await counter.scan(code)
  // Index 1 is the second line of the cart, so this waits until both scans have arrived before the
  // delivery is made.
  await counter.page.locator('.cart-lines li').nth(1).waitFor()
  await counter.press('Make Delivery')
  await counter.answer('Ok')
  await counter.sees('Sales Total:')
  await counter.press('Close')
  const ordersAtCounter = await openOrders(counter)
  // Three orders are open already and this one makes four, so the phone finds it at index 3.
  // Making the delivery leaves the stock as it was; only the bill takes one off, and then both
  // devices fall back to three orders.
  await expect.poll(() => ordersAtCounter.count()).toBe(4)
  expect(await stockOf(counter, goods[0].id)).toBe(stock)

  await phone.openAddress('app.homeDeliveryRetail')
  const order = (await openOrders(phone)).nth(3)
  await order.waitFor()
  await phone.checkAccess()
  await order.getByText('Receipt').click()
  await phone.sees(goods[1].name)
  await phone.press('Close')
  await order.locator('.order-cells').click()
  await phone.answer('Ok')
  await phone.press('Pay')
  await phone.sees('Check Out-(Delivered)')
  await phone.press('Check Out-(Delivered)')
  await phone.answer('Ok')
  await phone.sees('By Cash:')
  await phone.press('Close')
  await phone.sees('Please select Customer for Delivery')
  for (const orders of [ordersAtCounter, await openOrders(phone)]) await expect.poll(() => orders.count()).toBe(3)
  expect(await stockOf(counter, goods[0].id)).toBe(stock - 1)

  await phone.openAddress('app.managesales')
  await phone.sees('#366')
  await phone.checkAccess()
  await counter.openAddress('app.managesales')
  await counter.sees('#366')
  for (const [paper, text] of [
    ['Receipt', 'By Cash:'],
    ['Invoice', 'Change Due']
  ]) {
    await phone.press(paper)
    await phone.sees(text)
    await phone.sees(goods[0].name)
    await phone.press('Close')
  }
})

it('the discount method is changed from the sales menu, and acts', async () => {
  const till = await shop.device()
  await till.openTile('Sales')
  await till.sees('No of Items')
  // Without tax both methods come to the same.
  await till.scan(taxedGoods.at(-1)!.code)
  await till.press('Make Payments')
  await till.press('Advance')
  await till.type('Spot Discount (%):', '10')
  await till.press('Apply Discount')
  const services = await till.services()
  const discount = () => services.evaluate(({ salesDataSvc }) => salesDataSvc.getAllSaleData().salesData.discount)
  await expect.poll(discount).toBeGreaterThan(0)

  // Each pass must move the discount, so each has to pick a method other than the one in force:
  // the first leaves the starting method, the second leaves 'On Taxable'. The value is read again
  // at the start of each pass for that reason.
  for (const method of ['On Taxable', 'On Total Bill']) {
    const before = await discount()
    await till.press('More actions')
    await till.press('Sales Settings')
    await till.choose('On The Bill Discount Method', method)
    await till.press('Submit')
    await till.sees('Successfully Updated Profile Settings')
    await till.checkAccess()
    await till.page.goBack()
    await expect.poll(discount).not.toBe(before)
  }
})

it('the calculator works by taps and by keys', async () => {
  const phone = await shop.device({ viewport: PHONE })
  await phone.openAddress('app.calculator')
  // Spreading '200' gives three taps, and the 10 then comes from the keyboard. The 10 acts as a
  // percentage: a tenth of 200 is 20, which leaves 180.
  for (const key of [...'200', 'DiscountRs']) await phone.press(key)
  await phone.keys('1', '0', 'Enter')
  expect(await phone.page.locator('output').innerText()).toBe('180')
  await phone.checkAccess()
})

it('a bill scan at the marketplace shows under the bell, and the cart gets the customer', async () => {
  const [market, till] = await Promise.all([fakeMarketplace(), shop.device()])
  await till.openTile('Sales')
  const services = await till.services()
  // The running subscription is dropped first, so that the new one uses the marketplace's
  // settings. Subscribing twice must still leave a single stream, as the check below shows.
  await services.evaluate(({ appState, quorvCommonSvc }, customerApp) => {
    appState.mergedConfigurationsData!.customerApp = customerApp
    quorvCommonSvc.unsubscribeSSE()
    quorvCommonSvc.subscribeSSE()
    quorvCommonSvc.subscribeSSE()
  }, market.settings)
  await expect.poll(market.streams).toEqual([expect.stringMatching(/^\/sse\/retail_.+\/0\.0\.2$/)])

  // This message is not an event object and must do no harm: the bell counts 2, for the two events
  // after it. The second of those carries the customer's number, which brings the name into the
  // cart, and opening it lowers the count to 1.
  market.send('no event')
  market.send({ type: 'quorvOrderNew', data: 'po_1', message: '<b>New order</b>' })
  market.send({ type: 'scanBillAdd', data: { quorvNumber: '123456' }, message: 'Your bill was scanned' })
  await till.sees(`${customer.first_name} ${customer.last_name}`)
  await till.press('2 Notifications')
  await till.sees('<b>New order</b>')
  await till.checkAccess()
  await till.press('Your bill was scanned')
  await till.press('1 Notifications')

  await services.evaluate(({ quorvCommonSvc }) => quorvCommonSvc.unsubscribeSSE())
  await expect.poll(() => [market.streams(), market.calls.map(({ name }) => name)]).toEqual([[], ['closeSSE']])
})

it('pictures are scaled to whole pixels', async () => {
  const services = await (await shop.device({ user: null })).services()
  const scaled = await services.evaluate(async services => {
    services.configDataSvc.isElectron = () => true
    const { compressImage, drawImageOnCanvas } = services.fileUtilsSvc
    // Odd sides make the rounding visible: half of 101 by 51 is 50.5 by 25.5, and the expected 50
    // by 25 shows that fractions are dropped.
    const source = new OffscreenCanvas(101, 51)
    // The context is not used, but Chromium refuses to turn an OffscreenCanvas into a blob before
    // it has one.
    source.getContext('2d')
    const image = new Image()
    image.src = await compressImage!(await source.convertToBlob({ type: 'image/jpeg' }), 0.5)
    await image.decode()
    const drawn = drawImageOnCanvas!(document.createElement('canvas'), image, 2)
    return [image.width, image.height, image.src.split(';')[0], drawn.split(';')[0]]
  })
  expect(scaled).toEqual([50, 25, 'data:image/png', 'data:image/jpeg'])
})
