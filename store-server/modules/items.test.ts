/*
 * Runs the item calls through a test shop as a client would, then reads the item and inventory
 * documents straight from maindb to see what was stored. Small builders make the input: pen for a
 * plain item, phone for one with serial numbers, unit for a price in one unit. The cases follow an
 * item through creating, updating, counting stock and importing, and use the sales calls where a
 * price or a sold unit matters. Refusals go through refusalOf, which also proves that nothing was
 * written.
 */
import { describe, expect, it } from 'vitest'
import type { InventoryDocument, ItemDocument } from '../documents'
import { openTestShop } from '../../test/harness/testClient'

const category = { _id: 'category_1', id: 1, name: 'Stationery' }
const shop = openTestShop({ data: { maindb: [category] } })

/**
 * Unit ids, used as keys of unitsInfo and as the reference of one unit to another.
 */
const [NOS, BOX] = [1, 2]
/**
 * By default the unit refers to NOS with factor 1, which makes it a base unit. unit(95, NOS, 10)
 * is a pack of ten pieces that sells for 95.
 */
const unit = (sellingPrice: number, refUnitId = NOS, factor = 1) => ({
  refUnitId,
  factor,
  purchasePrice: 5,
  mrp: 12,
  pProfilesData: { 1: { sellingPrice, discountId: '' } }
})
const serial = (serialnumber: string, ...imeiNumbers: string[]) => ({ serialnumber, imeiNumbers })

let lastName = 0
/**
 * All pens share one barcode, and an item is refused only if name and barcode both match, so the
 * counter keeps them apart. Spreading the same pen again keeps its name, which the update cases
 * rely on.
 */
const pen = (more: object = {}) => ({
  name: `Pen ${++lastName}`,
  item_number: '890',
  ItemType: '',
  categoryId: 1,
  baseUnitId: NOS,
  unitsInfo: { [NOS]: unit(10) },
  ...more
})
/**
 * Sends no quantity: the entries themselves are the stock, one unit each. Without entries the item
 * starts with none.
 */
const phone = (...uniqueDetails: object[]) => pen({ is_serialized: true, initialStock: [{ uniqueDetails }] })

/**
 * Yields undefined despite its type if the name is taken, since that answer has no item_id.
 */
const create = async (item: object) => (await shop.call('post', 'items/create', { item })).body.item_id as number
const update = (item: object) => shop.call('put', 'items/update', { item })
const count = (change: object) => shop.call('put', 'items/saveInventoryRestApi', change)
const itemOf = (id: number) => shop.server.databases.maindb.get<ItemDocument>(`item_${id}`)
const stockOf = (id: number) => shop.server.databases.maindb.get<InventoryDocument>(`inventory_${id}`)
/**
 * In the order in which the batches were entered; the cases pick them apart by position.
 */
const batchesOf = async (id: number) => Object.values((await itemOf(id)).batches)
const priceOf = ({ unitsInfo }: Pick<ItemDocument['info'], 'unitsInfo'>) => unitsInfo[NOS].pProfilesData[1].sellingPrice

/**
 * Cancels the sale in progress first, so the total is that of this item alone. The result is the
 * sale or, after a refusal, its text.
 */
async function sell(item: number, more?: object) {
  await shop.call('post', 'sales/cancel_saleRestApi')
  return (await shop.call('post', 'sales/additemRestApi', { item, ...more })).body
}

/** The text of the refusal; nothing may have been written. */
async function refusalOf(call: () => Promise<{ status: number; body: Record<string, unknown> }>) {
  const { maindb } = shop.server.databases
  // The database raises update_seq with each write, so an equal value before and after shows that
  // the refused call left maindb untouched.
  const before = (await maindb.info()).update_seq
  const { status, body } = await call()
  expect([status, (await maindb.info()).update_seq]).toEqual([400, before])
  return body.message
}

describe('creating', () => {
  it('stores an item that can be sold at once, and no second one of its name and barcode', async () => {
    // The quantity is sent as text and must arrive in stock as the number 20.
    const item = pen({ initialStock: [{ quantity: '20', batchId: '', expiry: null }] })
    const id = await create(item)
    expect((await itemOf(id)).info).toMatchObject({ ItemType: '', issellable: true, isbought: true })
    expect(await stockOf(id)).toMatchObject({ quantity: 20 })
    expect(await sell(id)).toMatchObject({ total: 10 })
    expect((await shop.call('post', 'items/create', { item })).body).toEqual({ itemExists: true })

    // Deleting frees the name and barcode for a new item, but the old id is not given out again.
    await shop.call('delete', 'items/delete', { item: { item_id: id } })
    expect(await sell(id)).toBe('This item is not in the shop any more.')
    expect(await create(item)).toBeGreaterThan(id)
  })

  // Each row pairs a part of the message with fields laid over a valid pen. Units 2 and 3 refer to
  // each other and so never reach base unit 1. "A" is the serial of one phone and an IMEI of
  // another, which counts as entered twice. The two expiry texts name the same day, so both lots
  // of variant L are one. A quantity of 2 contradicts a single serial.
  it.each([
    ['below 0', { unitsInfo: { [NOS]: unit(-1) } }],
    ['below 0', { initialStock: [{ quantity: -1 }] }],
    ['above 0', { unitsInfo: { [NOS]: unit(1), [BOX]: unit(1, NOS, 0) } }],
    ['lead to its base unit', { unitsInfo: { [NOS]: unit(1), [BOX]: unit(1, 3, 2), 3: unit(1, BOX, 2) } }],
    ['1 of itself', { unitsInfo: { [NOS]: unit(1, NOS, 12) } }],
    ['must be units of the item', { defaultSellingUnitId: BOX }],
    ['categories', { categoryId: 9 }],
    ['Entered twice: A', phone(serial('A'), serial('B', 'A'))],
    ['needs its serial', phone(serial(''))],
    ['Entered twice: M', { hasVariants: true, initialStock: [{ skuName: 'M' }, { skuName: 'M' }] }],
    [
      'Entered twice: L',
      {
        hasVariants: true,
        initialStock: ['2098-01-05', '2098-01-05T00:00:00'].map(expiry => ({ skuName: 'L', expiry }))
      }
    ],
    ['The quantity is 2', { is_serialized: true, initialStock: [{ quantity: 2, uniqueDetails: [serial('C')] }] }]
  ])('refuses with "%s"', async (text, more) => {
    expect(await refusalOf(() => shop.call('post', 'items/create', { item: pen(more) }))).toContain(text)
  })
})

describe('updating', () => {
  it('keeps the type, clears an absent supplier and refuses the name of another item', async () => {
    // Both pens have the same barcode, so giving the first one the other's name makes them equal
    // in name and barcode.
    const [item, other] = [pen({ ItemType: 'Prepared', supplier_id: 7, hsn: '9608' }), pen()]
    const item_id = await create(item)
    await create(other)
    await update({ ...item, item_id, ItemType: '', supplier_id: undefined, hsn: undefined })
    // Absent fields are not treated alike: the supplier is emptied, while the hsn keeps its stored
    // value. The empty type that was sent does not replace "Prepared".
    expect((await itemOf(item_id)).info).toMatchObject({ ItemType: 'Prepared', supplier_id: '', hsn: '9608' })
    expect((await update({ ...other, item_id })).body).toEqual({ itemExists: true })
  })

  it('holds the prices of the item and of its newest batch in stock together; the others on the shelf keep theirs', async () => {
    const stock = (price: number, quantity: number) => ({ quantity, unitsInfo: { [NOS]: unit(price) } })
    const item = pen({ hasBatchNumber: true, initialStock: [stock(8, 5), stock(9, 5), stock(10, 0)] })
    const item_id = await create(item)
    // The item's price comes first, then those of its batches from oldest to newest.
    const prices = async () => [(await itemOf(item_id)).info, ...(await batchesOf(item_id))].map(priceOf)
    // The item was sent with price 10 but shows 9, the price of the second batch: the third is
    // newer but has no stock.
    expect(await prices()).toEqual([9, 8, 9, 10])
    // The new price reaches the item, the second batch and the sold-out third. The first still has
    // 5 on the shelf and keeps 8.
    for (const price of [10, 15]) {
      await update({ ...item, item_id, unitsInfo: { [NOS]: unit(price) } })
      expect(await prices()).toEqual([price, 8, price, price])
    }
    const [oldest, priced, soldOut] = await batchesOf(item_id)
    expect(await sell(item_id, { stockKey: priced.stockKey })).toMatchObject({ total: 15 })

    // Sends a quantity of 9 along with the price, to show at the end that changing a batch leaves
    // the stock alone: it stays at 5 + 5 + 0 = 10.
    const reprice = (batch: object, price: number) =>
      shop.call('put', 'items/updateBatch', { item: { ...batch, item_id, quantity: 9, unitsInfo: { 1: unit(price) } } })
    await reprice(priced, 16)
    await reprice(oldest, 7)
    await reprice(soldOut, 11)
    // Only the change to 16 reached the item, as that batch is the newest in stock. The older
    // batch at 7 and the sold-out one at 11 changed just themselves.
    expect(await prices()).toEqual([16, 7, 16, 11])
    expect((await stockOf(item_id)).quantity).toBe(10)
  })

  it('reaches every lot without a number: with a price, and with a further unit', async () => {
    // Lots that differ only in their expiry date. Unlike the numbered batches above, both have
    // stock and both must take the new price.
    const lot = (price: number, expiry: string) => ({ quantity: 5, expiry, unitsInfo: { [NOS]: unit(price) } })
    const item = pen({ hasExpiryDate: true, initialStock: [lot(8, '2090-01-01'), lot(9, '2091-01-01')] })
    const item_id = await create(item)
    const unitsInfo = { [NOS]: unit(10), [BOX]: unit(95, NOS, 10) }
    await update({ ...item, item_id, unitsInfo })
    for (const { stockKey, ...batch } of await batchesOf(item_id)) {
      expect(batch.unitsInfo).toEqual(unitsInfo)
      // A refusal would be a plain text without a total, so this proves that the added unit can be
      // sold from each lot.
      expect(await sell(item_id, { stockKey, unitId: BOX })).toHaveProperty('total')
    }
  })

  it('shows on the card the price that was changed last of any variant', async () => {
    const variant = (size: string, price: number) => ({ attributeInfo: { 1: size }, unitsInfo: { [NOS]: unit(price) } })
    const initialStock = [variant('1', 500), variant('2', 900)]
    const item_id = await create(pen({ hasVariants: true, attributes: [1], initialStock }))
    // The variant entered first and not the newest, so the 550 on the card can only come from its
    // being changed last.
    const [small] = await batchesOf(item_id)
    await shop.call('put', 'items/updateBatch', { item: { ...small, item_id, unitsInfo: { [NOS]: unit(550) } } })
    expect([priceOf((await itemOf(item_id)).info), ...(await batchesOf(item_id)).map(priceOf)]).toEqual([550, 550, 900])
  })

  it('takes a new base unit only until stock has been booked', async () => {
    const item = pen()
    const item_id = await create(item)
    // An item created without stock already has one batch, and that has to follow to the new base
    // unit: its only key becomes "2".
    await update({ ...item, item_id, baseUnitId: BOX, unitsInfo: { [BOX]: unit(99, BOX) } })
    expect(Object.keys((await batchesOf(item_id))[0].unitsInfo)).toEqual(['2'])
    // Also when the shelf is empty again.
    for (const newQuantity of [1, -1]) {
      await count({ item_id, newQuantity })
      expect(await refusalOf(() => update({ ...item, item_id }))).toContain('base unit cannot be changed')
    }
  })
})

describe('counting stock', () => {
  it('leaves a movement with its user, comment and unit, also below 0', async () => {
    const item_id = await create(pen({ unitsInfo: { [NOS]: unit(10), [BOX]: unit(100, NOS, 12) } }))
    // newQuantity is the change and not the new total. It counts in the base unit: -24 stays -24
    // although a box holds 12, and the unit is only noted with the movement, as a number.
    await count({ item_id, newQuantity: -24, uUnit: '2', comment: 'Lost' })
    const { quantity, stock, transactions } = await stockOf(item_id)
    expect([quantity, Object.values(stock)]).toEqual([-24, [{ quantity: -24 }]])
    expect(Object.values(transactions)).toMatchObject([
      { trans_user: 'admin', trans_comment: 'Lost', trans_unit: BOX, trans_inventory: -24 }
    ])
  })

  // Each row spoils one thing in an otherwise valid change that adds the phone N1. A missing
  // quantity and 0 get the same refusal. The last row takes out a serial that was never added.
  it.each([
    ['by how much', { newQuantity: undefined }],
    ['by how much', { newQuantity: 0 }],
    ['must be a number', { newQuantity: 'five' }],
    ['no such batch', { stockKey: 'id_1_batch_1' }],
    ['The quantity is 2', { newQuantity: 2 }],
    ['N1 is not in stock', { newQuantity: -1 }]
  ])('refuses with "%s"', async (text, more) => {
    const change = { item_id: await create(phone()), newQuantity: 1, uniqueDetails: [serial('N1')], ...more }
    expect(await refusalOf(() => count(change))).toContain(text)
  })

  it('refuses stock for a deleted item', async () => {
    const item_id = await create(pen())
    await shop.call('delete', 'items/delete', { item: { item_id } })
    expect(await refusalOf(() => count({ item_id, newQuantity: 1 }))).toContain('was deleted')
  })

  it('knows at each step which serial and IMEI numbers are taken', async () => {
    const uids = [serial('S1', '351')]
    const item_id = await create(phone(...uids))
    const check = async (kind: string, request: object) =>
      (await shop.call('post', `items/validate${kind}`, request)).body
    expect(await check('BulkUniqueDetails', { uids, bIncludeSold: false })).toBe('In use already: S1, 351')
    // An empty number is never taken, so units without a serial or IMEI pass.
    expect(await check('UniqueDetails', { uids: ['', '352'] })).toBe(true)
    expect(await check('SingleUniqueNumber', { uId: '351' })).toBe('In use already: 351')
    // While an item is edited, its own numbers don't count as taken.
    expect(await check('SingleUniqueNumber', { uId: '351', bEdit: true, item_id })).toBe(true)
    expect(await refusalOf(() => count({ item_id, newQuantity: 1, uniqueDetails: uids }))).toContain('In use already')

    // Units taken out by a count are not sold ones: their numbers are free even if sold units are
    // included.
    await count({ item_id, newQuantity: -1, uniqueDetails: uids })
    expect(await check('BulkUniqueDetails', { uids, bIncludeSold: true })).toBe(true)
    await count({ item_id, newQuantity: 1, uniqueDetails: uids })
    // A sold unit differs: its numbers are free for coming back into stock, but taken as soon as
    // sold units are included.
    await sell(item_id, { uniqueDetails: uids[0] })
    await shop.call('post', 'sales/quickSaleRestApi', { payment_type: 'Cash', amount_tendered: 10 })
    expect(await check('BulkUniqueDetails', { uids, bIncludeSold: false })).toBe(true)
    expect(await check('BulkUniqueDetails', { uids, bIncludeSold: true })).toBe('In use already: S1, 351')
  })
})

it('imports the good rows of a sheet and names the others', async () => {
  const ruler = { Name: 'Ruler', 'Category Name': 'stationery', 'Selling Price': '20', Quantity: '3' }
  // Rows are counted as in the sheet, where the header is row 1, so the second ruler is row 3. The
  // first ruler is created, which makes the second a duplicate; its category matches in spite of
  // the small initial letter.
  const data = [
    ruler,
    ruler,
    { ...ruler, 'Category Name': 'Toys' },
    { ...ruler, Name: 'Ink', MRP: '-1' },
    { ...ruler, Name: 'Pen', 'Selling Price': '' }
  ]
  expect((await shop.call('post', 'items/importItems2', { data })).body).toEqual([
    [
      'Row 3: There is an item "Ruler" with this barcode already.',
      'Row 4: The shop has no category "Toys".',
      'Row 5: "MRP" can\'t be below 0.',
      'Row 6: "Selling Price" is missing.'
    ],
    ['Ruler was created.']
  ])
})
