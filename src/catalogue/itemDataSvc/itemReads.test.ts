/*
 * Reads items through the whole path: a store server is filled with a few documents, the services
 * are linked to it and logged in, and the tests start once the item list has its stock. They share
 * one set of services and one database and leave the documents as they are. The only thing they
 * change there is the list of recipes, which one test expects to be empty at first.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { startStoreServer, type StoreServer } from '../../../store-server/storeServer'
import { linkToShop, logIn } from '../../../test/harness/linkToShop'
import { createTestServices } from '../../../test/harness/testServices'
import type { InventoryDocument } from '../itemDocuments'
import { inventoryDocument, itemDocument } from '../../../test/harness/smallCatalogue'
import type { BomData } from '../productionDocuments'

/**
 * A unit can be sold only when it is available and not yet sold.
 */
const unit = (serialnumber: string, itemAvailable: boolean, sold: boolean) => ({
  itemAvailable,
  sold,
  info: { serialnumber, imeiNumbers: [] }
})

const phone = itemDocument(3, { name: 'Phone', purchaseTaxes: [1, 2] }, { barcode: 'a' }, { barcode: 'b' })
const phoneStock: InventoryDocument = inventoryDocument(3, 4, 2)
// This is the stock of the second batch, b, as the batches are numbered from 0. Of its three units
// only "free" can still be sold.
phoneStock.stock.id_3_batch_1.uniqueDetails = {
  a: unit('free', true, false),
  b: unit('sold', true, true),
  c: unit('gone', false, false)
}

const taxes = [
  { _id: 'tax_1', id: 1, name: 'GST', percent: 2 },
  { _id: 'tax_2', id: 2, name: 'CESS', percent: 3 }
]

/** Item 2 has no stock document, and that of item 5 knows nothing of its new batch. */
const maindb = [
  ...taxes,
  ...[
    itemDocument(1, { bomData: { factor: 2 } as BomData }),
    itemDocument(2),
    phone,
    { ...itemDocument(4), deleted: '1' },
    itemDocument(5, {}, { barcode: 'new' })
  ],
  ...[inventoryDocument(1, 7), phoneStock, inventoryDocument(5, 0, 0)]
]

const services = createTestServices()
const { itemDataSvc } = services
let shop: StoreServer

// Each step needs the one before it. Documents go on arriving after the login, so the wait ends
// only when the stock is there too. The four quantities belong to the items 1, 2, 3 and 5; item 4
// is marked as deleted and never listed.
beforeAll(async () => {
  shop = await startStoreServer({ data: { maindb } })
  await linkToShop(services, shop)
  await logIn(services)
  await vi.waitFor(() =>
    expect(itemDataSvc.fullItemsCollection.map(({ quantity }) => quantity)).toEqual([7, undefined, 4, 0])
  )
})

// The services stop while their server still runs, so they are not left linked to a closed one.
afterAll(async () => {
  await services.appLifetime.stop()
  await shop.close()
})

// A number is turned into a document id, but a text is taken as one already, so "3" finds nothing.
// Item 2 has a document and still gives nothing, because its stock is missing.
it.each([
  [3, 'Phone'],
  ['item_3', 'Phone'],
  ['3', undefined],
  [2, undefined],
  [9, undefined]
])('reads item %j whole: %s', async (id, name) => {
  expect((await itemDataSvc.getFullItemJson(id))?.name).toBe(name)
})

it('reads batches with their stock and the units that can be sold', async () => {
  const batches = await itemDataSvc.getBatchesByItemId(3)
  expect(
    batches?.batches.map(({ barcode, quantity, uniqueDetails }) => [
      barcode,
      quantity,
      uniqueDetails.map(({ serialnumber }) => serialnumber)
    ])
  ).toEqual([
    ['a', 2, []],
    ['b', 2, ['free']]
  ])
  expect(await itemDataSvc.getItemQutityObj('item_3')).toEqual(batches)
  // The item and its stock are read together, so the missing inventory document fails the whole
  // read, which then gives nothing.
  expect(await itemDataSvc.getBatchesByItemId(2)).toBeUndefined()
})

it('keeps items and their stock together when some stock is missing', async () => {
  const page = { skip: 0, limit: 10 }
  const items = await itemDataSvc.getFullItemJsonsInChunks(page)
  expect(items?.map(({ item_id, quantity }) => [item_id, quantity])).toEqual([
    [1, 7],
    [3, 4],
    [5, 0]
  ])
  // Item 5 drops out here because its stock lacks its batch, while item 1, which has no batches at
  // all, stays with an empty list.
  const stocked = await itemDataSvc.getFullItemQuantitiesInChunks(page)
  expect(stocked?.map(({ item_id, batches }) => [item_id, batches.length])).toEqual([
    [1, 0],
    [3, 2]
  ])
  // The ids are deliberately not in ascending order: both lists must follow the order asked for,
  // so that a document and its stock share a position.
  const [documents, inventories] = await itemDataSvc.getBulkItemAndInventoryDocsByItemDocIds([
    { _id: 'item_3' },
    { _id: 'item_1' }
  ])
  expect([...documents, ...inventories].map(({ _id }) => _id)).toEqual([
    'item_3',
    'item_1',
    'inventory_3',
    'inventory_1'
  ])
  // The rejection is the text itself and not an Error, which is why it is compared with toBe.
  await expect(itemDataSvc.getBulkItemsAndInventoryDocsInChunks(0, 10)).rejects.toBe(
    'Contact Support Team. Items Issue.'
  )
})

// The list of recipes stays empty until filterBomList has been awaited, and then holds only items
// with bomData, here item 1.
it('reads recipes when they are asked for', async () => {
  expect(itemDataSvc.getAllBomList()).toEqual([])
  await itemDataSvc.filterBomList()
  expect(itemDataSvc.getAllBomList().map(({ item_id, bomData }) => [item_id, bomData])).toEqual([[1, { factor: 2 }]])
})

it('prices an ingredient by its latest batch, with the taxes on top', async () => {
  const item = (await itemDataSvc.getFullItemJson(3))!
  // The latest batch costs 50 a unit, so two cost 100, and the taxes of 2 and 3 percent make it
  // 105. When the price already includes tax, nothing is added and it stays 100.
  expect(await itemDataSvc.getTotalCostIngredientItem(item, 1, 2)).toBe(105)
  expect(await itemDataSvc.getTotalCostIngredientItem({ ...item, bPPTaxInclusive: true }, 1, 2)).toBe(100)
  await expect(itemDataSvc.getTotalCostIngredientItem({ ...item, item_id: 1 }, 1, 2)).rejects.toThrow('no batch')
})

// Both rows share one array of columns, as the items of an export do, so the second call must fill
// its row without adding the headings again. The unknown tax 9 is passed over.
it('fills the tax columns of an export once', () => {
  const columns: string[] = []
  const rows = [{}, {}]
  const texts = rows.map(row => itemDataSvc.getTaxById([1, 2, 9], 'Purchase Taxes%', row, columns))
  expect(texts[1]).toEqual(['GST-2', 'CESS-3'])
  expect(rows[1]).toEqual({ 'GST Purchase Taxes%': 2, 'CESS Purchase Taxes%': 3 })
  expect(columns).toEqual(['GST Purchase Taxes%', 'CESS Purchase Taxes%'])
})
