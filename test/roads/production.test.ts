/*
 * Plays a cook who turns raw goods into dishes and corrects the stock. A bill of materials feeds a
 * production plan, approving the plan moves stock, and reverting it moves the stock back; the
 * other tests change stock by hand and by scanner. The expected figures build on the kitchen goods
 * the shop starts with, so a change to that stock or its prices changes the numbers here.
 */
import { expect, it } from 'vitest'
import type { ItemDocument } from '../../store-server/documents'
import { batchStock, KITCHEN } from '../harness/kitchen'
import { COUNTER, PHONE, shopForRoads, type RoadDevice } from '../harness/road'

const shop = shopForRoads()
const IDLI = 'Steamed Idli, plate of 4'

async function check(device: RoadDevice, name: string): Promise<void> {
  await device.checkAccess()
  await device.screenshot(`production-${name}-${device.page.viewportSize()?.width}`)
}

async function setQuantity(device: RoadDevice, name: string, quantity: string): Promise<void> {
  await device.press(`Edit ${name}`)
  await device.type('Qty', quantity)
  await device.keys('Enter')
}

/**
 * hasText looks for a part of the text, so "Kitchen Rice" finds the card of "Kitchen Rice, loose"
 * as well.
 */
const card = ({ page }: RoadDevice, name: string) => page.locator('.sale-card', { hasText: name })

async function openKitchen(device: RoadDevice): Promise<void> {
  await device.press('Category')
  await device.press('Kitchen')
}

/**
 * Leaves the current screen to read the stock and ends on production planning, where the caller
 * goes on with its plan. The words "Stock : " belong to the match: without them "4 Nos" would also
 * be found in "64 Nos".
 */
async function seesStock(device: RoadDevice, stocks: Record<string, string>): Promise<void> {
  await device.openAddress('app.updateStock')
  await openKitchen(device)
  for (const [name, stock] of Object.entries(stocks))
    await expect.poll(() => card(device, name).innerText()).toContain(`Stock : ${stock}`)
  await device.openAddress('app.productionPlanning')
}

it.each([COUNTER, PHONE])('a cook writes a bill, plans, approves, reverts and deletes at $width px', async viewport => {
  const cook = await shop.device({ user: 'admin', viewport })
  // Compares by identity, which works because it.each hands over the PHONE object itself. At the
  // counter's width nothing is pressed and the await gets false.
  const onPhone = async (button: string) => viewport === PHONE && cook.press(button)
  const plan = cook.page.locator('.plan-card', { hasText: 'Lunch' })

  await cook.openAddress('app.bom')
  await cook.sees('No BOM yet')
  await check(cook, 'bills')
  await card(cook, IDLI).dblclick({ delay: 60 })
  await cook.sees('Creat BOM')
  await openKitchen(cook)
  await card(cook, 'Kitchen Rice').click()
  await card(cook, 'Kitchen Dal').click()
  await onPhone('Continue')
  await cook.choose('Unit of Kitchen Rice, loose', 'Gram')
  await setQuantity(cook, 'Kitchen Rice, loose', '125')
  await cook.type('Update BOM For', '10')
  await cook.sees(/Total Cost For 1 Nos Steamed Idli, plate of 4 = \D*12\.50/)
  await cook.press('Edit Kitchen Rice, loose')
  await check(cook, 'editor')
  await cook.press('Create BOM')
  await expect.poll(() => cook.page.getByText('Has a BOM').count()).toBe(3)

  await cook.openAddress('app.productionPlanning')
  await cook.press('Create New PP')
  await card(cook, IDLI).click()
  await onPhone('Show Details')
  await setQuantity(cook, IDLI, '60')
  await check(cook, 'choice')
  await cook.press('Go to Details')
  await cook.type('PP Name', 'Lunch')
  await setQuantity(cook, 'Kitchen Rice, loose', '1')
  // The bill costs 12.50 a plate, so 60 plates come to 750. They need 6 * 125 g = 0.75 Kg of rice;
  // setting 1 Kg by hand adds 0.25 Kg, which costs 6 more at 24 a Kg.
  await cook.sees(/Total Cost \D*756\.00/)
  await check(cook, 'details')
  await cook.press('Submit')
  await cook.sees('Production Planning save successfully!')
  await plan.waitFor()
  await check(cook, 'plans')

  await plan.getByText('Status : create').click()
  await onPhone('Show Details')
  await cook.sees('60')
  await cook.press('Go to Details')
  await cook.press('Approve')
  // The plan needs 6 Kg of dal and there are 5. The shortage is a question and no refusal: after
  // Ok the stock goes down to -1.
  expect(await cook.answer('Ok')).toContain('Kitchen Dal, loose donot have enough stock. Proceed further.')
  await plan.getByText('Status : approved').waitFor()
  expect(await cook.page.getByText('save successfully').count()).toBe(0)
  // Rice falls from 27 to 26 Kg, by the 1 Kg set by hand in the plan and not by the 0.75 Kg of the
  // bill.
  await seesStock(cook, { [IDLI]: '64 Nos', 'Kitchen Dal': '-1 Kg', 'Kitchen Rice': '26 Kg' })

  await cook.press('Print Lunch')
  await cook.sees('Prepared Items')
  await check(cook, 'receipt')
  await cook.press('Close')
  await plan.getByText('Status : approved').click()
  await cook.press('Revert Approve')
  await plan.getByText('Status : create').waitFor()
  await seesStock(cook, { [IDLI]: '4 Nos', 'Kitchen Dal': '5 Kg', 'Kitchen Rice': '27 Kg' })

  await cook.press('Delete mode')
  await cook.press('Delete Lunch')
  // The wait for the message starts before the dialog is answered, so a message that shows briefly
  // is not missed.
  await Promise.all([cook.sees('Production Planing Deleted Successfully!'), cook.answer('Ok')])
  await plan.waitFor({ state: 'detached' })
  await cook.openAddress('app.bom')
  await card(cook, IDLI).click()
  await onPhone('Continue')
  await cook.press('Delete Bom')
  await cook.sees('No BOM yet')
})

it('wastage is spread over two batches, and what comes back goes to the latest', async () => {
  const cook = await shop.device({ user: 'admin', viewport: PHONE })
  await cook.openAddress('app.updateStock')
  await cook.type('Search', 'kitchen rice')

  // The batches hold 27 Kg together. Wastage of 2.5 empties the first and takes the remainder from
  // the second, which leaves 24.5; the 0.125 that comes back goes to the second alone, although
  // the first is empty.
  for (const [type, quantity, batches] of [
    ['Wastage', '2.5', [0, 24.5]],
    ['Add Back', '0.125', [0, 24.625]]
  ] as const) {
    await card(cook, 'Kitchen Rice').click()
    await check(cook, 'stock')
    await cook.press('Continue')
    // The second round chooses no type: it relies on "Add Back" still being set from the end of
    // the first round.
    if (type === 'Wastage') await cook.choose('Stock Type', type)
    await setQuantity(cook, 'Kitchen Rice, loose', quantity)
    await check(cook, 'stock-list')
    await cook.press('Submit')
    await cook.sees('Stock Updated Successfully!')
    await cook.sees('Tap the items whose stock is to change.')
    expect(await batchStock(shop.server, KITCHEN.rice)).toEqual(batches)
    await cook.choose('Stock Type', 'Add Back')
    await cook.press('Close')
  }
  await cook.sees('Stock : 24.625 Kg')
})

it('a scan adds its own item, wherever the focus is', async () => {
  const cook = await shop.device({ user: 'admin', viewport: COUNTER })
  const dal = await shop.server.databases.maindb.get<ItemDocument>(KITCHEN.dal)
  await cook.openAddress('app.updateStock')
  await openKitchen(cook)
  await card(cook, 'Kitchen Rice').click()
  await cook.scan(dal.info.item_number)
  await cook.scan(dal.info.item_number)
  // Editing the rice moves the focus into its row. The third scan must still count for the dal,
  // which ends at 3 while the rice stays at 1.
  await cook.press('Edit Kitchen Rice, loose')
  await cook.press('Done')
  await cook.scan(dal.info.item_number)
  await expect.poll(() => cook.page.locator('.row-quantity').allInnerTexts()).toEqual(['1', '3'])
})
