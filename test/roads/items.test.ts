/*
 * Drives the item screens of a running shop through real devices: items are created, sold,
 * changed, restocked and deleted, and the till and stock list must show the matching numbers. The
 * helpers carry the repeated steps: `view` opens an item from the list, `scanAtTill` puts it in
 * the cart and `payCash` finishes the sale. The tests take their devices from the one `shop`, and
 * those that create items use different barcodes. Within a test the order matters, because later
 * amounts follow from earlier steps.
 */
import { expect, it } from 'vitest'
import { beginItem, findItem, submitItem } from '../harness/itemRoads'
import { PHONE, shopForRoads, type RoadDevice } from '../harness/road'

const shop = shopForRoads()

const cartLines = ({ page }: RoadDevice) => page.locator('.cart-lines li').allInnerTexts()

/**
 * The access check runs first, so a screen that fails it ends the test before a picture is taken.
 */
async function look(device: RoadDevice, name: string): Promise<void> {
  await device.checkAccess()
  await device.screenshot(`items-${name}`)
}

async function view(device: RoadDevice, barcode: string): Promise<void> {
  await findItem(device, barcode)
  await device.press('View')
}

async function scanAtTill(device: RoadDevice, barcode: string): Promise<void> {
  await device.openAddress('app.sales')
  await device.sees('No of Items')
  await device.scan(barcode)
}

/**
 * Escape closes the window with the invoice total. The last two waits keep the next step from
 * starting while a window still covers the page or the device is still catching up.
 */
async function payCash(device: RoadDevice): Promise<void> {
  await device.press('Quick Pay')
  await device.answer('Ok')
  await device.sees('Invoice Total:')
  await device.keys('Escape')
  await device.windowsClosed()
  await device.caughtUp()
}

it('creates an item bought by the box, sells it, changes its price and stock, and deletes it', async () => {
  const keeper = await shop.device()
  await keeper.openTile('Items')
  await look(keeper, 'grid')
  // The item is bought by the box of 12 but counted in single pieces: the quantity 24 shows up
  // later as "24 Nos", not as 24 boxes.
  await beginItem(keeper, 'Mango Bar', '4000001')
  await keeper.choose('Purchase Unit', 'Box')
  await keeper.type('Conversion Factor', '12')
  await keeper.type('Purchase Price', '120')
  await keeper.type('MRP', '25')
  await keeper.type('Selling Price', '20')
  await look(keeper, 'new')
  await keeper.choose('Sales Tax', 'GST 5%')
  await keeper.type('Quantity', '24')
  await look(keeper, 'new-below')
  await submitItem(keeper)

  await scanAtTill(keeper, '4000001')
  // The till adds the 5% tax to the selling price: 20 + 1 = 21.00. The amount is polled because it
  // follows the scan with a delay.
  await expect.poll(() => keeper.page.locator('.sale-amount').innerText()).toContain('21.00')
  await payCash(keeper)

  await view(keeper, '4000001')
  await look(keeper, 'details')
  await keeper.press('Edit')
  await keeper.type('Selling Price', '40')
  await look(keeper, 'edit')
  await submitItem(keeper)
  await keeper.sees('Price: 40')
  await keeper.press('View')
  await keeper.press('Update')
  await keeper.type('New Quantity(+/-)', '5')
  await look(keeper, 'stock')
  await keeper.press('Save')
  // 24 pieces at the start, less 1 sold, plus the 5 added here, gives 28.
  await keeper.sees('Stock: 28 Nos')
  await keeper.press('View')
  await keeper.press('Details')
  await look(keeper, 'movements')
  const movements = await keeper.page.locator('.plain-table td.money').allInnerTexts()
  // Movements are listed newest first: the correction, the sale, then the opening quantity.
  expect(movements).toEqual(['5 Nos', '-1 Nos', '24 Nos'])
  await keeper.press('Close')

  await scanAtTill(keeper, '4000001')
  // The changed price has reached the till: 40 plus 5% is 42.00.
  await expect.poll(() => keeper.page.locator('.sale-amount').innerText()).toContain('42.00')
  await payCash(keeper)

  await view(keeper, '4000001')
  await keeper.press('Delete')
  await keeper.answer('Ok')
  await keeper.sees('No item matches "4000001"')
})

it('creates the item of an unknown code by keyboard alone, and finds it in the cart', async () => {
  const till = await shop.device()
  await till.openTile('Sales')
  await till.sees('No of Items')
  // Until the till is sure that it has all items, it takes no code for unknown.
  const services = await till.services()
  // The poll runs inside the page, against the program's own service, until no lists are on their
  // way. A scan before that would not bring up the question that the next step answers.
  await expect.poll(() => services.evaluate(({ pouchPreChangesHelper: lists }) => lists.areListsComing())).toBe(false)
  await till.scan('4000002')
  await till.answer('Ok')
  await till.sees('Add Item')
  // Only 'Comb' is spread, into one key press per letter; the names after it are single keys.
  await till.keys(...'Comb', 'Tab', 'Enter', 'ArrowDown', 'Enter', 'Tab')
  await till.scan('4000002')
  // Past "Scan" and the three switches.
  await till.keys('Tab', 'Tab', 'Tab', 'Tab', 'Tab', '5', 'Tab', '9', 'Tab', '8', 'Enter')
  // Of the three numbers typed, 5, 9 and 8, the last is the price at which the item lands in the
  // cart. `[^]` also matches line breaks, which lie between name and price.
  await expect.poll(() => cartLines(till)).toEqual([expect.stringMatching(/Comb[^]*8\.00/)])
  await till.press('Back')
  await till.page.getByPlaceholder('Search Module').waitFor()
})

it('creates a phone with serial numbers and a shirt with variants, swaps a unit, and sells both', async () => {
  const keeper = await shop.device({ viewport: PHONE })
  await keeper.openTile('Items')
  await look(keeper, 'phone-grid')
  await beginItem(keeper, 'Pocket Phone', '4000003')
  await keeper.type('Selling Price', '900')
  await look(keeper, 'phone-new')
  await keeper.press('Serial No.')
  await keeper.press('Enter the units')
  await keeper.type('Number of units', '2')
  await keeper.keys('Enter')
  for (const [row, serial] of ['PP-001', 'PP-002'].entries()) {
    // A scan types into whatever has the focus. Waiting for the field of this row keeps the second
    // serial number out of the first field.
    await keeper.page.locator(`#serialnumber_${row}:focus`).waitFor()
    await keeper.scan(serial)
  }
  await look(keeper, 'phone-serials')
  await keeper.press('Finish')
  await submitItem(keeper)

  await beginItem(keeper, 'Linen Shirt', '4000004')
  for (const name of ['Has variants', 'Select attribute', 'Size']) await keeper.press(name)
  // Each pass adds one variant. The hint differs because on the first pass, for M, no variant
  // exists yet, while on the second M is already there.
  for (const [size, price] of Object.entries({ M: '500', L: '550' })) {
    await keeper.press('Select Variants')
    await keeper.choose('Size', size)
    await keeper.press('Select normal')
    await keeper.type('Quantity', '3')
    await keeper.type('Selling Price', price)
    await keeper.sees(size === 'M' ? 'Please add at least one variant' : 'Press "Add" to add the variant')
    await keeper.press('Add')
  }
  await keeper.press('Saved Data')
  await look(keeper, 'phone-variants')
  await submitItem(keeper)

  await keeper.scan('4000003')
  await keeper.press('View')
  await keeper.press('Update')
  await keeper.press('New Quantity')
  // One unit goes and one comes, so the count stays at 2 while the serial numbers become PP-002
  // and PP-003; the form sums this up as "+1/-1".
  await keeper.press('Remove PP-001')
  await keeper.type('Number of units', '1')
  await keeper.press('Make rows')
  await keeper.type('Serial No. of unit 1', 'PP-003')
  await look(keeper, 'phone-swap')
  await keeper.press('Finish')
  await keeper.sees('+1/-1')
  // The wait is set up before Save is pressed, since a quick reply could otherwise pass unnoticed.
  // The serial number in the request body picks out the request that adds the new unit.
  const addition = keeper.page.waitForResponse(
    reply => Boolean(reply.request().postData()?.includes('PP-003')) && reply.url().includes('saveInventory')
  )
  await keeper.press('Save')
  await addition
  await keeper.windowsClosed()
  await keeper.caughtUp()

  await scanAtTill(keeper, '4000003')
  await keeper.sees('PP-002')
  // `count()` does not wait, so it has meaning only after PP-002 has been seen on the screen.
  expect(await keeper.page.getByText('PP-001').count()).toBe(0)
  await keeper.scan('PP-003')
  await expect.poll(() => keeper.page.locator('.sale-amount').innerText()).toContain('900.00')
  await keeper.press('Close')
  await keeper.windowsClosed()
  await keeper.scan('4000004')
  await keeper.press(/^L\b/)
  // The phone at 900 and the shirt in size L at 550 make 1,450.00.
  await expect.poll(() => keeper.page.locator('.sale-amount').innerText()).toContain('1,450.00')
})

it('says how many labels the ticked batches give, and that a browser prints none', async () => {
  const keeper = await shop.device()
  await keeper.openAddress('app.itemLabels')
  await keeper.page.locator('.label-row').first().getByRole('checkbox').click()
  await keeper.type('Copies', '200')
  await look(keeper, 'labels')
  await keeper.press('Next page')
  await keeper.sees('2 /')
  await keeper.sees('Labels are printed by the desktop program only.')
  // One ticked batch times 200 copies gives the 200 in the button's name.
  expect(await keeper.page.getByRole('button', { name: 'Print 200 labels' }).isDisabled()).toBe(true)
})
