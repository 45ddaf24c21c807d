/** Whoever makes calls by hand gets no further than with his screens. */
import { expect, it } from 'vitest'
import { openTestShop, signIn, type Call } from '../../test/harness/testClient'
import { SMALL_SHOP, TEA } from '../../test/harness/testShop'
import type { Right } from './permissions'

// Its administrator has every right there is.
const shop = openTestShop({ appType: 'restaurant', ...SMALL_SHOP })

/**
 * Never reset, so each employee gets a name of his own. Tests also read it for the name last given
 * and for a fresh table number.
 */
let hired = 0

/** Signs in somebody new who has these rights alone. */
async function withRights(...rights: Right[]): Promise<Call> {
  const name = `hand${++hired}`
  const roles: Record<string, Record<string, { allowed: boolean }>> = {}
  for (const right of rights) {
    // `sales.makeSale` and `sales.makeReturn` must end up in one `sales` entry, so the second
    // right may not replace what the first has made.
    const [module, named] = right.split('.')
    ;(roles[module] ??= {})[named] = { allowed: true }
  }
  await shop.call('post', 'employees', { name, password: name, first_name: name, profile: '', roles })
  return signIn(shop.server, name)
}

const add = (call: Call) => call('post', 'sales/additemRestApi', { item: TEA })
const pay = (call: Call, amount_tendered: number) =>
  call('post', 'sales/add_paymentRestApi', { payment_type: 'Cash', amount_tendered })
const changeMode = (call: Call, mode: string) => call('put', 'sales/changeModeRestApi', { mode, stock_location: '' })
/**
 * `toMatchObject` compares the lengths of arrays, so the cart must have exactly one line, whatever
 * stands in it.
 */
const ALLOWED = { status: 200, body: { cart: [{}] } }
const REFUSED = { status: 403 }

/**
 * Saves one tea as the order of a new table. The order number is assumed, not read from an answer,
 * so each caller needs a table without earlier orders.
 */
async function orderAt(table_no: string, waiter: Call) {
  await waiter('post', 'tables/createTableRestApi', { table_no })
  await add(waiter)
  await waiter('post', 'sales/saveTableOrderRestApi', { table_no, isNewOrder: true })
  return { table_no, order_no: 1 }
}

it('only who may take goods back gives money for them, also for a return that somebody else has parked', async () => {
  const [seller, taker] = [await withRights('sales.makeSale'), await withRights('sales.makeSale', 'sales.makeReturn')]
  for (const call of [seller, taker]) await add(call)
  expect(await changeMode(seller, 'return')).toMatchObject(REFUSED)
  // The refused change has left the cart a sale, for which this seller may take money. One tea
  // comes to 118.
  expect((await pay(seller, 118)).body).toMatchObject({ mode: 'sale', payments_total: 118 })

  expect(await changeMode(taker, 'return')).toMatchObject(ALLOWED)
  await taker('put', 'sales/suspendSaleRestApi')
  await seller('post', 'sales/completeSaleRestApi', {})
  const [{ sale_id }] = (await seller('get', 'sales/allSuspendedSalesRestApi')).body as unknown as { sale_id: number }[]
  const request = { suspended_sale_id: sale_id }
  // Taking up a parked return puts the seller's cart into return mode without `changeModeRestApi`.
  // Both calls that follow went through for him in a sale, so their refusal has to depend on the
  // cart's mode and not just on the right to call them.
  expect((await seller('post', 'sales/unsuspendSaleRestApi', request)).body).toMatchObject({ mode: 'return' })
  expect(await pay(seller, 118)).toMatchObject(REFUSED)
  expect(await seller('post', 'sales/completeSaleRestApi', {})).toMatchObject(REFUSED)
})

it('only who may send goods back to a supplier takes money for them', async () => {
  const buyer = await withRights('purchases.purchase')
  await buyer('put', 'receivings/additem2ReceivingsRestApi', { item: TEA })
  const request = { mode: 'return' }
  // `purchases.purchase` opens this call, so it is the requested mode that is refused.
  expect(await buyer('put', 'receivings/changeModeRestApi', request)).toMatchObject(REFUSED)
  const both = await withRights('purchases.purchase', 'purchases.return')
  expect(await both('put', 'receivings/changeModeRestApi', request)).toMatchObject({ status: 200, body: request })
})

it('a table is served, paid and cancelled by those who may do so, and not by who sells take-away', async () => {
  const waiter = await withRights('tables.view')
  const order = await orderAt('7', waiter)
  const makeBill = (call: Call) => call('post', 'sales/loadAllOrderItemBeforeCheckOutRestApi', order)

  const counter = await withRights('takeAway.makeSale')
  expect(await makeBill(counter)).toMatchObject(REFUSED)
  expect(await counter('post', 'sales/deleteOrdersOfTableRestApi', order)).toMatchObject(REFUSED)
  // Unlike the two calls before, this one is open to who sells take-away. It is refused because
  // the order belongs to a table.
  expect(await counter('post', 'sales/addCustomer2OrdersRestApi', order)).toMatchObject(REFUSED)

  const both = await withRights('takeAway.makeSale', 'tables.view')
  expect(await makeBill(both)).toMatchObject(ALLOWED)
  // `takeAway.makeSale` opens the payment call and `tables.view` the bill, but together they do
  // not amount to `tables.takePayment`.
  expect(await pay(both, 118)).toMatchObject(REFUSED)
  expect(await both('post', 'sales/setGlobalDiscount', { value: 99, bPercent: true })).toMatchObject(REFUSED)

  const payer = await withRights('tables.takePayment')
  await makeBill(payer)
  expect((await pay(payer, 118)).body).toMatchObject({ payments_total: 118 })
  await makeBill(both)
  expect(await both('get', 'sales/delete_paymentRestApi?payment_id=Cash')).toMatchObject(REFUSED)
  expect(await payer('post', 'sales/completeTakeOrderRestApi', order)).toMatchObject({ status: 200 })

  // The table's order is completed, so this tea starts a sale of no table, which
  // `tables.takePayment` does not cover.
  await add(payer)
  expect(await pay(payer, 118)).toMatchObject(REFUSED)
})

it.each([
  ['sales/editItemRestApi', { line: 1, discount: 50 }],
  ['sales/removeitemRestApi', { item: TEA }],
  ['sales/DeleteItemFromCartRestApi', { item: 1 }]
])('the bill of a table is made less only by who takes its payments: %s', async (key, request) => {
  const [waiter, payer] = [await withRights('tables.view'), await withRights('tables.takePayment')]
  // Two are hired in each case, so the table differs from case to case: after the eight hired by
  // the tests above, the first case gets table 910.
  const order = await orderAt(`9${hired}`, waiter)
  for (const call of [waiter, payer]) await call('post', 'sales/loadAllOrderItemBeforeCheckOutRestApi', order)
  expect(await waiter('post', key, request)).toMatchObject(REFUSED)
  // The same call may make the bill bigger: two teas at 118 are 236. What an edit does to the bill
  // decides, not the call.
  expect((await waiter('post', 'sales/editItemRestApi', { line: 1, quantity: 2 })).body).toMatchObject({ total: 236 })
  expect((await payer('post', key, request)).body.total).toBeLessThan(236)
})

it('no module comes onto the home screen of who has no right in it', async () => {
  const head = await withRights('employees.update', 'items.view')
  // The counter still stands at the head's own number, so he changes his own record.
  const name = `hand${hired}`
  // Flags with no granted right behind them: the one right sent for `reports` is not allowed, and
  // `backUpAndRestore` comes with none. `allowAll` is a plain boolean, which `isGranted` does not
  // take for a right.
  const flags = { viewOnMenu: true, allowAll: true }
  const roles = {
    employees: { viewOnMenu: true, update: { allowed: true } },
    items: { viewOnMenu: true, view: { allowed: true } },
    reports: { ...flags, view: { allowed: false } },
    backUpAndRestore: flags
  }
  expect(await head('put', `employees/${name}`, { first_name: name, profile: '', roles })).toMatchObject({
    status: 200
  })
  const stored = await shop.server.databases._users.get<{ roles: string[] }>(`org.couchdb.user:${name}`)
  const modules = Object.entries(JSON.parse(stored.roles[0]) as Record<string, { viewOnMenu: boolean }>)
  expect(modules.filter(([, { viewOnMenu }]) => viewOnMenu).map(([module]) => module)).toEqual(['employees', 'items'])
})

it('logins with known passwords are made only by who may give their rights', async () => {
  const resetter = await withRights('backUpAndRestore.reset', 'employees.create')
  const create = (call: Call, amounts: object) => call('post', 'demoApp/runDataCreator', amounts)
  // The same person may create customers below, so it is the employees that are refused:
  // `employees.create` does not suffice for logins that bring rights of their own.
  expect(await create(resetter, { employees: 1 })).toMatchObject(REFUSED)
  expect(await create(await withRights('backUpAndRestore.reset'), { employees: 1 })).toMatchObject(REFUSED)
  expect(await create(resetter, { customers: 1 })).toMatchObject({ status: 200 })
  expect((await create(shop.call, { employees: 1 })).body.message).toContain('New logins')
})
