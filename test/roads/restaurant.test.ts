/*
 * Lets waiters and a till share the tables of one restaurant, each on a device of their own.
 * Orders go from the cart to the kitchen and end as sales; a socket client notes what the kitchen
 * is told to cook, and the sale documents show what was paid, so that the two can be compared. The
 * other tests break the work off midway, by a reload, a lost answer or a change of device, and
 * check that dishes and payments are still there. The helpers wait for what they cause, because
 * the next step often happens on another device.
 */
import dayjs from 'dayjs'
import { io } from 'socket.io-client'
import type { Route } from 'playwright-core'
import { expect, it, onTestFinished } from 'vitest'
import type { SaleDocument } from '../../store-server/sales/storedSale/saleDocument'
import { SALE_HEADER, SALE_LINE, splitFields } from '../../store-server/sales/storedSale/transactionFields'
import { COUNTER, PHONE, shopForRoads, type RoadDevice } from '../harness/road'

const shop = shopForRoads({ appType: 'restaurant' })
/** What is paid stays with the order, for every till. */
const withSharedBills = shopForRoads({ appType: 'restaurant', plain: undefined })

type Dishes = Record<string, number>

/**
 * The name must be the whole text of an element in the card: 11 is not to match a table 110 or a
 * figure that contains it.
 */
const card = ({ page }: RoadDevice, table: string) =>
  page.locator('.table-card').filter({ has: page.getByText(table, { exact: true }) })

const cardSays = (device: RoadDevice, table: string, text: string) => card(device, table).getByText(text).waitFor()

/**
 * The last parameter is a shop, of which the device function is taken; a test with another shop
 * passes that in place of the default.
 */
async function atTables(user: string, viewport = PHONE, { device: newDevice } = shop): Promise<RoadDevice> {
  const device = await newDevice({ user, viewport })
  await device.openTile('Restaurant')
  return device
}

/**
 * Works for table 11 alone. The table holds two orders there, so the button is looked for within
 * the group of the wanted one, and the heading confirms that the right order was opened.
 */
async function openOrder(device: RoadDevice, orderNo: number): Promise<void> {
  await card(device, '11').click()
  await device.page
    .getByRole('group', { name: `Order ${orderNo}` })
    .getByText('Update Order')
    .click()
  await device.sees(`Table 11 · Order ${orderNo}`)
}

/**
 * The wait is met by any count. Where a second portion is added, the caller has to wait for "× 2"
 * itself.
 */
async function pick(device: RoadDevice, category: string, dish: string): Promise<void> {
  await device.press(category)
  await device.press(dish)
  await device.sees(/× \d/)
}

async function fromMenu(device: RoadDevice, entry: string): Promise<void> {
  await device.press('More actions')
  await device.press(entry)
}

/**
 * The button differs for a slip that is being edited, but the cart is opened and the question
 * confirmed in the same way.
 */
async function send(device: RoadDevice, button = 'SEND TO KITCHEN'): Promise<void> {
  await device.press(/^Cart with/)
  await device.press(button)
  await device.answer('Ok')
}

/**
 * Adds up lines of the same dish, so that [Kulfi, 1] and [Kulfi, 1] become Kulfi: 2. Kitchen slips
 * and sales may split the dishes differently and still compare as equal.
 */
function sumUp(lines: [name: string, quantity: number][]): Dishes {
  const dishes: Dishes = {}
  for (const [name, quantity] of lines) dishes[name] = (dishes[name] ?? 0) + quantity
  return dishes
}

/**
 * Joins the store server as one more socket client and collects the dishes of the kitchen slips.
 * The result is a function because slips keep coming: it sums up what has arrived by the time it
 * is called.
 */
async function listenToKitchen(): Promise<() => Dishes> {
  const cooked: { name: string; quantity_purchased: number }[] = []
  const link = io(shop.server.url)
  onTestFinished(() => void link.close())
  link.on('printKotReceipt', (kot: { kotInfo: { kot_items: typeof cooked } }) => cooked.push(...kot.kotInfo.kot_items))
  // Slips sent before the connection stands would be missed, so the test may not order anything
  // until then.
  await new Promise<void>(resolve => link.on('connect', resolve))
  return () => sumUp(cooked.map(({ name, quantity_purchased }) => [name, quantity_purchased]))
}

/**
 * Reads the stored sales by their key range and leaves out those without a table. Header and lines
 * are stored in packed form, hence splitFields, and the quantity is turned into a number to
 * compare with the kitchen's.
 */
async function soldDishes(): Promise<Dishes> {
  const range = { startkey: 'sale_', endkey: 'sale_z', include_docs: true }
  const { rows } = await shop.server.databases.maindb.allDocs<SaleDocument>(range)
  const served = rows.filter(({ doc }) => splitFields(SALE_HEADER, doc!.sales_info).tableNo)
  const lines = served.flatMap(({ doc }) => doc!.sale_items.map(line => splitFields(SALE_LINE, line)))
  return sumUp(lines.map(({ name, quantity_purchased }) => [name, Number(quantity_purchased)]))
}

it('serves one table from three devices: what the kitchen cooks is what is paid', async () => {
  const cooked = await listenToKitchen()
  const devices = await Promise.all([atTables('waiter'), atTables('waiter2'), atTables('counter', COUNTER)])
  const [sameer, meera, counter] = devices
  await counter.checkAccess()

  // Both waiters begin a new order before either has sent one, so neither device can know of the
  // other's order yet.
  for (const waiter of [sameer, meera]) {
    await card(waiter, '11').click()
    await waiter.press('New Order')
  }
  await pick(sameer, 'Desserts', 'Kulfi')
  await sameer.checkAccess()
  await pick(meera, 'Breads', 'Garlic Naan')
  await send(sameer)
  // The first order has to be on the table before the second is sent: this makes it Order 1, and
  // the steps below rely on those numbers.
  await cardSays(sameer, '11', 'Occupied')
  await send(meera)
  for (const device of devices) await cardSays(device, '11', 'No of orders: 2')

  await openOrder(sameer, 1)
  await fromMenu(sameer, 'KOT Details')
  await sameer.press('KOT 1')
  await sameer.press('KOT Edit')
  await pick(sameer, 'Desserts', 'Kulfi')
  // One portion was there before, so only this count shows that the second has been added.
  await sameer.sees('× 2')
  await send(sameer, 'Save KOT')
  await cardSays(sameer, '11', 'Occupied')

  // By keyboard an occupied table goes on with its order, and an empty amount says what it waits for.
  await card(counter, '11').click()
  await counter.keys('Enter')
  await counter.sees('Table 11 · Order 1')
  await fromMenu(counter, 'Make Bill')
  await counter.press('Make Payments')
  await counter.page.getByLabel('Amount Tendered').focus()
  await counter.keys('Enter')
  await counter.sees('Required')
  await counter.type('Amount Tendered', '220')
  await counter.checkAccess()
  await counter.keys('Enter')
  await counter.press('Next')
  // The till has already taken 220 for this order when the waiter adds a beer to it. The till must
  // notice this at Check Out and not close the order as paid.
  await openOrder(meera, 1)
  await pick(meera, 'Beer and Wine', 'Lager 330 ml')
  await send(meera)
  await cardSays(meera, '11', 'Occupied')
  await counter.press('Check Out')
  await counter.answer('Ok')
  // With the beer the bill comes to 473; less the 220 already taken, 253 is left.
  expect(await counter.answer('Close')).toContain('253 is still due')
  await counter.sees('Go back to take what is still due.')

  await counter.page.goBack()
  await counter.press('Debit Card')
  await counter.press('All: Rs 253.00')
  await counter.keys('Enter')
  await counter.press('Next')
  await counter.press('Check Out')
  await counter.answer('Ok')
  await counter.sees('By Debit Card')
  await counter.press('Close')

  await openOrder(counter, 2)
  await fromMenu(counter, 'Quick Pay')
  await counter.answer('Ok')
  await counter.sees('Sales Receipt')
  await counter.press('Close')

  for (const device of devices) await cardSays(device, '11', 'Free')
  // Kulfi stands at 2 because the edited slip reports just the added portion: 1 + 1, where sending
  // the whole slip again would give 1 + 2.
  expect(cooked()).toEqual({ Kulfi: 2, 'Garlic Naan': 1, 'Lager 330 ml': 1 })
  expect(await soldDishes()).toEqual(cooked())

  // The two bills came to 473 and 88, with a service charge that is not taxed.
  const owner = await shop.device()
  await owner.openTile('Reports')
  await owner.press('Summary Reports')
  for (const report of ['Sale', 'Items', 'Taxes']) {
    await owner.press(report)
    await owner.press('Submit')
    // The name of the report is passed along so that a failure tells which of the three was wrong.
    expect(await owner.page.locator('.report-totals .total dd').innerText(), report).toBe('Rs 561.00')
    await owner.page.goBack()
  }
})

it('keeps what was not sent when a page is loaded anew', async () => {
  const waiter = await atTables('admin')
  const secondTab = await waiter.newTab()
  await secondTab.signIn('admin')
  // A browser draws a tab in the background only now and then: each press would take seconds.
  await waiter.page.bringToFront()
  await card(waiter, '13').click()
  await waiter.press('New Order')
  await waiter.press('Desserts')
  // The request reaches the server but its answer is never handed to the page, so the dish is
  // stored while the page does not know it. The promise resolves once the server has answered.
  // Just the first request is treated so; later ones pass as usual.
  const isStored = new Promise<void>(resolve => {
    const withoutAnswer = (route: Route) => void route.fetch().then(() => resolve())
    void waiter.page.route('**/additemRestApi*', withoutAnswer, { times: 1 })
  })
  await waiter.press('Kulfi')
  await isStored
  // A second tab of the same user opens the tables in between, and must not take away what the
  // first tab has not sent.
  await secondTab.openTile('Restaurant')
  await waiter.page.bringToFront()
  // Reloading drops what the page had in memory, so the question about table 13 can only come from
  // what was stored. The way back in differs from call to call, since the question must come up
  // whichever job is opened first.
  const beginAnew = async (openJob: () => Promise<void>) => {
    await waiter.page.reload()
    await waiter.signIn('admin')
    await openJob()
    expect(await waiter.answer('Ok')).toContain('The dishes for table 13 are not sent')
  }
  await beginAnew(async () => {
    await waiter.openAddress('app.homeDeliveryRetail')
    await waiter.press('Arjun Khan')
  })
  await beginAnew(() => waiter.openTile('TakeAway'))
  await waiter.openAddress('app.customers')
  // Cancel stays with the order, which is why the cart can be sent right afterwards.
  expect(await waiter.answer('Cancel')).toContain('The cart is not sent to the kitchen')
  await send(waiter)
  await cardSays(waiter, '13', 'Occupied')

  await card(waiter, '13').click()
  await waiter.press('Update Order')
  await fromMenu(waiter, 'KOT Details')
  await waiter.press('KOT 1')
  await waiter.press('KOT Edit')
  await pick(waiter, 'Desserts', 'Kulfi')
  await waiter.sees('× 2')
  // The same for a slip being edited: after the reload the cart must still offer "Save KOT" and
  // not a new order.
  await beginAnew(() => waiter.openTile('Restaurant'))
  await send(waiter, 'Save KOT')
  await cardSays(waiter, '13', 'Occupied')
})

it('keeps what was paid for the next till that makes the bill', async () => {
  const counter = await atTables('counter', COUNTER, withSharedBills)
  const openBill = async (device: RoadDevice) => {
    await card(device, '12').click()
    await device.press('Update Order')
    await fromMenu(device, 'Make Bill')
  }
  await openBill(counter)
  await counter.press('One Garlic Naan more')
  await counter.press('Make Payments')
  await counter.type('Amount Tendered', '10')
  await counter.keys('Enter')
  // The payment has been taken once it can be cancelled; leaving the bill earlier could lose it.
  await counter.page.getByLabel('Cancel Cash').waitFor()
  // Somebody wants a dish to take along.
  await counter.press('Menu')
  await counter.press('Take Away')
  await counter.press('Desserts')
  await counter.press('Rasmalai')
  await counter.press(/^Quick Pay/)
  await counter.answer('Ok')
  await counter.press('Close')

  // Another user on another device makes the same bill. Seeing "Cancel Cash" without having
  // entered anything means that the payment came along with the order, untouched by the takeaway
  // sale in between.
  const manager = await atTables('admin', PHONE, withSharedBills)
  await openBill(manager)
  await manager.press('Make Payments')
  await manager.page.getByLabel('Cancel Cash').waitFor()
  await manager.sees('Rs 1,816.00')
})

it('books a table by its address, and takes the order of the reservation', async () => {
  const waiter = await shop.device({ user: 'waiter', viewport: PHONE })
  await waiter.openAddress('app.reservationsMain')
  await waiter.press('New Reservation')
  // The field takes a local date and time without a zone. Because the date is part of it, three
  // hours from now also works late in the evening.
  await waiter.type('End Time', dayjs().add(3, 'hour').format('YYYY-MM-DDTHH:mm'))
  // The letter is typed on purpose: the search below finds the reservation under 971234, without
  // it.
  await waiter.type('Mobile Number', '97x1234')
  await waiter.press('Choose Table')
  await waiter.press('23')
  await waiter.checkAccess()
  await waiter.press('Reserve')
  await cardSays(waiter, '23', 'Reserved: 1')

  await waiter.type('Search Mobile Number', '971234')
  await waiter.keys('Enter')
  await waiter.press('Take Order')
  await waiter.type('Number of Guests', '5')
  await waiter.press("Let's Take Order")
  await pick(waiter, 'Starters', 'Tomato Soup')
  await send(waiter)
  await waiter.sees('New Reservation')
  await cardSays(waiter, '23', 'Guests: 5')
  // Other fields of the table are ignored, but the list must hold exactly one order, and that
  // order has to carry the number of the reservation.
  expect(await shop.server.databases.maindb.get('table_23')).toMatchObject({ orders: [{ reservation_id: 3 }] })
})
