/*
 * Runs the order screens on a signed-in test device, with a test store server and a fake mail
 * sender. Every test starts from `openList`, which opens the list and then swaps in three fixed
 * rows; tests about low stock put the real rows or an empty list back. Where a method waits for a
 * dialog, the call and `answer` run together in `Promise.all`, because awaiting the call first
 * would never end. Results are read from the rows left, the requests the sender received and the
 * text messages recorded by a spy.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { noteFault } from '../../../test/harness/faults'
import { fakeMailSender } from '../../../test/harness/mailSender'
import { serverForTests, signedInDevice } from '../../../test/harness/openScreen'
import type { StateName } from '../../core/screenStates'
import type { OrderItemsScreen } from './OrderItemsCntrlr'

const shop = serverForTests({ plain: noteFault })
/**
 * Ids of suppliers on the test server; the tests rely on the first having an e-mail address and
 * the second none.
 */
const WITH_EMAIL = 13
const WITHOUT_EMAIL = 14
/**
 * Follows from the default quantities of `openList`. Dal is left out because Number(' 0.0 ') is 0,
 * and Salt moves up to 2 because numbering comes after that filter. 'two bags' stays: it gives
 * NaN, which is not 0.
 */
const MESSAGE = 'Take Order of \n1) Rice\t5,\n2) Salt\ttwo bags'

/**
 * Gives the same answer to whatever media query is asked. A test may call it again to change the
 * device halfway.
 */
const beAt = (isPhone: boolean) => vi.stubGlobal('matchMedia', () => ({ matches: isPhone }))
beforeEach(() => beAt(true))
afterEach(() => vi.unstubAllGlobals())

async function openList(supplier_id: number | null, quantities = [5, ' 0.0 ', 'two bags']) {
  const [device, sender] = await Promise.all([signedInDevice({ shop }), fakeMailSender()])
  const { APPCONFIG, appState, phonePrograms, receivingDataSvc, supplierServerApis } = device.services
  APPCONFIG.mailSenderRoot = sender.root
  // Done before the screen opens, so that the purchase it loads already names this supplier.
  await supplierServerApis.addSupplier2RecApi({ supplier_id })
  const screen = await device.open<OrderItemsScreen>('app.ItemstoBordered')
  // Waits in a turn of its own, behind the one in which the screen loads the purchase, so that
  // both readings are over before the list is replaced.
  await receivingDataSvc.inTurn(() => vi.waitUntil(() => !screen.isReadingLowStock))
  const low = [...screen.orderRows()]
  // A new array also starts without deleted items and without a picked supplier, since both are
  // remembered by array.
  appState.OrderItems = ['Rice', 'Dal', 'Salt'].map((name, at) => ({
    item_id: -at,
    name,
    receiving_quantity: quantities[at]
  }))
  return { ...device, screen, sender, low, sms: vi.spyOn(phonePrograms, 'writeSms').mockReturnValue() }
}

it('lists a low item once however often it is visited, and a deleted one no more', async () => {
  const { answer, low, open, screen, services } = await openList(null)
  // The real low rows return in a new array but remain the same row objects, so they still count
  // as offered and untouched.
  services.appState.OrderItems = [...low]
  screen.orderRows()[0].checked = true
  await Promise.all([screen.confirmDeleteAll(), answer('Ok')])
  const picker = await open<OrderItemsScreen>('app.orderItems')
  await vi.waitUntil(() => !picker.isReadingLowStock)
  // This item is still listed, so adding it must not give a second row.
  picker.addItem2OrderCart(services.itemDataSvc.getItemByItemId(low[1].item_id!)!)
  expect(picker.orderRows()).toEqual(low.slice(1))
})

it('lists two low items of one name, each with its own stock', async () => {
  const { caughtUp, low, open, services } = await openList(null)
  const { itemDataSvc } = services
  // Both ids are taken out so that each soap is created as an item of its own and not as the
  // copied one.
  const { _id, item_id: _itemId, ...item } = (await itemDataSvc.getFullItemJson(low[0].item_id!))!
  // With a reorder level of 5, only the stocks 1 and 2 are low. The soap with 90 shares the name,
  // so matching by name alone could give a row the wrong id.
  for (const quantity of [90, 1, 2]) {
    const soap = { ...item, name: 'Soap', item_number: `soap-${quantity}`, reorderLevel: 5 }
    await itemDataSvc.createItem({ ...soap, initialStock: [{ quantity, unitsInfo: item.unitsInfo }] })
  }
  await caughtUp()
  const list = await open<OrderItemsScreen>('app.orderItems')
  await vi.waitUntil(() => !list.isReadingLowStock)
  const soaps = list.orderRows().filter(({ name }) => name === 'Soap')
  expect(soaps.map(row => row.quantity)).toEqual([1, 2])
  // Looks the stock up through the id of each row, which shows that the ids were matched to the
  // right soaps and not swapped.
  expect(soaps.map(row => itemDataSvc.getItemByItemId(row.item_id!)?.quantity)).toEqual([1, 2])
})

it('drops what was delivered meanwhile, unless somebody has typed there, and shows the stock of today', async () => {
  const { caughtUp, low, open, services } = await openList(null)
  services.appState.OrderItems = []
  const visit = async (state: StateName) => {
    const list = await open<OrderItemsScreen>(state)
    await vi.waitUntil(() => !list.isReadingLowStock)
    return list
  }
  const [typed, untouched] = (await visit('app.orderItems')).orderRows()
  // Kept as a number now, because the next visit writes the new stock into the same row.
  const before = typed.quantity!
  typed.receiving_quantity = '2 boxes'
  // Both items are restocked well beyond low. Only the typed row may survive, as its quantity no
  // longer equals the one offered.
  for (const { item_id = 0 } of [typed, untouched]) {
    const [batch] = (await services.itemDataSvc.getBatchesByItemId(item_id))!.batches
    await services.itemsServerApis.saveInventoryApi({ item_id, stockKey: batch.stockKey, newQuantity: 1000 })
  }
  await caughtUp()
  const rows = (await visit('app.ItemstoBordered')).orderRows()
  // One fewer than before: the untouched row has gone, and the typed one stays although its item
  // is not low any more.
  expect(rows).toHaveLength(low.length - 1)
  expect(rows.find(({ item_id }) => item_id === typed.item_id)).toMatchObject({
    quantity: before + 1000,
    receiving_quantity: '2 boxes'
  })
})

it('sends the same text both ways, and keeps the list until the mail is out', async () => {
  const { answer, screen, sender, services, sms } = await openList(WITH_EMAIL)
  const log = vi.spyOn(services.loggerSvc, 'error')
  sender.status = 500
  // Dal has quantity zero, hence the question. The text message goes out before the mail fails,
  // and the three rows must still be there afterwards.
  await Promise.all([screen.sendMailandMsg(), answer('NO THANKS')])
  expect(await answer('Close')).toContain('Error While calling sendEmailApiError(HTTP status500)')
  expect([screen.orderRows().length, log.mock.calls]).toEqual([3, []])

  sender.status = 200
  await Promise.all([screen.sendEmailOrder(), answer('NO THANKS')])
  expect([await answer('Ok'), screen.orderRows()]).toEqual(['Success\nYour order is successfully placed', []])
  // Just one message from two sendings, since `sendEmailOrder` writes none.
  expect(sms.mock.calls).toEqual([[expect.stringMatching(/^\d{10}$/), MESSAGE]])
  // Entry 0 is the mail that was answered with 500.
  expect(sender.received[1]).toMatchObject({ path: '/sendEmail', query: { Content: MESSAGE } })
  expect(sender.received[1].headers.join()).not.toMatch(/mappsessionid|clientid/)
})

it.each([
  ['is also that of the next purchase', false, WITH_EMAIL],
  ['does not become that of goods in the purchase cart', true, WITHOUT_EMAIL]
])('the supplier who is picked for an order %s', async (_rule, hasGoods, supplier_id) => {
  // The purchase begins with the other supplier. With an empty cart it takes over the picked one,
  // 13; with goods in it, it keeps 14. The order goes to 13 in both cases.
  const { arrivedAt, low, open, services } = await openList(WITHOUT_EMAIL)
  if (hasGoods) await services.receivingsServerApis.addItem2ReceivingsCartApi({ item: low[0].item_id! })
  const screen = await open<OrderItemsScreen>('app.orderItems')
  const picked = services.supplierDataSvc.getAllSuppliers().find(({ person_id }) => person_id === WITH_EMAIL)!
  screen.openSupplierSelect()
  await arrivedAt('app.suppliers')
  await services.pickers.current('app.suppliers')!.choose(picked)
  const list = await arrivedAt<OrderItemsScreen>('app.orderItems')
  expect(list.orderSupplier()).toMatchObject({ supplier_id: WITH_EMAIL, supplier_phone: picked.phone_number })
  expect(await services.receivingsServerApis.getReceivingsApi()).toMatchObject({ supplier_id })
})

it('says what to do with an order that is too long to be mailed', async () => {
  const { answer, screen, services } = await openList(WITH_EMAIL)
  const row = (item_id: number) => ({ item_id, name: `Low item ${item_id}`, receiving_quantity: 12 })
  // Each row adds at least 17 characters to the message, so 2000 rows come to over 34,000, far
  // above the 8000 from which the advice is given. No row is zero, so no question comes first.
  services.appState.OrderItems = Array.from({ length: 2000 }, (_, at) => row(at))
  await screen.sendEmailOrder()
  expect([await answer('Close'), screen.orderRows().length]).toEqual([expect.stringContaining('too long'), 2000])
})

// An undefined quantity list selects the defaults of `openList`. 0, '' and '00' all count as zero,
// so that order is refused outright, while a single zero row only leads to the question.
it.each([
  [null, undefined, 'Close', 'Please add the supplier'],
  [WITHOUT_EMAIL, undefined, 'Close', 'no e-mail address'],
  [WITH_EMAIL, [0, '', '00'], 'Close', 'Please enter an order quantity'],
  [WITH_EMAIL, undefined, 'YES EDIT', 'order quantity zero']
])('mails nothing to supplier %s with the quantities %j', async (supplier, quantities, button, text) => {
  const { answer, screen, sender } = await openList(supplier, quantities)
  const [, told] = await Promise.all([screen.sendEmailOrder(), answer(button)])
  expect([told, sender.received, screen.orderRows().length]).toEqual([expect.stringContaining(text), [], 3])
})

// The last column is the number of rows left and also tells whether sending was impossible: 0
// after a message went out, 3 otherwise. The desktop shell is refused despite its touch screen.
it.each([
  ['a phone', 'MobileApp', true, 1, 0],
  ['a PC', 'MobileApp', false, 0, 3],
  ['the desktop shell', 'DeskTopApp', true, 0, 3]
] as const)('leads on to selling after the text message of %s', async (_on, clientType, hasTouch, messages, rows) => {
  // No quantity is zero here; otherwise `sendMsgOrder` would not move on to selling.
  const { answer, arrivedAt, screen, services, sms } = await openList(WITHOUT_EMAIL, [1, 2, 3])
  services.appState.clientType = clientType
  beAt(hasTouch)
  if (rows) {
    await screen.sendMailandMsg()
    expect(await answer('Close')).toContain('no e-mail address. Text messages can be sent from phones only')
  }
  await screen.sendMsgOrder()
  if (rows) expect(await answer('Close')).toContain('Nothing was sent')
  await arrivedAt('app.sales')
  expect([sms.mock.calls.length, screen.orderRows().length]).toEqual([messages, rows])
})

it('hands a text message to the sender on its own host', async () => {
  const { sender, services } = await openList(null)
  await services.placeOrderServerApis.sendSmsApi({ number: '1', message: 'Hello' })
  expect(sender.received).toMatchObject([{ path: '/sendSms', query: { number: '1', message: 'Hello' } }])
})
