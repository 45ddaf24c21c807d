/**
 * One day that crosses all modules, in a shop that had nothing in its books. Worked by hand, with 5 % tax on top:
 *
 *                               pieces   goods    tax   total     cash   on credit
 *   bought, 5 boxes of 12         + 60     600     30     630      230         400
 *   sold for cash, at 20          -  4      80      4      84       84
 *   sold to Anna                  - 10     200     10     210                  210
 *   Anna brings one back          +  1    - 20    - 1    - 21                 - 21
 *   melted                        -  3
 *   Anna pays                                                      189       - 189
 *   Sam is paid                                                    250       - 250
 *
 * So 44 are left; 13 were sold for 260 + 13 = 273, which had cost 130; Anna owes nothing, and Sam is owed 150.
 */
import type { Locator } from 'playwright-core'
import { expect, it } from 'vitest'
import { masterData } from '../../store-server/demoData/masterData'
import { demoSettings } from '../../store-server/demoData/settings'
import { PHONE, shopForRoads, type RoadDevice } from '../harness/road'

const BARCODE = '4000001'

const TOTALS = {
  'Subtotal:': 'Rs 260.00',
  'Tax:': 'Rs 13.00',
  'Total:': 'Rs 273.00',
  'Cost:': 'Rs 130.00',
  'Profit:': 'Rs 130.00'
}

const BY_HAND = {
  card: 'Stock: 44 Nos',
  movements: { PUR1: '60 Nos', INV1: '-4 Nos', INV2: '-10 Nos', SR1: '1 Nos', Wastage: '-3 Nos' },
  stock: { rows: [['Mango Bar', BARCODE, '', '44', '0']], totals: {} },
  sales: { rows: [[expect.any(String), '13', '260', '13']], totals: TOTALS },
  // What was given on credit stays in its row when it is collected: the cash is 84 + 189, the credit 210 - 21.
  payments: {
    rows: [
      ['Cash', '2', '273'],
      ['Sale on credit', '2', '189']
    ],
    totals: TOTALS
  },
  taxes: {
    rows: [
      ['CGST-2.5%', '13', '260', '6.5', '266.5'],
      ['SGST-2.5%', '13', '260', '6.5', '266.5']
    ],
    totals: TOTALS
  },
  receivables: [],
  payables: [['Sam Hill', '630', '150', '0', '0']]
}

const person = (kind: string, person_id: number, first_name: string, last_name: string) => ({
  _id: `${kind}_${person_id}`,
  person_id,
  first_name,
  last_name,
  company_name: '',
  phone_number: `980000000${person_id}`,
  allow_credit: 'Allow',
  credit_limit: 1000,
  credit_balance: 0
})

const shop = shopForRoads({
  data: {
    coredb: [demoSettings()],
    maindb: [...masterData, person('customer', 1, 'Anna', 'Rao'), person('supplier', 2, 'Sam', 'Hill')]
  }
})

it("the books agree with the hand's figures, on a second device too", async () => {
  const [till, phone] = await Promise.all([shop.device(), shop.device({ viewport: PHONE })])

  for (const step of [createItem, buy, sellForCash, sellOnCredit, takeOneBack, bookWastage]) {
    await step(till)
    await till.caughtUp()
  }
  await phone.caughtUp()
  expect(await dues(phone, 'All Receivables')).toEqual([['Anna Rao', '210', '189', '0', '0']])
  expect(await dues(phone, 'All Payables')).toEqual([['Sam Hill', '630', '400', '0', '0']])

  await settle(till, 'Receive Customer Credits', 'Anna', '189')
  await settle(till, 'Pay Suppliers Credits', 'Sam', '250')

  for (const device of [till, phone]) {
    await device.caughtUp()
    expect(await booksOn(device)).toEqual(BY_HAND)
  }
})

async function createItem(till: RoadDevice): Promise<void> {
  await till.openTile('Items')
  await till.press('Items menu')
  await till.press('New Item')
  await till.type('Item Name', 'Mango Bar')
  await till.choose('Category', /./)
  await till.type('Barcode', BARCODE)
  await till.choose('Purchase Unit', 'Box')
  await till.type('Conversion Factor', '12')
  await till.type('Purchase Price', '120')
  await till.type('MRP', '25')
  await till.type('Selling Price', '20')
  await till.choose('Purchase Tax', 'GST 5%')
  await till.choose('Sales Tax', 'GST 5%')
  await till.press('Submit')
  await till.windowsClosed()
}

async function buy(till: RoadDevice): Promise<void> {
  await till.openAddress('app.receivings')
  await till.scan(BARCODE)
  await setQuantity(till, '5')
  await till.sees('5 Box')
  await till.press('Make Payments')
  await till.type('Amount Tendered:', '230')
  await till.keys('Enter')
  await till.sees('Payment Type')
  await till.press('Purchase On Credit')
  await pick(till, 'Sam')
  await till.press(/^Pay \D*400/)
  await till.press('Finish')
  await till.answer('Ok')
  await closeReceipt(till, 'Purchase Receipt')
}

async function ringUp(till: RoadDevice, quantity: string, total: string): Promise<void> {
  await till.openAddress('app.sales')
  await till.sees('The cart is empty')
  await till.scan(BARCODE)
  await setQuantity(till, quantity)
  await expect.poll(() => till.page.locator('.sale-amount').innerText()).toContain(total)
}

async function closeReceipt(till: RoadDevice, text: string): Promise<void> {
  await till.sees(text)
  await till.press('Close')
  await till.windowsClosed()
}

async function sellForCash(till: RoadDevice): Promise<void> {
  await ringUp(till, '4', '84.00')
  await till.press('Quick Pay')
  await till.answer('Ok')
  await closeReceipt(till, 'By Cash:')
}

async function sellOnCredit(till: RoadDevice): Promise<void> {
  await ringUp(till, '10', '210.00')
  await till.press('Make Payments')
  await till.press('Sale on credit')
  await pick(till, 'Anna')
  await till.sees('Max credit allowed:')
  await till.press('Pay')
  await till.press('Check Out')
  await till.answer('Ok')
  await closeReceipt(till, 'By Sale on credit:')
}

async function takeOneBack(till: RoadDevice): Promise<void> {
  await till.openAddress('app.salesreturns')
  await till.scan('2')
  await till.press('Add to return')
  await till.press('Return cart (1)')
  await till.press(/^Quantity of Mango/)
  await till.keys('1', 'Enter')
  await till.press('Make Payment')
  await till.keys('Enter', 'Enter')
  await till.type('comment', 'Wrong flavour')
  await till.keys('Enter')
  await closeReceipt(till, 'Sale on credit: 21')
}

async function bookWastage(till: RoadDevice): Promise<void> {
  await till.openAddress('app.updateStock')
  await till.type('Search', 'mango')
  await till.page.locator('.sale-card', { hasText: 'Mango Bar' }).click()
  await till.choose('Stock Type', 'Wastage')
  await till.press('Edit Mango Bar')
  await till.type('Qty', '3')
  await till.keys('Enter')
  await till.press('Submit')
  await till.sees('Stock Updated Successfully!')
}

async function settle(till: RoadDevice, side: string, name: string, amount: string): Promise<void> {
  await till.openAddress('app.payments')
  await till.press(side)
  await pick(till, name)
  await till.press('Proceed for payment')
  await till.sees('Make Payments')
  await till.keys('Enter')
  await till.type('Amount Tendered:', amount)
  await till.keys('Enter')
  await till.type('Comment', 'At the counter')
  await till.keys('Enter')
  await closeReceipt(till, 'Current Credit Amount:')
}

async function setQuantity(till: RoadDevice, quantity: string): Promise<void> {
  await till.press(/^Quantity of/)
  await till.type('Quantity', quantity)
  await till.keys('Enter')
}

async function pick(till: RoadDevice, name: string): Promise<void> {
  await till.type(/^Search (Customer|Supplier)/, name)
  await till.keys('Enter')
}

async function booksOn(device: RoadDevice) {
  return {
    ...(await itemOn(device)),
    stock: await report(device, 'app.inventoryrep', 'Inventory summary'),
    sales: await report(device, 'app.summaryrep', 'Sale'),
    payments: await report(device, 'app.summaryrep', 'Payments'),
    taxes: await report(device, 'app.summaryrep', 'Taxes'),
    receivables: await dues(device, 'All Receivables'),
    payables: await dues(device, 'All Payables')
  }
}

async function itemOn(device: RoadDevice) {
  await device.openAddress('app.items')
  await device.type('Search Item', BARCODE)
  const card = await device.page.locator('.item-card').getByText('Stock:').innerText()
  await device.press('View')
  await device.press('Details')
  await device.sees('Inventory Data Tracking')
  const movements = await cellsOf(device.page.getByLabel('Stock movements').locator('tbody tr'))
  await device.press('Close')
  expect(movements).toHaveLength(5)
  return { card, movements: Object.fromEntries(movements.map(([, quantity, , , comment]) => [comment, quantity])) }
}

async function report(device: RoadDevice, menu: 'app.summaryrep' | 'app.inventoryrep', entry: string) {
  const { page } = device
  await device.openAddress(menu)
  await device.press(entry)
  if (menu === 'app.summaryrep') await device.press('Submit')
  await page.locator('.report-row').first().waitFor()
  const totals = await cellsOf(page.locator('.report-totals dl > div'))
  return {
    rows: await cellsOf(page.locator('.report-row')),
    totals: Object.fromEntries(totals.map(([label, figure]) => [label, figure]))
  }
}

async function dues(device: RoadDevice, list: string): Promise<string[][]> {
  await device.openAddress('app.payments')
  await device.press(list)
  await device.sees('Credit Report :')
  return cellsOf(device.page.locator('.dues-row:not(.dues-headings)'))
}

const cellsOf = (rows: Locator) =>
  rows.evaluateAll(all => all.map(row => [...row.children].map(cell => cell.textContent.trim())))
