/** Nobody looks at the screen while scanning: at whatever step a job is, a code must neither book it nor change it. */
import { expect, it } from 'vitest'
import { demoDocuments } from '../../store-server/demoData'
import type { CustomerDocument } from '../../store-server/documents'
import { restCalls } from '../../store-server/modules'
import { shopForRoads, type RoadDevice } from '../harness/road'
import { goodsToScan, type Goods } from '../harness/scannedGoods'
import { tradeAt } from '../harness/trade'

/** Both are unknown to the shops. Screens with a cart ask whether the item is new. */
const CODES = ['8900000000017', '~7']
/** Where the code would be typed, and what its Enter would press. */
const CONTROLS = ':is(input, textarea, .bg-primary, :focus):not([disabled], [data-takes-scans], [data-takes-scans] *)'

let goods: Goods[]
let debtor: CustomerDocument
const shop = shopForRoads(async () => {
  const data = await demoDocuments()
  goods = goodsToScan(data.maindb!)
  debtor = (data.maindb as CustomerDocument[]).find(
    ({ _id, allow_credit }) => _id.startsWith('customer_') && allow_credit === 'Allow'
  )!
  debtor.credit_limit = 1_000_000
  return { data }
})
const restaurant = shopForRoads({ appType: 'restaurant' })

const sightOf = ({ page }: RoadDevice) =>
  page.evaluate(() => [
    location.hash,
    ...[...document.querySelectorAll<HTMLInputElement>('input, textarea')].map(
      ({ checked, value }) => `${value}${checked ? ' (checked)' : ''}`
    )
  ])

/** A screen that has just opened may still read what it shows. */
function isWrite(address: string): boolean {
  const key = new URL(address).pathname.split('/').slice(1, 3).join('/')
  return !key.includes('/get') && Boolean(restCalls.get(key)?.some(({ onlyReads }) => !onlyReads))
}

async function scanAtEachControl(device: RoadDevice, step: string): Promise<void> {
  const { page } = device
  const calls: string[] = []
  const note = (request: { url(): string }) => void (isWrite(request.url()) && calls.push(request.url()))
  const topmost = page.locator('.q-page, .q-dialog .q-card').filter({ visible: true }).last()
  const found = topmost.locator(CONTROLS).filter({ visible: true })
  await expect.poll(() => found.count()).toBeGreaterThan(0)
  const controls = await found.elementHandles()
  const before = await sightOf(device)
  page.on('request', note)
  for (const [index, control] of controls.entries()) {
    const name = `${step}: ${await control.evaluate(element => (element as Element).outerHTML.slice(0, 200))}`
    await control.focus()
    await device.scan(CODES[index % CODES.length])
    await device.sees(/was not (taken|added)|is not Available/)
    await device.keys('Escape')
    await device.page.waitForTimeout(300)
    await expect.poll(() => sightOf(device), { message: name }).toEqual(before)
  }
  page.off('request', note)
  expect(calls, step).toEqual([])
}

/** Each calls `tryScans` at the steps from which something could be booked, once the step is on show. */
type Job = (device: RoadDevice, tryScans: (step: string) => Promise<void>) => Promise<void>

const questionOpens = ({ page }: RoadDevice) => page.getByRole('alertdialog').waitFor()

async function scanFirstGoods(device: RoadDevice): Promise<void> {
  await device.scan(goods[0].code)
  await device.page.locator('.cart-lines li').first().waitFor()
}

const RETAIL_JOBS: Record<string, Job> = {
  async 'a return'(till, tryScans) {
    const invoice = await (await tradeAt(shop.server)).sell({ lines: [{ item: goods[0].id, quantity: 3 }] })
    await till.openTile('Sale Returns')
    await till.scan(String(invoice))
    await till.press('Add to return')
    await till.sees('Return cart (1)')
    await tryScans('lines')
    await till.press('Return cart (1)')
    await till.press('One Apple')
    await tryScans('cart')
    await till.press('Make Payment')
    await till.sees('is still to be paid')
    await tryScans('refund')
    await till.keys('Enter', 'Enter')
    await till.type('comment', 'Torn')
    await tryScans('comment')
  },
  async 'a credit payment'(till, tryScans) {
    const lines = [{ item: goods[0].id, quantity: 3 }]
    await (await tradeAt(shop.server)).sell({ lines, person: debtor.person_id, credit: 'all' })
    await till.caughtUp()
    await till.openAddress('app.payments')
    await till.press('Receive Customer Credits')
    await till.type('Search Customer', debtor.phone_number)
    await till.keys('Enter')
    await till.press('Proceed for payment')
    await till.sees('Make Payments')
    await tryScans('bills')
    await till.press('Make Payments')
    await till.type('Amount Tendered:', '5')
    await tryScans('amount')
    await till.press('Pay')
    await till.type('Comment', 'At the counter')
    await tryScans('comment')
  },
  async 'a sale'(till, tryScans) {
    await till.openTile('Sales')
    await scanFirstGoods(till)
    await till.press('Quick Pay')
    await questionOpens(till)
    await tryScans('question of quick pay')
    await till.answer('Cancel')
    await till.press('Make Payments')
    await till.type('Amount Tendered:', '5')
    await tryScans('payment')
    await till.type('Amount Tendered:', '500')
    await till.press('Pay')
    await till.sees('Sales time')
    await tryScans('checkout')
    await till.press('Check Out')
    await questionOpens(till)
    await tryScans('question of checkout')
  },
  async 'a purchase'(buyer, tryScans) {
    await buyer.openTile('Purchases')
    await scanFirstGoods(buyer)
    await buyer.press('Make Payments')
    await buyer.type('Invoice No:', 'A-1')
    await buyer.type('Amount Tendered:', '5')
    await tryScans('payment')
    await buyer.type('Amount Tendered:', '9000')
    await buyer.press('Pay')
    await buyer.sees('Finish')
    await tryScans('paid')
    await buyer.press('Finish')
    await questionOpens(buyer)
    await tryScans('question')
  },
  async 'a delivery'(till, tryScans) {
    await till.openAddress('app.homeDeliveryRetail')
    await till.press(/^Details of/)
    await till.type('Search Customer to add for Delivery', debtor.phone_number)
    await till.keys('Enter')
    await till.sees(`Delivery for ${debtor.first_name}`)
    await scanFirstGoods(till)
    await till.press('Make Delivery')
    await questionOpens(till)
    await tryScans('question')
  },
  async 'a change of stock'(keeper, tryScans) {
    await keeper.openAddress('app.updateStock')
    await keeper.scan(goods[0].code)
    await keeper.press('All Items')
    await keeper.choose('Stock Type', 'Wastage')
    await keeper.press(/^Edit/)
    await keeper.type('Qty', '3')
    await tryScans('list')
  },
  async 'a production plan'(cook, tryScans) {
    const dish = cook.page.locator('.sale-card', { hasText: 'Steamed Idli' })
    await cook.openAddress('app.bom')
    await dish.click()
    await cook.press('Category')
    await cook.press('Kitchen')
    await cook.press('Kitchen Rice')
    await cook.type('Update BOM For', '10')
    await tryScans('bill of materials')
    await cook.press('Create BOM')
    await cook.sees('Has a BOM')
    await cook.openAddress('app.productionPlanning')
    await cook.press('Create New PP')
    await dish.click()
    await cook.page.getByLabel(/^Edit Steamed Idli/).waitFor()
    await tryScans('dishes')
    await cook.press('Go to Details')
    await cook.type('PP Name', 'Lunch')
    await tryScans('details')
  },
  async 'the stock of an item'(keeper, tryScans) {
    await keeper.openTile('Items')
    await keeper.scan(goods[0].code)
    await keeper.press('View')
    await keeper.press('Edit')
    await keeper.sees('Submit')
    await tryScans('edit')
  }
}

const RESTAURANT_JOBS: Record<string, Job> = {
  async 'the bill of a table'(till, tryScans) {
    const fromMenu = async (entry: string) => {
      await till.press('More actions')
      await till.press(entry)
    }
    await till.openTile('Restaurant')
    await till.press('11')
    await till.press('New Order')
    await till.press('Desserts')
    await till.press('Kulfi')
    await till.press('SEND TO KITCHEN')
    await questionOpens(till)
    await tryScans('question of the KOT')
    await till.answer('Ok')
    await till.sees('New Table')
    await till.press('11')
    await till.press('Update Order')
    await fromMenu('Make Bill')
    await till.sees('Make Payments')
    await tryScans('bill')
    await till.press('Make Payments')
    await till.type('Amount Tendered', '5')
    await tryScans('payment')
    await till.type('Amount Tendered', '5000')
    await till.press('Pay')
    await till.press('Next')
    await till.sees('Check Out')
    await tryScans('checkout')
    await till.press('Check Out')
    await questionOpens(till)
    await tryScans('question of checkout')
  },
  async 'a reservation'(waiter, tryScans) {
    await waiter.openAddress('app.reservationsMain')
    await waiter.press('New Reservation')
    await waiter.type('Mobile Number', '971234')
    await tryScans('guest')
    await waiter.press('Choose Table')
    await waiter.press('23')
    await waiter.sees('Table No 23')
    await tryScans('table')
  }
}

it.each([
  ...Object.entries(RETAIL_JOBS).map(([name, job]) => ({ name, job, at: shop })),
  ...Object.entries(RESTAURANT_JOBS).map(([name, job]) => ({ name, job, at: restaurant }))
])('$name', async ({ at, job }) => {
  const device = await at.device()
  await job(device, step => scanAtEachControl(device, step))
})
