import { expect, it } from 'vitest'
import type { InventoryDocument, ItemDocument } from '../documents'
import { openTestShop } from '../testClient'

const shop = openTestShop()

const unitsInfo = {
  1: { refUnitId: 1, factor: 1, purchasePrice: 5, mrp: 12, pProfilesData: { 1: { sellingPrice: 10 } } }
}
const pen = {
  name: 'Pen',
  item_number: '890',
  ItemType: '',
  baseUnitId: 1,
  defaultSellingUnitId: 1,
  unitsInfo,
  is_serialized: false,
  imeiCount: 0
}
const phone = {
  ...pen,
  name: 'Phone',
  imeiCount: 1,
  initialStock: [{ uniqueDetails: [{ serialnumber: 'S1', imeiNumbers: ['351'] }] }]
}

const create = async (item: object) => (await shop.call('post', 'items/create', { item })).body.item_id as number
const sell = (item: number, more?: object) => shop.call('post', 'sales/additemRestApi', { item, ...more })

it('stores a new item so that it can be sold at once', async () => {
  const id = await create({
    ...pen,
    quantity: 1,
    itemNprice: 0,
    initialStock: [{ quantity: '20', batchId: '', expiry: null }]
  })
  expect((await shop.server.databases.maindb.get<ItemDocument>(`item_${id}`)).info).toEqual({
    ...pen,
    ItemType: 'Normal',
    isprepared: false,
    issellable: true,
    isbought: true
  })
  expect(await shop.server.databases.maindb.get<InventoryDocument>(`inventory_${id}`)).toMatchObject({ quantity: 20 })
  expect((await sell(id)).body).toMatchObject({ total: 10 })
  expect((await shop.call('post', 'items/create', { item: pen })).body).toEqual({ itemExists: true })
})

it('sells at the changed price, and not at all once deleted', async () => {
  const id = await create({ ...pen, name: 'Pencil' })
  const dearer = { 1: { ...unitsInfo[1], pProfilesData: { 1: { sellingPrice: 15 } } } }
  await shop.call('put', 'items/update', { item: { ...pen, name: 'Pencil', item_id: id, unitsInfo: dearer } })
  expect(((await sell(id)).body.cart as { price: number }[]).at(-1)!.price).toBe(15)
  await shop.call('delete', 'items/delete', { item: { item_id: id } })
  expect((await sell(id)).body).toBe('This item is not in the shop any more.')
})

it('knows which serial and IMEI numbers are taken', async () => {
  const id = await create(phone)
  const check = async (kind: string, request: object) =>
    (await shop.call('post', `items/validate${kind}`, request)).body
  const uids = phone.initialStock[0].uniqueDetails
  expect(await check('BulkUniqueDetails', { uids, bIncludeSold: false })).toBe('In use already: S1, 351')
  expect(await check('UniqueDetails', { uids: ['', '352'] })).toBe(true)
  expect(await check('SingleUniqueNumber', { uId: '351' })).toBe('In use already: 351')
  expect(await check('SingleUniqueNumber', { uId: '351', bEdit: true, item_id: id })).toBe(true)

  await shop.call('post', 'sales/cancel_saleRestApi')
  await sell(id, { uniqueDetails: uids[0] })
  await shop.call('post', 'sales/quickSaleRestApi', { payment_type: 'Cash', amount_tendered: 10 })
  expect(await check('BulkUniqueDetails', { uids, bIncludeSold: false })).toBe(true)
  expect(await check('BulkUniqueDetails', { uids, bIncludeSold: true })).toBe('In use already: S1, 351')
})
