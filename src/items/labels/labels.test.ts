/*
 * Drives the label window, the label list and the printing through an opened items screen. The
 * printer's method is replaced by a spy, so a test reads what would have been printed. All tests
 * but one share the server `shop`; the one that rewrites an item document opens without it. Where
 * a test changes stored data, it waits for `caughtUp` before it lists or prints. Messages and
 * questions are answered by the text of a button, and a call that waits for such an answer has to
 * run beside it.
 */
import { expect, it, vi } from 'vitest'
import { noteFault } from '../../../test/harness/faults'
import { openItems, type ItemsDevice } from '../../../test/harness/itemsScreen'
import { serverForTests } from '../../../test/harness/openScreen'
import type { ItemDocument } from '../../../store-server/documents'
import type { LabelRow } from './labelRows'

const shop = serverForTests({ plain: noteFault })

/**
 * Gives a function that reads the jobs when it is called, so it can be made before anything
 * prints. A job is a list of names, one for each label: two copies show as the same name twice.
 */
function printed({ services }: ItemsDevice) {
  const { mock } = vi.spyOn(services.printHelperSvc, 'printBarcode').mockReturnValue()
  return () => mock.calls.map(([{ item }]) => (item as LabelRow[]).map(({ name }) => name))
}

// `skuFull` pairs the attribute names with the parts of `skuName`: S/Black becomes Size:S,
// Colour:Black, and no attributes give two dashes. The space before Exp. belongs to the text.
it.each([
  ['Washing Powder 1 kg', { mrp: 'MRP 90 /-', sellingPrice: 'Price 84 /-', skuFull: '--', bOTG: 'Fixed Price' }],
  ['Rubber Slippers', { skuName: 'S/Black', skuFull: 'Size:S, Colour:Black', expiry: ' Exp.: N.A.', copies: 1 }]
])('the label of %s reads %o', async (name, texts) => {
  const { screen, stored } = await openItems({ shop })
  const { info, batches } = await stored(name)
  await screen.showBarcodeGeneratorPopup(info, batches[0])
  expect(screen.barcodeParams).toMatchObject({ ...texts, name, barcode: info.item_number, company: 'Green Basket' })
})

it('the label of goods that are sold by the box has the price of a box', async () => {
  const { screen, stored } = await openItems({ shop })
  const { info, batches } = await stored('LED Bulb 9 W')
  const BOX = info.defaultPurchaseUnitId
  // Only the box gets 870, so the label can show it only if the price is taken from the default
  // selling unit.
  batches[0].unitsInfo[BOX].pProfilesData[1].sellingPrice = 870
  await screen.showBarcodeGeneratorPopup({ ...info, defaultSellingUnitId: BOX }, batches[0])
  expect(screen.barcodeParams).toMatchObject({ sellingPrice: 'Price 870 /-' })
})

it('labels a batch without units with the prices of its item', async () => {
  const { screen, server, caughtUp } = await openItems()
  await screen.openListOfBarCode()
  const [{ _id, mrp, sellingPrice }] = screen.show.BarcodeData
  const item = await server.databases.maindb.get<ItemDocument>(_id)
  // Takes `unitsInfo` off each batch and keeps the rest under the same stock key, so that `rowOf`
  // has to fall back on the units of the item.
  const batches = Object.values(item.batches).map(({ unitsInfo: _none, ...batch }) => [batch.stockKey, batch])
  await server.databases.maindb.put({ ...item, batches: Object.fromEntries(batches) })
  await caughtUp()
  await screen.openListOfBarCode()
  expect(screen.show.BarcodeData[0]).toMatchObject({ _id, mrp, sellingPrice })
})

// 0 copies become 1 and 2.5 are rounded up to 3, hence one A and then three. The two refused calls
// add no job.
it('prints one row at least once, and none without a barcode or with labels switched off', async () => {
  const items = await openItems({ shop })
  const jobs = printed(items)
  const row = { sn: '', name: 'A', barcode: '1' }
  for (const copies of [0, 2.5]) items.screen.printBarcode({ ...row, copies })
  items.screen.printBarcode({ ...row, barcode: '' })
  expect(await items.answer('Close')).toContain('Barcode should be of valid length.')
  // Comes after the jobs that should print, since each later call is refused.
  items.services.appState.mergedConfigurationsData!.barcode!.enable = false
  items.screen.printBarcode(row)
  expect(await items.answer('Close')).toContain('Enable Barcode Disabled')
  expect(jobs()).toEqual([['A'], ['A', 'A', 'A']])
})

it('keeps ticks and changes from page to page, and prints the ticked rows', async () => {
  const items = await openItems({ shop })
  const { screen } = items
  const jobs = printed(items)
  const rows = () => screen.show.BarcodeData
  // Changes the row in place and sets the tick first, because `toggleRowSelect` reads `isChecked`
  // to choose between adding and removing.
  const tick = (at: number, change: object) =>
    screen.toggleRowSelect(Object.assign(rows()[at], change, { isChecked: true }))
  await screen.openListOfBarCode()
  const { name } = rows()[2]
  tick(0, { name: 'First', copies: 2 })
  // A ticked row with 0 copies stays in the selection but gives no label, unlike a row printed
  // from its own window.
  tick(1, { copies: 0 })
  tick(2, { name: 'Undone' })
  await screen.resetRow(rows()[2])
  expect(rows()[2]).toMatchObject({ name, isChecked: false })

  screen.handleNextInBulkPrint()
  // The pager returns no promise: the rows follow through a watcher, so the test waits for the
  // first number of the second page.
  await vi.waitFor(() => expect(rows()[0].sn).toBe(`${screen.pageSize + 1}(1)`))
  tick(0, { name: 'Later', copies: 1 })
  screen.handlePreviousInBulkPrint()
  await vi.waitFor(() => expect(rows()[0]).toMatchObject({ name: 'First', isChecked: true }))
  screen.showSelectedItems()
  // The first two rows and the one from the second page; the reset row is no longer among them.
  expect(rows()).toHaveLength(3)

  // `printMultiBarcode` waits for the answer, so awaiting it alone would never end. YES empties
  // the selection, yet the job is complete because its labels were gathered before the question.
  await Promise.all([screen.printMultiBarcode(), items.answer('YES')])
  expect([jobs(), screen.selectedItemsArr]).toEqual([[['First', 'First', 'Later']], []])
})

it('prints the prices of today from a list that was opened before, but keeps what was typed', async () => {
  const items = await openItems({ shop })
  const { screen, services } = items
  const print = vi.spyOn(services.printHelperSvc, 'printBarcode').mockReturnValue()
  await screen.openListOfBarCode()
  const rows = screen.show.BarcodeData.slice(0, 2)
  for (const row of rows) screen.toggleRowSelect(Object.assign(row, { isChecked: true, copies: 1 }))
  // Now differs from `sellingPriceRead`, which marks it as typed, so the new price of 77 must not
  // replace it.
  rows[1].sellingPrice = 'Only today'
  for (const { item_id, stockKey } of rows) {
    const batch = (await services.itemDataSvc.getBatchesByItemId(item_id))!.batches.find(
      one => one.stockKey === stockKey
    )!
    const { baseUnitId } = services.itemDataSvc.getItemByItemId(item_id)!
    batch.unitsInfo[baseUnitId].pProfilesData[1].sellingPrice = 77
    await services.itemsServerApis.updateBatch({ item: { ...batch, item_id } })
  }
  await items.caughtUp()
  await Promise.all([screen.printMultiBarcode(), items.answer('NO')])
  const [{ item }] = print.mock.calls[0]
  expect((item as LabelRow[]).map(({ sellingPrice }) => sellingPrice)).toEqual(['Price 77 /-', 'Only today'])
})

it('ticks every batch of the catalogue that has stock, and unticks them again', async () => {
  const { screen, services } = await openItems({ shop })
  // Serves as the expected count, so it has to cover the whole catalogue: beyond 1000 items the
  // limit would make it too small.
  const stock = await services.itemDataSvc.getFullItemQuantitiesInChunks({ skip: 0, limit: 1000 })
  await screen.openListOfBarCode()
  await screen.toggleAllItems(true)
  expect(screen.selectedItemsArr).toHaveLength(
    stock!.flatMap(({ batches }) => batches).filter(one => one.quantity > 0).length
  )
  expect(screen.show.BarcodeData.every(({ isChecked }) => isChecked)).toBe(true)
  await screen.toggleAllItems(false)
  expect([screen.selectedItemsArr, screen.show.BarcodeData.some(({ isChecked }) => isChecked)]).toEqual([[], false])
})

it('lists the lines of a purchase with their quantities, and tells of one that is not there', async () => {
  // The purchase is opened by the parameter and not by a call that the test could await, hence the
  // `waitFor` below.
  const { screen, services, answer } = await openItems({ shop, parameters: { receivingId: 1 } })
  const [{ receiving_items }] = await services.salesReturnsHelperSvc.getPurchaseDetails(1)
  const expected = receiving_items.map(({ stockKey, quantity_purchased }) => ({ stockKey, copies: quantity_purchased }))
  await vi.waitFor(() => expect(screen.show.BarcodeData).toMatchObject(expected))
  await services.itemsCommonDataSvc.bulkItemPrintForReceiving(99999)
  expect(await answer('Close')).toContain('could not be read')
})
