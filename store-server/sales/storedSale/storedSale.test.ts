import { beforeEach, describe, expect, it } from 'vitest'
import { HONEST_ANNA, PHONE, SALT, TEA } from '../../../test/harness/testShop'
import { smallTrade, SUPPLIER, type Trade } from '../../../test/harness/trade'
import { transformSaleDoc } from '../../../src/transactions/documents/transformSaleDoc'
import type { CustomerDocument, ItemDocument } from '../../documents'
import type { SettingsDocument } from '../../settings/defaultSettings'
import { withChange } from './saleDocument'

const [PIECE, BOX] = [1, 2]

let shop: Trade
beforeEach(async () => void (shop = await smallTrade()))

async function change<Doc extends object>(id: string, change: (document: Doc) => void): Promise<void> {
  const document = await shop.document<Doc>(id)
  change(document)
  await shop.server.databases.maindb.put(document)
}
const print = (saleId: number) => shop.done('get', `sales/printSaleRestApi?saleId=${saleId}`)
const remove = (saleId: number) => shop.done('get', `sales/deleteSaleRestApi?sale_id=${saleId}`)

describe('a stored sale', () => {
  /** Two boxes of salt, and a tea with the taxes of a union territory. */
  beforeEach(async () => {
    await shop.server.databases.maindb.bulkDocs([
      { _id: 'tax_2', id: 2, name: 'CGST', percent: 9 },
      { _id: 'tax_3', id: 3, name: 'UTGST', percent: 9 }
    ])
    await change<ItemDocument>(`item_${TEA}`, ({ info }) => (info.salesTaxes = [2, 3]))
    await shop.sell({ lines: [{ item: SALT, unitId: BOX, quantity: 2 }, { item: TEA }], person: HONEST_ANNA })
  })

  it('is printed and deleted as it was sold, whatever became of its goods, taxes and customer', async () => {
    const printed = await print(1)
    expect(printed).toMatchObject({ total: 598, taxes: { CGST: 9, UTGST: 9 }, customer: 'Anna Rao' })

    await change<ItemDocument>(`item_${SALT}`, ({ info, batches }) => {
      for (const { unitsInfo } of [info, ...Object.values(batches)]) delete unitsInfo[BOX]
      info.name = 'Sea salt'
    })
    await change<ItemDocument>(`item_${TEA}`, ({ info }) => (info.salesTaxes = []))
    await change<CustomerDocument>(`customer_${HONEST_ANNA}`, customer => (customer.first_name = 'Hannah'))
    expect(await print(1)).toEqual(printed)

    await remove(1)
    expect(await shop.document(`inventory_${SALT}`)).toMatchObject({ quantity: 50 })
  })

  it('keeps its decimals when the shop gives them up, as its debt and its refund do', async () => {
    await shop.sell({ lines: [{ item: SALT, price: 12.6 }], person: HONEST_ANNA, credit: 'all' })
    const printed = await print(2)
    await setDecimals(0)
    expect(await print(2)).toEqual(printed)

    const bills = { customerId: HONEST_ANNA, pendingTransactions: [{ sale_id: 2 }] }
    await shop.done('post', 'sales/makeCustomerCreditPayment', { ...bills, payments: { Cash: 2.6 } })
    await shop.done('post', 'sales/completeReturn', {
      parentId: 2,
      items: [{ line: 1, quantity: 1, unitId: PIECE }],
      total: 12.6,
      payments: [
        { payment_type: 'Sale on credit', payment_amount: 10 },
        { payment_type: 'Cash', payment_amount: 2.6 }
      ],
      comment: 'Wet'
    })
    expect(await shop.document(`customer_${HONEST_ANNA}`)).toMatchObject({ credit_balance: 100 })
    expect(transformSaleDoc(await shop.document('saleReturn_1'), 'sale')).toMatchObject({
      info: { total: 12.6, subtotal: 12.6 },
      payments: [{ payment_amount: 10 }, { payment_amount: 2.6 }]
    })
  })

  it('stays deleted when it was open for changes', async () => {
    await shop.done('put', 'sales/initSalesEdit', { saleId: 1 })
    await remove(1)
    await expect(shop.done('post', 'sales/completeSaleRestApi', { saleIdToEdit: 1 })).rejects.toThrow('no such sale')
    await expect(shop.done('put', 'sales/initSalesEdit', { saleId: 1 })).rejects.toThrow('no such sale')
  })
})

it('is printed again with what its buyer owed before, and the address that it went to', async () => {
  await shop.done('post', 'sales/additemRestApi', { item: SALT })
  await shop.done('post', 'sales/addCustomer2SaleRestApi', { customer_id: HONEST_ANNA })
  await shop.done('post', 'sales/add_paymentRestApi', { payment_type: 'Sale on credit', amount_tendered: 20 })
  const shippingDetails = { address: '4 Mill Lane', pin: '682001' }
  const receipt = { shippingDetails, credit_balance: 100 }
  expect(await shop.done('post', 'sales/completeSaleRestApi', { shippingDetails })).toMatchObject(receipt)
  await shop.sell({ lines: [{ item: TEA }], person: HONEST_ANNA, credit: 118 })
  expect(await print(1)).toMatchObject(receipt)
})

async function setDecimals(decimalDigits: number): Promise<void> {
  const settings = await shop.done<SettingsDocument>('get', 'applicationSettings/getApplicationSettings')
  Object.assign(settings.numberFormat, { decimalDigits })
  await shop.done('put', 'applicationSettings/updateApplicationSettings', settings)
}

it('a sale and a purchase of 12.60, in part on credit, can be changed once the shop has given up its decimals', async () => {
  const [person, credit] = [HONEST_ANNA, 5]
  const saleIdToEdit = await shop.sell({ lines: [{ item: SALT, price: 12.6 }], person, credit })
  const lines = [{ item: SALT, purchasePrice: 12.6 }]
  const purchaseIdToEdit = await shop.buy({ lines, person: SUPPLIER, credit })
  await setDecimals(0)

  await shop.done('put', 'sales/initSalesEdit', { saleId: saleIdToEdit })
  await shop.done('get', 'sales/delete_paymentRestApi?payment_id=Cash')
  await shop.done('post', 'sales/add_paymentRestApi', { payment_type: 'Cheque', amount_tendered: 7.6 })
  const sale = await shop.done('post', 'sales/completeSaleRestApi', { saleIdToEdit })
  expect(sale).toMatchObject({ total: 12.6, payments_total: 12.6 })

  await shop.done('put', 'receivings/initEditPurchase', { receivingId: purchaseIdToEdit })
  const purchase = await shop.done('put', 'receivings/completeReceiveRestApi', { purchaseIdToEdit })
  expect(purchase).toMatchObject({ total: 12.6, payments_total: 12.6 })
  const debts = [await shop.document(`customer_${HONEST_ANNA}`), await shop.document(`supplier_${SUPPLIER}`)]
  expect(debts).toMatchObject([{ credit_balance: 105 }, { credit_balance: 5 }])
})

it.each<{ then: number; now: number; price: number; paid: number; withTax?: number }>([
  { then: 1, now: 1, price: 99.95, paid: 117.9 },
  { then: 1, now: 2, price: 99.95, paid: 117.9 },
  { then: 0, now: 2, price: 50.79, paid: 60 },
  { then: 2, now: 2, price: 100, paid: 119.65 },
  { then: 2, now: 0, price: 100, paid: 119.65 },
  { then: 2, now: 1, price: 105, paid: 123.9 },
  // The taxes come to whole numbers, the price of one without them doesn't.
  { then: 0, now: 0, price: 2.95, withTax: 40, paid: 118 }
])('made with $then decimals, it is printed again with $now as it was: $paid for $price', async bill => {
  await setDecimals(bill.then)
  if (bill.withTax) await change<ItemDocument>(`item_${TEA}`, ({ info }) => (info.bSPTaxInclusive = true))
  const { cart } = await shop.done<{ cart: object[] }>('post', 'sales/additemRestApi', { item: TEA })
  await shop.done('post', 'sales/editItemRestApi', { ...cart[0], price: bill.price, quantity: bill.withTax ?? 1 })
  await shop.done('post', 'sales/add_paymentRestApi', { payment_type: 'Cash', amount_tendered: bill.paid })
  const receipt = await shop.done('post', 'sales/completeSaleRestApi', {})
  const { total, taxes, cart: lines, payments_total, amount_change } = receipt
  expect(payments_total).toBe(bill.paid)
  await setDecimals(bill.now)
  expect(await print(1)).toMatchObject({ total, taxes, cart: lines, payments_total, amount_change })
})

it('the newest sale keeps its number, since the next one is counted from it', async () => {
  for (const item of [TEA, TEA, TEA]) await shop.sell({ lines: [{ item }] })
  await remove(1)
  const renumber = (sale_id: number) =>
    shop.done('get', `sales/saveEditSalesRestApi?sale_id=${sale_id}&invoice_number=INV1`)
  await expect(renumber(3)).rejects.toThrow('newest sale keeps its number')
  await renumber(2)
  expect([await print(2), await print(3)]).toMatchObject([{ num: 1 }, { num: 3 }])
})

it("a phone that was bought in again can't come back from its sale too", async () => {
  const phone = { serialnumber: 'S1', imeiNumbers: ['350001'] }
  await shop.sell({ lines: [{ item: PHONE, uniqueDetails: phone }] })
  await shop.buy({ lines: [{ item: PHONE, uniqueDetails: [phone] }], person: SUPPLIER })
  const items = [{ line: 1, quantity: 1, unitId: PIECE, ...phone }]
  const payments = [{ payment_type: 'Cash', payment_amount: 1180 }]
  const giveBack = shop.done('post', 'sales/completeReturn', {
    parentId: 1,
    items,
    total: 1180,
    payments,
    comment: 'Sold'
  })
  await expect(giveBack).rejects.toThrow('Bought in again')
  await expect(remove(1)).rejects.toThrow('Bought in again')
  expect(await shop.document(`inventory_${PHONE}`)).toMatchObject({ quantity: 2 })
})

it.each([
  ['cash, also when it was paid first', ['Cash', 'Credit Card'], [10, 0]],
  ['the last payment where there is no cash', ['Credit Card', 'Gift Card'], [0, 10]],
  ['money, and never a debt', ['Credit Card', 'Sale on credit'], [10, 0]]
])('change is given back from %s', (_name, types, change) => {
  const payments = types.map(payment_type => ({ payment_type, payment_amount: 60 }))
  expect(withChange(payments, 110, amount => amount).map(({ returnAmt = 0 }) => returnAmt)).toEqual(change)
})
