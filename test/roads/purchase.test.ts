/*
 * Follows a buyer from a new supplier to paid goods, and from the list of low stock to an order by
 * mail. The first test receives items that each ask for something else, such as a unit, a colour,
 * unit codes or a batch, then buys on the credit granted to the supplier at the start. The second
 * points the app at a fake mail sender and compares the mail received there with the rows on the
 * screen.
 */
import { expect, it } from 'vitest'
import { fakeMailSender } from '../harness/mailSender'
import { PHONE, shopForRoads } from '../harness/road'
import type { RoadDevice } from '../harness/roadDevice'

const shop = shopForRoads()

/**
 * Looks the item up in the data the page itself holds. The function runs in the browser and cannot
 * see variables of the test, so the name is passed as an argument. The first item whose name
 * starts with it is taken, and an unknown name makes the test fail.
 */
const listed = async (device: RoadDevice, name: string) =>
  (await device.services()).evaluate(({ itemDataSvc }, name) => {
    const { item_number = '', quantity = 0 } = itemDataSvc.fullItemsCollection.find(item => item.name.startsWith(name))!
    return { code: item_number, quantity }
  }, name)

it('a buyer receives goods of every kind from a new supplier', async () => {
  const buyer = await shop.device({ user: 'manager', viewport: PHONE })
  const scan = async (name: string) => buyer.scan((await listed(buyer, name)).code)
  const before = await listed(buyer, 'LED Bulb 9 W')

  await buyer.openAddress('app.suppliers')
  await buyer.press('New Supplier')
  await buyer.type('Company Name', 'Lamp House')
  await buyer.type('First Name', 'Uma')
  await buyer.press('Credit Details')
  await buyer.choose('Allowed Credit', 'Yes')
  await buyer.type('Credit Limit', '9000')
  await buyer.press('Submit')
  await buyer.sees('Lamp House')

  await buyer.openAddress('app.receivings')
  await scan('Torch LED')
  await scan('LED Bulb 9 W')
  await buyer.choose('Units', 'Box')
  await buyer.type('Qty', '2')
  await buyer.press('Add To Cart')
  await buyer.sees('2 Box')
  // The window for the bulb has closed, but the bottle's own window opens on this scan.
  await scan('Steel Water Bottle')
  expect(await buyer.answer('Close')).toContain('Close the open window')
  await buyer.checkAccess()
  await buyer.press('Back')

  // Scanned again after Back, since the window of the first attempt was left without a choice.
  await scan('Steel Water Bottle')
  await buyer.choose('Colour', 'Red')
  await buyer.type('Quantity', '3')
  await buyer.press('Add')
  await buyer.sees('3 Nos')
  await buyer.press('Done')

  await scan('Keypad Phone')
  await buyer.sees('Update Unique Details')
  // A unit takes three codes in this order. Unit 1 gives KP-NEW-11, 012345678901211 and
  // 987654321098711.
  const scanUnit = async (unit: number) => {
    for (const code of [`KP-NEW-1${unit}`, `01234567890121${unit}`, `98765432109871${unit}`]) await buyer.scan(code)
  }
  // The same unit is scanned twice on purpose. The repeat is answered with a message and does not
  // count, so unit 2 brings the number to 2 and not to 3.
  for (const unit of [1, 1]) await scanUnit(unit)
  expect(await buyer.answer('Close')).toContain('already added')
  await scanUnit(2)
  await buyer.sees('Number of Items added 2')
  await buyer.checkAccess()
  await buyer.press('Submit')
  // The next scan has to wait for this, because a scan into an open window is not taken as a new
  // item.
  await buyer.page.getByRole('dialog').waitFor({ state: 'hidden' })
  await scan('Paneer')
  await buyer.press('Cart with')
  await buyer.sees('*Press edit and fill all mandatory fields')
  await buyer.checkAccess()
  await buyer.press('Fill in')
  await buyer.type('Batch ID', 'P-77')
  await buyer.type('Quantity', '0.125')
  await buyer.checkAccess()
  await buyer.press('Save Changes')
  await buyer.sees('Batch P-77')

  await buyer.press('Make Payments')
  await buyer.type('Invoice No:', 'LH-1')
  // Less than the whole price is paid here, and the rest goes on credit. That needs the credit
  // allowed to the supplier above.
  await buyer.type('Amount Tendered:', '1000')
  await buyer.keys('Enter')
  await buyer.sees('Payment Type')
  await buyer.press('Purchase On Credit')
  await buyer.type('Search Supplier', 'Lamp House')
  await buyer.keys('Enter')
  await buyer.sees('Max credit allowed:')
  await buyer.checkAccess()
  await buyer.press(/^Pay /)
  await buyer.press('Finish')
  await buyer.answer('Ok')
  await buyer.sees('Purchase Invoice')
  await buyer.press('Close')
  await buyer.sees('LH-1')
  await buyer.press('Close')
  await buyer.sees('Category View')

  await buyer.caughtUp()
  await buyer.openAddress('app.sales')
  await buyer.type('Search Item', 'LED Bulb 9 W')
  // Two boxes were received and the stock is counted in pieces: 2 boxes of 10 make 20 more than
  // before.
  await buyer.sees(`Stock: ${before.quantity + 20}`)
  await buyer.openAddress('app.suppliers')
  await buyer.press('Lamp House')
  await buyer.press('Transaction Details')
  await buyer.sees('Total Due')
})

it('a buyer orders what runs low and one item more', async () => {
  const sender = await fakeMailSender()
  const buyer = await shop.device({ user: 'admin' })
  const services = await buyer.services()
  // Has to happen before the order is sent, or the mail would go to the address the app is set up
  // with.
  await services.evaluate(({ APPCONFIG }, root) => void (APPCONFIG.mailSenderRoot = root), sender.root)

  await buyer.openAddress('app.ItemstoBordered')
  await buyer.page
    .getByLabel(/^Order Qty\. of/)
    .first()
    .waitFor()
  // Taken before the extra item joins the list, so that the expected mail can be built as these
  // rows plus one.
  const low = await services.evaluate(({ appState }) => appState.OrderItems!.map(row => ({ ...row })))
  await buyer.press('Order More Items')
  await buyer.type('Search Items', 'Storage Jar 1 L')
  await buyer.keys('Enter')
  await buyer.press(`Order list: ${low.length + 1}`)
  await buyer.press('Add Supplier')
  await buyer.type('Search Supplier', 'Kaveri Wholesale')
  await buyer.keys('Enter')
  await buyer.type('Order Qty. of Storage Jar 1 L', '2 boxes')
  await buyer.checkAccess()
  await buyer.press('send email')
  expect(await buyer.answer('Ok')).toContain('Your order is successfully placed')

  // The quantity of the extra item is free text and must arrive as typed. With one low item the
  // mail reads "Take Order of", then "1) name, tab, quantity", a comma, and the jar as 2) on a new
  // line.
  const lines = [...low.map(row => `${row.name}\t${row.receiving_quantity}`), 'Storage Jar 1 L\t2 boxes']
  expect(sender.received.map(({ query }) => [query.emailid, query.Content])).toEqual([
    [
      'orders@kaveri-wholesale.example.com',
      `Take Order of ${lines.map((line, at) => `\n${at + 1}) ${line}`).join(',')}`
    ]
  ])
})
