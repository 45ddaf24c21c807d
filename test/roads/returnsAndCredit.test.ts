import { expect, it } from 'vitest'
import type { PurchaseDoc } from '../../src/transactions/documents/transDoc'
import { transformSaleDoc } from '../../src/transactions/documents/transformSaleDoc'
import { demoDocuments } from '../../store-server/demoData'
import type { CustomerDocument, InventoryDocument, ItemDocument } from '../../store-server/documents'
import { PHONE, shopForRoads, type RoadDevice } from '../harness/road'
import { tradeAt } from '../harness/trade'

const SUPPLIER = 12
let biscuits: ItemDocument
let phone: ItemDocument
let debtors: CustomerDocument[]

const shop = shopForRoads(async () => {
  const data = await demoDocuments()
  const items = data.maindb!.filter(({ _id }) => _id.startsWith('item_')) as ItemDocument[]
  biscuits = items.find(({ info }) => info.name === 'Marie Biscuits 250 g')!
  phone = items.find(({ info }) => info.is_serialized && info.imeiCount === 2)!
  debtors = (data.maindb as CustomerDocument[]).filter(
    ({ _id, allow_credit, credit_balance }) => _id.startsWith('customer_') && allow_credit && !credit_balance
  )
  return { data }
})

async function check(device: RoadDevice, name: string): Promise<void> {
  await device.checkAccess()
  await device.screenshot(`${name}-${device.page.viewportSize()?.width}`)
}

async function checkOut(device: RoadDevice, label: string): Promise<void> {
  await device.type(label, 'As agreed')
  await check(device, `checkout-${label}`)
  await device.keys('Enter')
}

async function payOff(device: RoadDevice, amount: string): Promise<void> {
  await device.press('Proceed for payment')
  await device.sees('Make Payments')
  await device.keys('Enter')
  await device.type('Amount Tendered:', amount)
  await check(device, 'credit-amount')
  await device.keys('Enter')
  await checkOut(device, 'Comment')
  await device.sees('Current Credit Amount:')
  await check(device, 'credit-receipt')
  await device.press('Close')
}

const figuresOf = ({ page }: RoadDevice, name: string) =>
  page.getByRole('row').filter({ hasText: name }).locator('.money').allInnerTexts()

it('on a phone one of three goes back against the debt, and a part is paid', async () => {
  const trade = await tradeAt(shop.server)
  const { first_name, last_name, person_id, phone_number } = debtors.pop()!
  const stock = async () => (await trade.document<InventoryDocument>(`inventory_${biscuits.item_id}`)).quantity
  const invoice = await trade.sell({
    lines: [{ item: biscuits.item_id, quantity: 3 }],
    person: person_id,
    credit: 'all'
  })
  const afterSale = await stock()
  const till = await shop.device({ viewport: PHONE })

  await till.openTile('Sale Returns')
  await till.scan(String(invoice))
  await till.press('Add to return')
  await check(till, 'return-find')
  await till.press('Return cart (1)')
  await till.press(/^Quantity of Marie/)
  await till.keys('1', 'Enter')
  await check(till, 'return-cart')
  await till.press('Make Payment')
  await check(till, 'return-refund')
  await till.keys('Enter', 'Enter')
  await checkOut(till, 'comment')
  await till.sees('Sale on credit: 36')
  await check(till, 'return-receipt')
  const printed = await till.page.pdf({ preferCSSPageSize: true })
  expect(printed.toString('latin1').match(/\/Type \/Page\b/g)).toHaveLength(1)
  await till.press('Close')
  expect(await stock()).toBe(afterSale + 1)

  await till.caughtUp()
  await till.openTile('Sale Returns')
  await till.scan(String(invoice))
  await till.sees('Sold qty: 2')
  await till.press('View Details')
  await check(till, 'return-details')
  await till.press('Close')

  await till.openAddress('app.payments')
  await check(till, 'credit-home')
  await till.press('Receive Customer Credits')
  await till.type('Search Customer', phone_number)
  await till.sees(`${first_name} ${last_name}`)
  await till.keys('Enter')
  await till.choose('Transaction Selection method:', 'Select Transaction Manually')
  await till.press('Pay the bill of')
  await check(till, 'credit-dues')
  await till.press('View')
  await till.sees('Invoice Total:')
  await till.press('Close')
  await payOff(till, '50')

  await till.press('All Receivables')
  await till.sees('Overall Pending Payments')
  await check(till, 'receivables')
  await till.type('Search Here', phone_number)
  await expect.poll(() => figuresOf(till, first_name)).toEqual(['108', '22', '0', '0'])
})

it('one of two purchased phones goes back, and the supplier is paid', async () => {
  const trade = await tradeAt(shop.server)
  const uniqueDetails = [1, 2].map(one => ({ serialnumber: `NEW-${one}`, imeiNumbers: [`35111${one}`, `35222${one}`] }))
  const purchase = await trade.buy({ lines: [{ item: phone.item_id, uniqueDetails }], person: SUPPLIER, credit: 'all' })
  const debt = async () => Number((await trade.document(`supplier_${SUPPLIER}`)).credit_balance)
  const { company_name = '', first_name, phone_number } = await trade.document<CustomerDocument>(`supplier_${SUPPLIER}`)
  const { receivings_info } = transformSaleDoc(await trade.document(`receiving_${purchase}`), 'purchase') as PurchaseDoc
  const afterReturn = (await debt()) - receivings_info.total / 2
  const office = await shop.device()

  await office.openTile('Purchase Returns')
  await office.scan(String(purchase))
  await office.sees('Purchased qty: 2')
  await office.keys('ArrowDown', 'Enter')
  await office.press(/^One .* less/)
  await check(office, 'return-numbers')
  await office.press('Take off NEW-1')
  await office.press('Return cart (1)')
  await office.sees('Serial No: NEW-2')
  await office.keys('Enter')
  await office.press('Pay')
  await office.press('Next')
  await office.page.route(/completeReturn/, route => route.fetch().then(() => route.abort()))
  await checkOut(office, 'comment')
  await office.sees('The return is stored')
  await office.keys('Enter')
  await expect.poll(() => office.page.getByRole('alertdialog').count()).toBe(0)
  await office.sees('Purchase Return')
  await office.press('Close')
  expect(await debt()).toBeCloseTo(afterReturn)

  await office.openTile('Payments')
  await office.press('Pay Suppliers Credits')
  await office.type(/Search/, phone_number)
  await office.sees(first_name)
  await office.keys('Enter')
  await payOff(office, '100')
  await office.press('All Payables')
  await expect.poll(async () => Number((await figuresOf(office, company_name))[1])).toBeCloseTo(afterReturn - 100)
})
