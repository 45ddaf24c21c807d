/** What a purchase changes besides its own document: batches, their prices and stock, and the debt to its supplier. */
import { withDifference } from '../../../src/common/withDifference'
import { roundFinely } from '../../../src/common/numbers/rounding'
import { atPaidPrice } from '../../../src/catalogue/atPaidPrice'
import { baseUnitsIn } from '../../../src/catalogue/baseUnitsIn'
import type {
  InventoryDocument,
  ItemBatch,
  ItemDocument,
  ItemInfo,
  StockEntry,
  UnitInfo,
  UnitsInfo
} from '../../documents'
import { batchOf, isOfLot, receivingBatchOf, unitsOfNewBatch } from '../../../src/catalogue/lots'
import { isSameSize } from '../../../src/catalogue/pricedBatch'
import { isAvailable } from '../../../src/catalogue/stockedUnits'
import { addUnits, bookMovement, inBaseUnits, newStockKey, stockOf, undoBilled } from '../../items/stock'
import { priceBatch } from '../../items/updateItem'
import { refuse } from '../../refusal'
import { isSameUnit, uniqueNumbers } from '../../sales/openSale/uniqueUnits'
import type { Books } from '../../sales/storedSale/bookSale'
import { creditOf, priceOf, type OpenPurchase, type PurchaseLine } from '../openPurchase/openPurchase'
import { supplierOf } from '../supplier'
import type { Receiving } from './purchaseDocument'

/** Each line learns the batch that it went to. */
export async function bookPurchase(books: Books, purchase: OpenPurchase, receiving: Receiving): Promise<void> {
  const itemsBefore = new Map<number, ItemDocument>()
  for (const line of purchase.lines) {
    const item = await books.get<ItemDocument>(`item_${line.item_id}`)
    const inventory = await books.get<InventoryDocument>(`inventory_${line.item_id}`)
    if (!item || item.deleted || !inventory) refuse(`${line.name} is not in the shop any more. Please delete its line.`)
    const before = itemsBefore.get(line.item_id) ?? structuredClone(item)
    itemsBefore.set(line.item_id, before)
    const batch = bookedBatch(item, line) ?? (line.quantity > 0 ? receivingBatch : returningBatch)(item, line, before)
    if (!purchase.edited) line.unitsInfo = inPresentSizes(line, batch.unitsInfo)
    line.stockKey = batch.stockKey
    bookMovement(inventory, batch, { ...movementOf(line, receiving), key: movementKey(line, receiving) })
    addUnits(stockOf(inventory, batch.stockKey), line.uniqueDetails)
    if (line.quantity > 0)
      priceBatch(item, inventory, batch, deliveredUnits(line, batch.unitsInfo, item.info, purchase))
    books.put(item)
    books.put(inventory)
  }
  await changeDebt(books, purchase, creditOf(purchase.payments))
}

/** `purchase` is the stored one as it was read, before anybody changed it. Prices stay as they are. */
export async function undoBooking(books: Books, purchase: OpenPurchase, receiving: Receiving): Promise<void> {
  for (const line of purchase.lines) {
    const inventory = await books.get<InventoryDocument>(`inventory_${line.item_id}`)
    if (!inventory) continue
    removeUnits(stockOf(inventory, line.stockKey), line)
    undoBilled(inventory, movementKey(line, receiving), { stockKey: line.stockKey, quantity: inBaseUnits(line) })
    books.put(inventory)
  }
  await changeDebt(books, purchase, -creditOf(purchase.payments))
}

const movementKey = ({ line }: PurchaseLine, { receiving_id }: Receiving) => `receiving_${receiving_id}_${line}`

/** Reports know a purchase's movement by the prefix that its comment begins with. */
const movementOf = (line: PurchaseLine, { receiving_id, time, employee, settings }: Receiving) => ({
  quantity: inBaseUnits(line),
  time,
  user: employee.name,
  comment: `${settings.invoiceDefaultCheckpoint.recPrefix}${receiving_id}`
})

/** The goods of a stored purchase stay where they are when it is changed: some of them may be sold. */
function bookedBatch({ batches }: ItemDocument, line: PurchaseLine): ItemBatch | undefined {
  const batch: ItemBatch | undefined = batches[line.stockKey]
  return batch && isOfLot(batch, line) ? batch : undefined
}

function receivingBatch(item: ItemDocument, line: PurchaseLine, before: ItemDocument): ItemBatch {
  const batch = receivingBatchOf(item, line) ?? newBatch(item, line, before)
  item.batches[batch.stockKey] = batch
  return batch
}

const returningBatch = (item: ItemDocument, line: PurchaseLine): ItemBatch =>
  batchOf(item, line) ?? refuse(`The shop has no such batch of ${line.name} to send back.`)

/** Two lots may come together. What the buyer has typed for the one is not said of the other. */
function newBatch(item: ItemDocument, line: PurchaseLine, before: ItemDocument): ItemBatch {
  const { batchId, expiry, attributeInfo, skuName } = line
  return {
    stockKey: newStockKey(item),
    barcode: '',
    unitsInfo: withCostsOf(unitsOfNewBatch(item, line), unitsOfNewBatch(before, line)),
    ...(batchId && { batchId }),
    ...(expiry && { expiry }),
    ...(line.hasVariants && { attributeInfo, skuName })
  }
}

function withCostsOf(latest: UnitsInfo, units: UnitsInfo): UnitsInfo {
  const entries = Object.entries(units).map(([id, unit]) => {
    const { purchasePrice } = latest[id] && isSameSize(latest[id], unit) ? latest[id] : unit
    return [id, { ...unit, purchasePrice }]
  })
  return { ...latest, ...(Object.fromEntries(entries) as UnitsInfo) }
}

/** What a box holds may have been changed while it was in the cart. Whatever the buyer has typed stays. */
function inPresentSizes({ unitsInfo, knownUnits }: PurchaseLine, present: UnitsInfo): UnitsInfo {
  const entries = Object.entries(unitsInfo).map(([id, unit]) => {
    const isTyped = unit.factor !== knownUnits[id]?.factor
    const { factor, refUnitId } = (!isTyped && present[id]) || unit
    return [id, { ...unit, factor, refUnitId }]
  })
  return Object.fromEntries(entries) as UnitsInfo
}

/** What the buyer has typed, and the cost. What somebody else has changed or deleted since stays so. */
function deliveredUnits(line: PurchaseLine, present: UnitsInfo, item: ItemInfo, purchase: OpenPurchase): UnitsInfo {
  const { knownUnits, unitsInfo } = line
  const changed = Object.entries(unitsInfo)
    .filter(([id]) => present[id] || !knownUnits[id])
    .map(([id, unit]) => [id, withDifference(present[id], knownUnits[id], withKnownPrices(unit, knownUnits[id]))])
  const units = { ...present, ...(Object.fromEntries(changed) as UnitsInfo) }
  return priceOf(line) ? withCosts(line, units, item, purchase) : units
}

/** Loose pieces cost more each than those of a box: boxes and pieces are offered again at what each has cost. */
function withCosts(
  line: PurchaseLine,
  units: UnitsInfo,
  { defaultPurchaseUnitId: usual }: ItemInfo,
  { lines }: OpenPurchase
): UnitsInfo {
  const priced = atPaidPrice(line, units)
  const sizeOf = (unitId: number) => baseUnitsIn(unitId, { ...line, unitsInfo: units })
  // A shop that usually buys boxes knows their price from the last box, not from a few pieces.
  if (units[usual]?.purchasePrice && sizeOf(usual) > sizeOf(line.unitId))
    priced[usual].purchasePrice = units[usual].purchasePrice
  for (const other of lines.filter(other => isSameGoods(other, line) && other.unitId !== line.unitId && priceOf(other)))
    if (priced[other.unitId]) priced[other.unitId].purchasePrice = priceOf(other)
  return priced
}

const isSameGoods = (one: PurchaseLine, other: PurchaseLine) => one.item_id === other.item_id && isOfLot(one, other)

/** A price of 0 was not filled in: the goods are not given away for that. */
function withKnownPrices(unit: UnitInfo, known?: UnitInfo): UnitInfo {
  const priced = Object.entries(unit.pProfilesData).filter(([, price]) => price.sellingPrice)
  return {
    ...unit,
    purchasePrice: unit.purchasePrice || (known?.purchasePrice ?? 0),
    mrp: unit.mrp || (known?.mrp ?? 0),
    pProfilesData: { ...(known ?? unit).pProfilesData, ...Object.fromEntries(priced) }
  }
}

export function removeUnits({ uniqueDetails: stocked = {} }: StockEntry, { name, uniqueDetails }: PurchaseLine): void {
  for (const unit of uniqueDetails) {
    const key = Object.keys(stocked).find(key => isAvailable(stocked[key]) && isSameUnit(stocked[key].info, unit))
    if (!key)
      refuse(`${name} ${uniqueNumbers(unit).join(', ')} has left the stock. This purchase can't be changed any more.`)
    delete stocked[key]
  }
}

async function changeDebt(books: Books, purchase: OpenPurchase, credit: number) {
  const supplier = credit ? await supplierOf(books, purchase) : undefined
  if (!supplier) return
  supplier.credit_balance = roundFinely((Number(supplier.credit_balance) || 0) + credit)
  books.put(supplier)
}
