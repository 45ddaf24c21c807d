import dayjs from 'dayjs'
import { io } from 'socket.io-client'
import { beforeAll, beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { saleLineMoney } from '../../src/transactions/money/saleLine'
import { dishId } from '../demoData/restaurant/menuDocuments'
import type { InventoryDocument } from '../documents'
import type { SaleDocument } from '../sales/storedSale/saleDocument'
import { SALE_HEADER, SALE_LINE, splitFields } from '../sales/storedSale/transactionFields'
import { openTestShop, signIn, type Call, type Reply } from '../../test/harness/testClient'
import type { TableDocument } from './tables'

const shop = openTestShop({ appType: 'restaurant', data: 'demo' })
let waiter: Call
let counter: Call
let table_no: string
let tablesMade = 0

beforeAll(async () => {
  waiter = await signIn(shop.server, 'waiter')
  counter = await signIn(shop.server, 'counter')
})

beforeEach(async () => {
  table_no = `T${++tablesMade}`
  await waiter('post', 'tables/createTableRestApi', { table_no })
  for (const call of [waiter, counter, shop.call]) await call('post', 'sales/cancel_saleRestApi')
})

const stored = <Doc extends object>(id: string) => shop.server.databases.maindb.get<Doc>(id)
const table = () => stored<TableDocument>(`table_${table_no}`)
const first = () => ({ table_no, order_no: 1 })
const kotIdOf = async (place: number) => (await table()).orders[0].Kots[place].sale_id
const get = (call: Call, key: string, query: Record<string, string | number>) =>
  call('get', `${key}?${new URLSearchParams(query as Record<string, string>)}`)

async function add(call: Call, ...dishes: string[]): Promise<void> {
  for (const dish of dishes) await call('post', 'sales/additemRestApi', { item: dishId(dish) })
}

const save = (call: Call, request: object) => call('post', 'sales/saveTableOrderRestApi', { table_no, ...request })

async function sendKot(order_no: number | 'new', ...dishes: string[]): Promise<Reply> {
  await add(waiter, ...dishes)
  return save(waiter, order_no === 'new' ? { isNewOrder: true, guests: 2, order_desc: 'No nuts' } : { order_no })
}

const openKot = async (call: Call) => call('post', 'sales/loadKotToCartRestApi', { sale_id: await kotIdOf(0) })
const saveEdit = async (call: Call) => save(call, { order_no: 1, isItEditKot: true, sales_id4kot: await kotIdOf(0) })
const makeBill = (call = counter) => call('post', 'sales/loadAllOrderItemBeforeCheckOutRestApi', first())
const pay = (amount_tendered: number, call = counter) =>
  call('post', 'sales/add_paymentRestApi', { payment_type: 'Cash', amount_tendered })
const checkOut = () => counter('post', 'sales/completeTakeOrderRestApi', { ...first(), checkNo: '77' })
const printBill = (call = waiter) => get(call, 'sales/getOrderBill', first())
const cancelOrder = (call: Call) => call('post', 'sales/deleteOrdersOfTableRestApi', first())
const split = (quantity_purchased: number) =>
  get(waiter, 'sales/splitBillRestApi', {
    tableno4split: table_no,
    order_no4split: 1,
    newSplitBill: JSON.stringify({ a: { index: 0, indx: 0, item_id: dishId('Kulfi'), quantity_purchased } })
  })

describe('an order', () => {
  it('is opened and paid by whoever has no other right than to take the payments of tables', async () => {
    const payer = { name: 'payer', password: 'payer', first_name: 'Pia', profile: '' }
    const roles = { tables: { viewOnMenu: true, view: { allowed: false }, takePayment: { allowed: true } } }
    await shop.call('post', 'employees', { ...payer, roles })
    const pia = await signIn(shop.server, 'payer')
    await sendKot('new', 'Kulfi')
    expect(await makeBill(pia)).toMatchObject({ status: 200, body: { total: 110 } })
    await pay(110, pia)
    expect(await pia('post', 'sales/completeTakeOrderRestApi', first())).toMatchObject({ status: 200 })
  })

  it('becomes one stored sale with the taxes and the charge of the tax profile, and frees its table', async () => {
    await sendKot('new', 'Kulfi', 'Lager 330 ml')
    await sendKot(1, 'Kulfi')
    await printBill()
    const bill = (await makeBill()).body
    // 200 with 5 % GST, 220 with 10 % VAT, and 5 % of both.
    expect(bill).toMatchObject({ total: 473, totalTax: 32, charges: { 'Service Charge 5%': 21 } })
    expect(bill.cart).toMatchObject([{ quantity: 2 }, { quantity: 1 }])
    await pay(500)
    const { sale_id } = (await checkOut()).body

    const sale = await stored<SaleDocument>(`sale_${String(sale_id)}`)
    const header = splitFields(SALE_HEADER, sale.sales_info)
    expect(header).toMatchObject({ tableNo: table_no, order_no: '1', checkNo: '77', total: '473', subtotal: '441' })
    const reported = sale.sale_items.map(text => {
      const { quantity_purchased, sellingPrice, itemTaxList, chargesList, total } = splitFields(SALE_LINE, text)
      const line = JSON.parse(
        `{"quantity_purchased":${quantity_purchased},"sellingPrice":${sellingPrice},"itemTaxList":${itemTaxList},"chargesList":${chargesList}}`
      ) as Parameters<typeof saleLineMoney>[0]
      return [saleLineMoney(line).total, Number(total)]
    })
    expect(reported.flat()).toEqual([220, 220, 253, 253])

    const { orders, printedOrders } = await table()
    expect([orders, printedOrders]).toEqual([[], undefined])
    const stock = async (dish: string) => (await stored<InventoryDocument>(`inventory_${dishId(dish)}`)).quantity
    expect([await stock('Kulfi'), await stock('Lager 330 ml')]).toEqual([0, 47])
    expect((await sendKot('new', 'Kulfi')).body).toEqual({ kotPrintInfo: { order_no: 2 } })
  })

  it('tells the kitchen only what an edit has changed, and all that a cancelled order no longer needs', async () => {
    await sendKot('new', 'Kulfi', 'Kulfi', 'Rasmalai', 'Masala Tea')
    const link = io(shop.server.url)
    onTestFinished(() => void link.close())
    const printed = vi.fn()
    await new Promise<void>(resolve => link.on('printKotReceipt', printed).on('connect', resolve))
    await openKot(waiter)
    await waiter('post', 'sales/DeleteItemFromCartRestApi', { item: 2 })
    await add(waiter, 'Kulfi')
    await saveEdit(waiter)
    await vi.waitFor(() => expect(printed).toHaveBeenCalled())
    expect(printed.mock.calls[0][0]).toMatchObject({
      tableNo: table_no,
      note: 'No nuts',
      kotInfo: {
        kot_items: [
          { name: 'Kulfi', quantity_purchased: 1, categoryId: 6 },
          { name: 'Rasmalai', quantity_purchased: -1 }
        ]
      }
    })

    await cancelOrder(waiter)
    await vi.waitFor(() => expect(printed).toHaveBeenCalledTimes(2))
    expect(printed.mock.calls[1][0]).toMatchObject({
      kotInfo: {
        kot_items: [
          { name: 'Kulfi', quantity_purchased: -3 },
          { name: 'Masala Tea', quantity_purchased: -1 }
        ]
      }
    })
  })

  it('keeps the payments of a bill that is made again', async () => {
    await sendKot('new', 'Kulfi')
    await makeBill()
    await pay(110)
    await sendKot(1, 'Kulfi')
    expect((await makeBill()).body).toMatchObject({ total: 220, amount_due: 110 })
  })

  it('has one list of payments for every device that makes its bill', async () => {
    await sendKot('new', 'Kulfi')
    await makeBill()
    await pay(10)
    await counter('post', 'sales/cancel_saleRestApi')
    expect((await makeBill(waiter)).body).toMatchObject({ total: 110, payments_total: 10 })
    expect((await cancelOrder(shop.call)).body.message).toContain('Money has been taken')
    await openKot(waiter)
    await waiter('post', 'sales/DeleteItemFromCartRestApi', { item: 1 })
    expect(
      (await save(waiter, { order_no: 1, isItEditKot: true, sales_id4kot: await kotIdOf(0), deleteKOT: true })).body
    ).toMatchObject({ message: expect.stringContaining('Money has been taken') as string })
    await waiter('post', 'sales/cancel_saleRestApi')

    await makeBill(shop.call)
    await makeBill()
    await pay(100)
    expect((await shop.call('get', 'sales/getSalesRestApi')).body).toMatchObject({
      payments: [{ payment_amount: 110 }]
    })
    await get(shop.call, 'sales/delete_paymentRestApi', { payment_id: 'Cash' })
    expect((await checkOut()).body.message).toContain('110 is still due')
    await pay(110)
    expect(await checkOut()).toMatchObject({ status: 200, body: { payments_total: 110 } })
    expect((await pay(10, shop.call)).body.message).toContain('not open any more')
    expect((await shop.call('post', 'sales/cancel_saleRestApi')).body).toMatchObject({ cart: [], payments: [] })
  })

  it('stays at its table when the cart is parked: only what the kitchen does not know is parked', async () => {
    await sendKot('new', 'Kulfi')
    await makeBill()
    await pay(10)
    await counter('put', 'sales/suspendSaleRestApi', {})
    expect((await counter('get', 'sales/allSuspendedSalesRestApi')).body).toEqual([])
    expect((await makeBill()).body).toMatchObject({ payments_total: 10 })

    await counter('post', 'sales/cancel_saleRestApi')
    await openKot(counter)
    await add(counter, 'Kulfi', 'Rasmalai')
    expect((await pay(10)).body).toContain('is paid with the bill')
    await counter('put', 'sales/suspendSaleRestApi', {})
    const [{ sale_id }] = (await counter('get', 'sales/allSuspendedSalesRestApi')).body as unknown as [
      { sale_id: number }
    ]
    await counter('post', 'sales/unsuspendSaleRestApi', { suspended_sale_id: sale_id })
    await pay(300)
    expect((await counter('post', 'sales/completeSaleRestApi', {})).body).toMatchObject({
      cart: [
        { name: 'Kulfi', quantity: 1 },
        { name: 'Rasmalai', quantity: 1 }
      ]
    })
  })

  it('is owed by whom the till chose that took the credit, also at the next till', async () => {
    const [chosen, corrected] = [9001, 9002]
    for (const person_id of [chosen, corrected])
      await shop.server.databases.maindb.put({
        _id: `customer_${person_id}`,
        person_id,
        allow_credit: 'Allow',
        credit_limit: 500
      } as object)
    await sendKot('new', 'Kulfi')
    await makeBill()
    await makeBill(waiter)
    await counter('post', 'sales/addCustomer2SaleRestApi', { customer_id: chosen })
    await counter('post', 'sales/add_paymentRestApi', { payment_type: 'Sale on credit', amount_tendered: 60 })
    expect((await waiter('get', 'sales/getSalesRestApi')).body).toMatchObject({ customer_id: chosen, amount_due: 50 })
    await waiter('post', 'sales/addCustomer2SaleRestApi', { customer_id: corrected })
    await pay(50)
    expect((await checkOut()).body).toMatchObject({ customer_id: corrected, payments_total: 110 })
  })

  it('has no customer any more at any till, once one has taken him off the bill', async () => {
    const customer_id = 9003
    await shop.server.databases.maindb.put({ _id: `customer_${customer_id}`, person_id: customer_id } as object)
    await waiter('post', 'sales/addCustomer2SaleRestApi', { customer_id })
    await sendKot('new', 'Kulfi')
    await sendKot(1, 'Kulfi')
    expect((await makeBill()).body).toMatchObject({ customer_id })
    await counter('post', 'sales/addCustomer2SaleRestApi', {})
    expect((await makeBill(waiter)).body).not.toHaveProperty('customer_id')
  })

  it('keeps what was changed on a bill that is made again, also after another KOT', async () => {
    await sendKot('new', 'Kulfi', 'Kulfi', 'Rasmalai')
    const bill = (await makeBill()).body
    await counter('post', 'sales/editItemRestApi', { line: 1, quantity: 2, discount: 50, discountBy: 'percent' })
    await counter('post', 'sales/DeleteItemFromCartRestApi', { item: 2 })
    await add(counter, 'Masala Tea')
    const changed = (await makeBill()).body
    expect(changed.cart).toMatchObject([
      { name: 'Kulfi', quantity: 2, discount: 50 },
      { name: 'Masala Tea', quantity: 1 }
    ])
    expect(changed.total).toBeLessThan(Number(bill.total))

    // One Kulfi goes back to the kitchen and a beer is ordered.
    await openKot(waiter)
    await waiter('post', 'sales/removeitemRestApi', { item: dishId('Kulfi') })
    await saveEdit(waiter)
    await sendKot(1, 'Lager 330 ml')
    expect((await makeBill()).body.cart).toMatchObject([
      { name: 'Lager 330 ml', quantity: 1 },
      { name: 'Kulfi', quantity: 1, discount: 50 },
      { name: 'Masala Tea', quantity: 1 }
    ])
  })

  it('is split into two that name one parent', async () => {
    await sendKot('new', 'Kulfi', 'Kulfi', 'Kulfi')
    await split(1)
    expect((await table()).orders).toMatchObject([
      { order_no: 1, parent_order_no: 1, Kots: [{ KOT_bill: 220 }] },
      { order_no: 2, parent_order_no: 1, order_desc: 'splitBill', Kots: [{ KOT_bill: 110 }] }
    ])
  })

  it('lets the administrator edit and print what is printed already', async () => {
    await sendKot('new', 'Kulfi')
    await printBill()
    const replies = [await printBill(shop.call), await openKot(shop.call), await cancelOrder(shop.call)]
    expect(replies.map(({ status }) => status)).toEqual([200, 200, 200])
  })
})

type Step = () => Promise<unknown>
const quickPay = (call: Call, order: object) =>
  call('post', 'sales/quickSaleRestApi', { payment_type: 'Cash', amount_tendered: 220, ...order })

it.each<[string, before: Step[], refused: () => Promise<Reply>, RegExp]>([
  ['a KOT from an empty cart', [], () => sendKot(1), /cart is empty/],
  ['a KOT from a bill', [() => makeBill(waiter)], () => sendKot(1), /holds a bill/],
  ['a sent KOT as a new one', [() => openKot(waiter)], () => sendKot(1), /sent before/],
  ['a KOT for an order that is gone', [() => cancelOrder(counter)], () => sendKot(1, 'Kulfi'), /not open any more/],
  ['the checkout of an order that is gone', [makeBill, () => cancelOrder(waiter)], checkOut, /not open/],
  ['cancelling an order that was paid', [makeBill, () => pay(220)], () => cancelOrder(waiter), /Money has been taken/],
  [
    'a KOT that another device has changed',
    [() => openKot(waiter), () => openKot(counter), () => saveEdit(counter)],
    () => saveEdit(waiter),
    /another device/
  ],
  ['a bill over unsent lines', [() => add(counter, 'Kulfi')], makeBill, /not sent/],
  ['a KOT edit over unsent lines', [() => add(waiter, 'Kulfi')], () => openKot(waiter), /not sent/],
  ['a bill over an unsaved edit', [() => openKot(counter), () => add(counter, 'Kulfi')], makeBill, /not saved/],
  ['editing a printed order', [printBill], () => openKot(waiter), /cant be edited/],
  ['cancelling a printed order', [printBill], () => cancelOrder(counter), /cant be cancelled/],
  ['a second print', [printBill], printBill, /Maximum trial/],
  ['a waiter’s quick pay', [() => makeBill(waiter)], () => quickPay(waiter, first()), /no permission/],
  ['a bill as a take-away sale', [makeBill], () => quickPay(counter, {}), /at its table/],
  ['splitting off nothing', [], () => split(0), /Nothing is split/],
  ['splitting off everything', [], () => split(2), /Nothing would be left/],
  ['splitting off too much', [], () => split(3), /More is split off/],
  ['deleting a table with orders', [], () => waiter('post', 'tables/deleteTableApiRestApi', { table_no }), /pending/],
  ['deleting a merged table', [], () => waiter('post', 'tables/deleteTableApiRestApi', { table_no: 18 }), /merged/],
  ['deleting a reserved table', [], () => waiter('post', 'tables/deleteTableApiRestApi', { table_no: 16 }), /reserved/],
  ['table zero', [], () => waiter('post', 'tables/createTableRestApi', { table_no: '0.0' }), /Greater Than Zero/],
  ['a long number', [], () => waiter('post', 'tables/createTableRestApi', { table_no: '12345678901' }), /at most 10/]
])('refuses %s and changes nothing', async (_name, steps, refused, words) => {
  await sendKot('new', 'Kulfi', 'Kulfi')
  for (const step of steps) await step()
  const before = await table()
  expect((await refused()).body.message).toMatch(words)
  expect(await table()).toEqual(before)
})

it('keeps no stock of dishes that a plan has made, since no sale takes them out', async () => {
  const id = dishId('Kulfi')
  const before = await stored<InventoryDocument>(`inventory_${id}`)
  const bomList = [{ item_id: `item_${id}`, quantity: 40, unitId: 1, baseUnitId: 1 }]
  const plan = { name: 'Sunday', status: 'approved', bomList, ingredientList: [] }
  expect(await shop.call('put', 'receipe/approveProductionPlan', plan)).toMatchObject({ status: 200 })
  expect(await stored(`inventory_${id}`)).toEqual(before)
})

it('books a table and a room once for one time, and not in the past', async () => {
  const at = (hours: number) => +dayjs().startOf('hour').add(hours, 'hour')
  const bookTable = (from: number, to: number) =>
    waiter('post', 'tableReservations/makeNewReservationApi', {
      table_no,
      contactInfo: '98',
      bookingTime: at(from),
      bookingEndTime: at(to)
    })
  const bookRoom = (from: number, to: number) =>
    waiter('post', 'hotel/createReservation', {
      roomsInfo: [{ roomId: 1 }],
      checkInDate: at(from),
      checkOutDate: at(to)
    })
  for (const book of [bookTable, bookRoom]) {
    const replies = [await book(2, 4), await book(3, 5), await book(4, 5), await book(-2, 1), await book(7, 7)]
    expect(replies.map(({ status }) => status)).toEqual([200, 400, 200, 400, 400])
  }
})
