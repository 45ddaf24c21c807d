// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { mountTemplate } from '../../test/harness/mountTemplate'
import { RESTAURANT } from '../../test/harness/openOrder'
import { openScreen, serverForTests } from '../../test/harness/openScreen'
import type { RestaurantScreen } from './RestaurantCntrlr'

/**
 * Handed to every screen opened below, so that a waiter's and an administrator's device work with
 * the same store server.
 */
const shop = serverForTests(RESTAURANT)

/**
 * `table` searches the list anew at each call, so it gives the current entry, and undefined once
 * the table is gone, although its type does not say so.
 */
async function openTables(user = 'waiter') {
  const device = await openScreen<RestaurantScreen>('app.restaurant', { shop, user })
  const view = await mountTemplate('Restaurant/RestaurantMain', device.screen)
  const table = (number: string) => device.screen.tablesData.find(({ table_no }) => table_no === number)!
  return { ...device, view, table }
}

it('creates a table whose number is free and not zero, and deletes it after a question, also in easy process', async () => {
  const { answer, screen, services, table, view } = await openTables()
  await view.press('New Table')
  // '0.0' is zero as a number but not as a text, so a comparison with '0' would let it through.
  await view.type('Enter Table No', '0.0')
  await view.sees('Enter Table No Greater Than Zero')
  await view.type('Enter Table No', 'G1')
  await view.press('Submit')
  await view.sees('Table Already Exists')
  await view.type('Enter Table No', 'G2')
  await view.press('Submit')
  await view.sees('Table No G2')

  // Switched on only now, so that the deletions below show that the question is still asked in
  // this mode.
  services.appState.mergedConfigurationsData!.easyProcess = { value: true }
  await view.press('Delete Table')
  await view.press('Delete table 17')
  // `answer` gives back the text of the dialog it closes. The merged table 17 and table 12 with
  // its pending orders are refused; only G2 gets the question.
  expect(await answer('Ok')).toBe("Alert\nYou can't delete merged Table.")
  await view.press('Delete table 12')
  expect(await answer('Ok')).toContain('This table has pending orders')
  await view.press('Delete table G2')
  expect(await answer('Ok')).toBe('Delete Table\nDo you want to Delete Table?')
  // The table leaves the list some time after the answer, so this waits for it, and for the delete
  // screen to close.
  await expect.poll(() => [table('G2'), screen.deleteScreen]).toEqual([undefined, false])
})

it('says the state of each table in a word, and how long its guests have been there', async () => {
  const { view } = await openTables()
  const states = view.texts('.table-state')
  // The last digit of the minutes and the seconds are left open because the clock runs during the
  // test: the occupied table may show 0:30:00 to 0:39:59, the billed one 1:10:00 to 1:19:59.
  expect([states[0], states[1], states[8]].join()).toMatch(/^Free 0:00:00,Occupied 0:3\d:\d\d,Billed 1:1\d:\d\d$/)
})

it('cancels an order in details that follow the table; a printed one only for the administrator', async () => {
  const { answer, screen, table, view } = await openTables()
  screen.takeOrder4ThisTable(table('21'))
  await view.sees('Update Order')
  // Checked only after 'Update Order' is seen; before the details are drawn, the button would be
  // absent in any case.
  expect(view.button('Cancel order 1')).toBeUndefined()
  // The details of table 21 are not closed first, so this also shows that they change over to
  // table 14.
  screen.takeOrder4ThisTable(table('14'))
  await view.press('Cancel order 2')
  await answer('Ok')
  await expect.poll(() => view.texts('[aria-label^="Order "]').length).toBe(1)

  // The same order at table 21, now on an administrator's device, does have the button.
  const admin = await openTables('admin')
  admin.screen.takeOrder4ThisTable(admin.table('21'))
  await expect.poll(() => admin.view.button('Cancel order 1')).toBeDefined()
})

it('begins no order for so many guests that its KOTs would be refused', async () => {
  const { screen, services, table, view } = await openTables()
  screen.takeOrder4ThisTable(table('11'))
  await view.type('No. Of Guests', '98100')
  await view.press('New Order')
  await view.sees('At most 9999')
  // The state is still that of the tables screen, so no order was opened.
  expect(services.appState.currentState).toBe('app.restaurant')
})

it('asks about tables and their reservations, whatever their numbers look like', async () => {
  const { restaurantDataSvc, takeOrderServerApis } = (await openTables()).services
  // Table numbers are passed as the number 16 and as the text 'G1'; both have to find their
  // reservation.
  expect(await restaurantDataSvc.checkAlreadyReserved(16)).toMatchObject({ data: [{ reservation_id: 1 }] })
  expect(await restaurantDataSvc.checkReservation4table('G1')).toMatchObject([{ reservation_id: 2 }])
  expect(await restaurantDataSvc.getMaxOrderNo(12)).toEqual({ order_no: 1 })
  await takeOrderServerApis.deleteKotForOrderApi({ table_no: 12, order_no: 1, sale_id: 2 })
  await takeOrderServerApis.deletePresentOrderApi({ table_no: 12, order_no: 1 })
  const { data } = await takeOrderServerApis.getItemsForTableOrderApi({ table_no: 12, order_no: 1 })
  // Both deletions above have to resolve, and the order still answers with one item after them.
  expect(data.orderItems).toHaveLength(1)
})

it('lists the customers, and names the calls that this store server does not take', async () => {
  const { restaurantDataSvc, takeOrderServerApis: server } = (await openTables('admin')).services
  expect(JSON.stringify(await restaurantDataSvc.getCustomersApi())).toContain('Arjun')
  // The keys are the names expected in the messages, which are not always those of the methods:
  // the last call reports itself as 'EmployeeGrantDetailsError'.
  const refused = {
    saveGiftApi: () => server.saveGiftApi({}),
    cancelSalesApi: () => server.cancelSalesApi(),
    addItem2CartApi: () => server.addItem2CartApi({ item: 1 }),
    EmployeeGrantDetailsError: () => server.getEmployeeGrantDetails4loyalityApi({})
  }
  // The calls reject with a plain string and not an Error, hence the exact comparison.
  for (const [name, call] of Object.entries(refused))
    await expect(call()).rejects.toBe(`Error While calling ${name}(HTTP status501)`)
})

it('keeps the rooms of a lodging on the store server', async () => {
  const { hotelSvc } = (await openTables('admin')).services
  // The rooms get the ids 1 and 2 in this order. Renaming 2 and deleting 1 therefore leaves only
  // 'Jasmine'.
  await hotelSvc.createRooms([{ name: 'Lotus' }, { name: 'Rose' }])
  await hotelSvc.updateRoom({ id: 2, name: 'Jasmine' })
  await hotelSvc.deleteRoom({ id: 1 })
  // The list follows the documents and not the replies of the calls, so it may lag behind them.
  await expect.poll(() => hotelSvc.roomCollections.list).toMatchObject([{ name: 'Jasmine' }])
  // Room 1 is gone and no name is given. The rejection is the whole reply, which is why its status
  // can be read.
  await expect(hotelSvc.updateRoom({ id: 1 })).rejects.toMatchObject({ status: 400 })
})
