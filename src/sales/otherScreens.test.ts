// @vitest-environment happy-dom
import dayjs from 'dayjs'
import { expect, it, vi } from 'vitest'
import { mountTemplate } from '../../test/harness/mountTemplate'
import { strikeCall } from '../../test/harness/networkFaults'
import { openScreen, serverForTests } from '../../test/harness/openScreen'
import { openTill } from '../../test/harness/openTill'
import type { StockedBatch } from '../catalogue/itemRecords'
import { sellingPriceOf } from '../catalogue/sellingPrice'
import type { SalesScreen } from './SalesCntrlr'
import type { SalesSettingScreen } from './SalesSettingCntrlr'

const shop = serverForTests()

it('the history adds up, shows papers beside the sale in progress, and follows an edit and a deletion', async () => {
  const till = await openTill()
  await till.scan(0)
  await till.screen.getTakings()
  const screen = await till.arrivedAt<SalesScreen>('app.managesales')
  const view = await mountTemplate('Sales/manageSales', screen)
  await view.sees('#365')
  const { manageData, paysummary, rowtotal } = screen.takings!
  expect(manageData.map(({ sale_id }) => sale_id)).toEqual([365, 364, 363, 362, 361])
  expect(paysummary.reduce((sum, { payment_amount }) => sum + payment_amount, 0)).toBeCloseTo(rowtotal)

  await screen.getInvoice(365)
  await view.sees('Change Due')
  expect(screen.receiptSale).toMatchObject({ total: Number(manageData[0].amount_due) })
  screen.closeInvoice()
  await screen.showReceiprforSale(364)
  screen.closeReceipt()
  expect([till.sale().cart.length, till.services.navHandler.getCurrentState()]).toEqual([1, 'app.managesales'])
  await screen.printShow(999)
  expect(await till.answer('Close')).toContain('There is no such sale.')

  await screen.openSalesEdit(365)
  const [{ first_name, person_id }] = screen.customersList
  await screen.saveEditSales({ ...screen.salesInfo!, customer_id: person_id })
  expect(screen.takings?.manageData[0].customer_name).toContain(first_name)
  const deleting = screen.deleteSale(screen.salesInfo!)
  await till.answer('Ok')
  await deleting
  expect(screen.takings?.manageData).toHaveLength(4)
})

it('the sales settings change nothing until they are saved, and then only what was changed here', async () => {
  const { answer, caughtUp, screen, services } = await openScreen<SalesSettingScreen>('app.salesSetting')
  const stored = () => services.appState.mergedConfigurationsData!.salesConfig!
  const before = { ...stored() }
  const view = await mountTemplate('Sales/salesSetting', screen)
  await view.press('Show OTG Price Prompt')
  expect(stored()).toEqual(before)

  const { getApplicationSettingsApi: read, updateApplicationSettingsApi: save } = services.settingsServerApis
  const theirs = await read()
  theirs.salesConfig!.showPriceConversion = !before.showPriceConversion
  await save(theirs)
  await caughtUp()
  await view.press('Submit')
  await view.sees('Successfully Updated Profile Settings')
  await caughtUp()
  const { showOtgPopup, showPriceConversion } = before
  expect(stored()).toMatchObject({ showOtgPopup: !showOtgPopup, showPriceConversion: !showPriceConversion })

  await view.press('Show OTG Price Prompt')
  strikeCall(services.settingsServerApis, 'updateApplicationSettingsApi', 'the request is lost')
  await screen.saveSalesSettings()
  expect(await answer('Close')).toContain('is not stored: please try again')
  await screen.saveSalesSettings()
  await caughtUp()
  expect(stored()).toMatchObject({ showOtgPopup, showPriceConversion: !showPriceConversion })
})

it('a sale keeps the price profile that it began with, also when it was parked', async () => {
  const till = await openTill()
  const { screen, services } = till
  const view = await mountTemplate('Sales/Sales', screen)
  const [retail, , delivery] = services.AppSettingDataSvc.getAllPriceProfiles()
  const pricesOf = (index: number) => {
    const { unitsInfo, baseUnitId } = services.itemDataSvc.getItemByItemId(till.goods[index].id)!
    return [retail, delivery].map(({ id }) => sellingPriceOf(services, unitsInfo[baseUnitId], id)?.sellingPrice)
  }
  const prices = () => till.sale().cart.map(({ price }) => price)

  await till.scan(0)
  void screen.updateProfileSettings(delivery.id)
  expect(await till.answer('Ok')).toContain(`This sale keeps the prices of "${retail.name}"`)
  await screen.suspendSale()
  await till.scan(0)
  await view.sees(delivery.name)
  expect(prices()).toEqual([pricesOf(0)[1]])
  await screen.openSuspendedSales()
  await screen.unSuspendSale(screen.suspendedSalesList[0].sale_id)
  await till.scan(1)
  await view.sees(retail.name)
  expect(prices()).toEqual([pricesOf(0)[0], pricesOf(1)[0]])
})

it('a price profile holds for all tills, so who may not change the settings is refused it in words', async () => {
  const { answer, screen, services } = await openTill({ user: 'cashier' })
  const profileId = () => services.appState.mergedConfigurationsData?.salesConfig?.pProfileId
  const before = profileId()
  void screen.updateProfileSettings(services.AppSettingDataSvc.getAllPriceProfiles().at(-1)!.id)
  expect(await answer('Close')).toContain('no permission')
  expect(profileId()).toBe(before)
})

it('an interstate sale that was parked has its address again', async () => {
  const { scan, screen, services } = await openTill({ shop })
  await scan(0)
  await screen.changeDispatchAddress(false)
  const typed = { shippingAddress: '1 Beach Road', state_name: 'Goa', pin_code: '403001' }
  Object.assign(services.appState.sales_address!, typed)
  await screen.suspendSale()
  expect(services.appState.sales_address?.state_name).toBeFalsy()
  await screen.openSuspendedSales()
  await screen.unSuspendSale(screen.suspendedSalesList[0].sale_id)
  expect(services.appState.sales_address).toEqual(typed)
})

it('Enter takes the newest batch that is on the shelf; those that are sold out come last', async () => {
  const { screen, services } = await openTill()
  const view = await mountTemplate('Sales/Sales', screen, services)
  const [tomorrow, yesterday] = [1, -1].map(days => dayjs().add(days, 'day').toISOString())
  const batch = (batchId: string, quantity: number, expiry = tomorrow) =>
    ({ batchId, stockKey: batchId, quantity, expiry, unitsInfo: {} }) as unknown as StockedBatch
  const batches = [
    batch('D100', 9),
    batch('D101', 12),
    batch('D102', 7, yesterday),
    batch('D103', 0),
    batch('D104', -1)
  ]
  const item = { item_id: 1, name: 'Tablet', hasExpiryDate: true }
  void screen.askForBatch(item, { _id: '', item_id: 1, hasVariants: false, bOTG: false, batches })
  await view.sees('D104')
  expect(view.texts('.batch-card').map(text => text.match(/D\d+/)![0])).toEqual([
    'D102',
    'D100',
    'D101',
    'D104',
    'D103'
  ])
  await vi.waitFor(() => expect(document.activeElement?.textContent).toContain('D101'))
})

it('a card shows the price of what a tap sells, and its unit', async () => {
  const { goods, screen, services } = await openTill()
  const item = services.itemDataSvc.getItemByItemId(goods[0].id)!
  const BOX = 2
  const unitsInfo = { ...item.unitsInfo, [BOX]: { pProfilesData: { 1: { sellingPrice: 18 } } } }
  const props = { item: { ...item, unitsInfo, defaultSellingUnitId: BOX } }
  const view = await mountTemplate('Sales/itemsCard', screen, services, props)
  expect(view.text()).toContain(`18.00 / ${services.itemDataSvc.getUnitById(BOX)!.name}`)
})

it('a cashier sees the sales settings without a way to save them', async () => {
  const { screen } = await openScreen<SalesSettingScreen>('app.salesSetting', { shop, user: 'cashier' })
  const view = await mountTemplate('Sales/salesSetting', screen)
  expect(view.text()).toContain('On The Bill Discount Method')
  expect(view.button('Submit')).toBeUndefined()
})

it.each<[string, (screen: SalesScreen) => unknown, string, object | undefined]>([
  [
    'an invoice number',
    screen => screen.setInvoiceNumberApi(7),
    'setInvoiceNumberRestApi',
    { sales_invoice_number: 7 }
  ],
  [
    'the invoice switch',
    screen => screen.setInvoiceNumberEnabledApi(true),
    'setInvoiceNumberEnabledRestApi',
    { sales_invoice_number_enabled: true }
  ],
  ['a counter order', screen => screen.sendOrder4PaymentcounterOrder(), 'saveTwoTerminalOdersRestApi', {}],
  ['a reset', screen => screen.resetSales(), 'deleteWholeSaleRestApi', undefined]
])('%s is sent, and its refusal is told', async (_what, act, key, body) => {
  const till = await openTill({ shop })
  await till.scan(0)
  const sent = vi.spyOn(till.services.httpClient, 'request')
  await act(till.screen)
  const { data, params, url } = sent.mock.lastCall![0] as { data?: object; params?: object; url: string }
  expect([url.split('/').at(-1), data ?? params]).toEqual([key, body])
  expect(await till.answer('Close')).toContain('501')
  expect(till.sale().cart).toHaveLength(1)
})

it('writes the owner which items are low; the notepad draws and does nothing', async () => {
  const { screen, services } = await openTill({ shop })
  const writeSms = vi.spyOn(services.phonePrograms, 'writeSms').mockReturnValue()
  services.appState.mergedConfigurationsData!.ownersInfo!.phone = '9000011111'
  screen.orderLowOrderItems([{ name: 'Tea' }, { name: 'Salt' }])
  expect(writeSms).toHaveBeenCalledWith('9000011111', 'Take Order of Tea,Salt')
  await (await mountTemplate('Sales/noteMakerSales', screen)).press('Save')
})

it('a counter order is sent from the cart and completed at the counter, and both modes end', async () => {
  const till = await openTill({ shop })
  const { appState, salesServerApis: server } = till.services
  await till.scan(0)
  Object.assign(appState, { iscounterOrderOrder: true, showPaymentCounter: true })
  const cart = await mountTemplate('Sales/cart', await till.open<SalesScreen>('app.cart'))
  expect(cart.button('Make Payments')).toBeUndefined()
  await cart.press('Send For Payment')
  expect(await till.answer('Close')).toContain('saveOrder4PaymentcounterOrderApi')

  // The stand-in has no counter: an ordinary checkout answers in its place.
  const complete = vi.spyOn(server, 'completeSale4CounterOrderApi').mockImplementation(() => server.completeSaleApi({}))
  const screen = await till.open<SalesScreen>('app.checkOut')
  await screen.payOnce({ payment_type: 'Cash', amount_tendered: 9999 })
  screen.Sale_id4TwoTerminal.sale_id = 7
  await (await mountTemplate('Sales/CheckOut', screen)).press('Send KOT')
  await till.answer('Ok')
  await vi.waitUntil(() => screen.bReceiptOpen)
  expect(complete.mock.calls).toEqual([[{ sale_id: 7 }]])
  screen.closeorderReceipt4ConterOrder()
  await till.arrivedAt('app.sales')
  await till.open('app.calculator')
  expect(appState).toMatchObject({ iscounterOrderOrder: false, showPaymentCounter: false })
})

it('a quotation begins with today’s dates, and keeps its own when it is edited', async () => {
  const till = await openTill({ shop })
  const { salesQuotationDataSvc } = till.services
  const quoted = { ...till.sale(), expDate: +new Date(2030, 0, 31), nxtCDate: +new Date(2030, 0, 15) }
  await till.screen.syncServerResult(quoted)
  expect(till.screen.deliveryData.expDate).toBeUndefined()

  salesQuotationDataSvc.setIsSQ(true)
  const screen = await till.open<SalesScreen>('app.cart')
  await screen.readSaleAgain()
  const days = () => [screen.deliveryData.expDate, screen.deliveryData.nxtCDate].map(date => date?.toDateString())
  await screen.syncServerResult(quoted)
  expect(days()).toEqual([new Date().toDateString(), new Date().toDateString()])
  salesQuotationDataSvc.setSQEdit(true)
  await screen.syncServerResult(quoted)
  expect(days()).toEqual(['Thu Jan 31 2030', 'Tue Jan 15 2030'])
})

it.each([
  ['addNewItemOfBarcode', 'add new item with barcode 8901?'],
  ['CheckBarcodeorName', 'is a barcode ?']
] as const)('%s asks, and leads to the items', async (ask, question) => {
  const { answer, arrivedAt, screen } = await openTill({ shop })
  screen[ask]('8901')
  expect(await answer('Ok')).toContain(question)
  await arrivedAt('app.items')
})

it('adds an item that was made for a code scanned at the payments to this sale, not to the next', async () => {
  const { answer, arrivedAt, goods, open, sale, scan, services } = await openTill({ shop })
  await scan(0)
  const payments = await open<SalesScreen>('app.payment')
  payments.codeScanned('4099999999999')
  await answer('Ok')
  await arrivedAt('app.items')
  await services.pickers.current('app.items')!.choose({ item_id: goods[1].id })
  await arrivedAt('app.payment')
  await expect.poll(() => sale().cart.map(({ item_id }) => item_id)).toEqual([goods[0].id, goods[1].id])
})

it('offers what is due after each scan at the payments, but keeps an amount that was typed', async () => {
  const { goods, open, sale, scan } = await openTill({ shop })
  await scan(0)
  const payments = await open<SalesScreen>('app.payment')
  await scan(1)
  expect(sale().amount_tendered).toBe(sale().amount_due)
  sale().amount_tendered = 500
  payments.codeScanned(goods[2].code)
  await expect.poll(() => sale().cart.length).toBe(3)
  expect(sale().amount_tendered).toBe(500)
})

it('chooses no way to pay the rest of a part payment, neither then nor for who comes back to it', async () => {
  const { open, sale, scan } = await openTill({ shop })
  await scan(0)
  const payments = await open<SalesScreen>('app.payment')
  expect(payments.payment_type).toBe('Cash')
  await payments.addPayment('Debit Card', 1)
  await expect.poll(() => [sale().payments.length, payments.payment_type]).toEqual([1, ''])
  await open('app.sales')
  expect((await open<SalesScreen>('app.payment')).payment_type).toBe('')
})

it('searches for the last of three quick texts, and sells an expired item only after a yes', async () => {
  const { answer, goods, sale, screen, services } = await openTill({ shop })
  for (const text of ['x', 'xy', goods[0].name]) screen.addThisItem2Cart(text)
  await expect.poll(() => screen.itemsList.map(({ name }) => name)).toEqual([goods[0].name])

  const item = (await services.itemDataSvc.getFullItemJson(goods[0].id))!
  for (const button of ['Cancel', 'Ok']) {
    screen.priceModal(item)
    expect(await answer(button)).toContain('This Item is Expired.')
  }
  await expect.poll(() => sale().cart).toMatchObject([{ item_id: goods[0].id, quantity: 1 }])
})

it('a stored sale that is being changed can be given up, also when it is empty, but gives way to no other', async () => {
  const { scan, screen, services } = await openTill()
  const menu = await mountTemplate('Sales/salesPopOver', screen)
  await menu.sees('Suspended Sales')
  services.appState.sale_id = 365
  await menu.sees('Cancel Sale')
  await scan(0)
  expect(menu.text()).not.toContain('Suspend')
})

it('asks the store server to book the sale to another employee only when the shop has one of that name', async () => {
  const till = await openTill()
  await till.screen.addEmployee2Sale('Cashier')
  expect(await till.answer('Close')).toContain("Employee does't Exist")
  const send = vi.spyOn(till.services.salesServerApis, 'addEmployee2SaleRestApi')
  await till.screen.addEmployee2Sale('cashier')
  expect(send).toHaveBeenCalledExactlyOnceWith({ employee_id: 'cashier' })
  expect(await till.answer('Close')).toContain('whoever is logged in')
})

it.each([
  [100, 'Selling price should be smaller than MRP'],
  [0, '']
])('a price of 150 with an MRP of %s is told "%s"', async (mrp, warning) => {
  const salesEditStruct = { name: 'Repair', unit: 'Nos', quantity: 1, purchasePrice: 0, discount: 0, price: 150, mrp }
  const view = await mountTemplate('Sales/salesEdit', { salesEditStruct })
  expect(/Selling price should[\w ]*MRP/.exec(view.text())?.[0] ?? '').toBe(warning)
})
