import type { InventoryDocument, ItemBatch, ItemDocument, ItemInfo } from '../documents'
import { isSameLot } from '../../src/catalogue/lots'
import { refuse } from '../refusal'
import type { CallContext } from '../restCalls'
import { catalogueIndex, refuseTakenNumbers } from './catalogueIndex'
import type { FirstStock, ItemFields } from './itemInput'
import { checkedInfo, checkUnitCount, checkUnits } from './itemRules'
import { isSerialised } from '../../src/catalogue/stockedUnits'
import { addUnits, bookMovement, newStockKey, stockOf } from './stock'

/** Gives the new item's number; nothing when an item has this name and barcode. Puts nothing before it refuses. */
export async function createItem(
  { maindb, session, shop }: CallContext,
  fields: ItemFields,
  initialStock: FirstStock[]
): Promise<number | undefined> {
  const info = await checkedInfo(maindb, fields)
  if ((await catalogueIndex(shop)).namesakesOf(info).length) return undefined
  // Every item has a batch, or it could not be sold before the first delivery.
  const entries = (initialStock.length ? initialStock : [{}]).map(entry => checkedStock(entry, info))
  if (info.hasVariants) refuseTwins(entries.map(({ batch }) => batch))
  await refuseTakenNumbers(
    shop,
    entries.flatMap(({ units }) => units)
  )

  const item_id = await maindb.nextNumber('item')
  const item: ItemDocument = { _id: `item_${item_id}`, item_id, info, batches: {} }
  const inventory: InventoryDocument = { _id: `inventory_${item_id}`, quantity: 0, stock: {}, transactions: {} }
  const booking = { time: Date.now(), user: session.user.name, comment: 'Opening stock' }
  for (const { quantity, units, batch } of entries) {
    const stockKey = newStockKey(item, booking.time)
    item.batches[stockKey] = { ...batch, stockKey }
    addUnits(stockOf(inventory, stockKey), units)
    if (quantity) bookMovement(inventory, item.batches[stockKey], { ...booking, quantity })
  }
  maindb.put(item)
  maindb.put(inventory)
  return item_id
}

/** Nobody could tell them apart. */
function refuseTwins(variants: Partial<ItemBatch>[]): void {
  const twin = variants.find((one, place) => variants.findIndex(other => isSameLot(one, other)) !== place)
  if (twin) refuse(`Entered twice: ${twin.skuName || 'a variant'}.`)
}

function checkedStock({ quantity, uniqueDetails = [], barcode = '', ...batch }: FirstStock, info: ItemInfo) {
  const { unitsInfo = info.unitsInfo } = batch
  const units = isSerialised(info) ? uniqueDetails : []
  checkUnits(unitsInfo, info.baseUnitId)
  if (isSerialised(info) && quantity !== undefined) checkUnitCount(quantity, units)
  return { quantity: quantity ?? units.length, units, batch: { ...batch, barcode, unitsInfo } }
}
