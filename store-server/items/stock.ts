/**
 * How stock is booked, whoever books it: a sale, a delivery, a count, the kitchen. Everything here
 * changes the inventory document that it is given; the caller stores it.
 */
import type { InventoryDocument, ItemBatch, StockEntry, UniqueDetails, UnitsInfo } from '../documents'
import { refuse } from '../refusal'
import { baseUnitsIn } from '../../src/catalogue/baseUnitsIn'
import { isAvailable } from '../../src/catalogue/stockedUnits'
import { roundFinely } from '../../src/common/numbers/rounding'
import { isSameUnit, uniqueNumbers } from '../sales/openSale/uniqueUnits'

/** Each scan reads the document and each sale writes it, so it may not grow with what was sold. */
const BILLS_LISTED = 50

/** What a line of a sale or of a purchase moves. */
export const inBaseUnits = (line: { quantity: number; unitId: number; baseUnitId: number; unitsInfo: UnitsInfo }) =>
  roundFinely(line.quantity * baseUnitsIn(line.unitId, line))

export interface Movement {
  /** Names the movement for `undoMovement`: "sale_12_1". Absent: a free one. */
  key?: string
  /** In base units; below 0 takes stock away. */
  quantity: number
  /** The unit that it was counted in. Absent: the base unit. */
  unitId?: number
  time: number
  user: string
  comment: string
}

/** Changes the stock of the batch and of the item, and leaves the movement. */
export function bookMovement(
  inventory: InventoryDocument,
  { stockKey, batchId, skuName }: Pick<ItemBatch, 'stockKey' | 'batchId' | 'skuName'>,
  { key, quantity, unitId, time, user, comment }: Movement
): void {
  changeStock(inventory, stockKey, quantity)
  inventory.transactions[key ?? freeKey(inventory.transactions, 'movement_', time)] = {
    trans_date: time,
    trans_user: user,
    trans_comment: comment,
    trans_stockKey: stockKey,
    trans_batchId: batchId,
    trans_skuName: skuName,
    trans_unit: unitId,
    trans_inventory: quantity
  }
  putOldOnesTogether(inventory.transactions)
}

/** As if it had never been booked. False when there is no such movement. */
export function undoMovement(inventory: InventoryDocument, key: string): boolean {
  const movement = inventory.transactions[key]
  if (!movement) return false
  changeStock(inventory, movement.trans_stockKey, -movement.trans_inventory)
  delete inventory.transactions[key]
  return true
}

/** The same for the movement of a bill, which tells what it was when it stands among others by now. */
export function undoBilled(
  inventory: InventoryDocument,
  key: string,
  { stockKey, quantity }: { stockKey: string; quantity: number }
): boolean {
  if (undoMovement(inventory, key)) return true
  const sum = inventory.transactions[sumKey(key, stockKey)]
  if (!sum) return false
  sum.trans_inventory = roundFinely(sum.trans_inventory - quantity)
  changeStock(inventory, stockKey, -quantity)
  return true
}

/** "sale_12_1": the line of a bill, which goes on telling of it. Nothing else tells of a count or a loss. */
const BILLED = /^(sale|receiving)(Return)?(?=_\d+_\d+$)/

const sumKey = (key: string, stockKey: string) => `${BILLED.exec(key)![0]}s_${stockKey}`

/**
 * The newest movements of bills stand by themselves. Older ones become one for each batch and kind of bill. Its comment
 * begins with a bill's number, as theirs did: by that, reports know what was sold.
 */
function putOldOnesTogether(transactions: InventoryDocument['transactions']): void {
  const billed = Object.keys(transactions).filter(key => BILLED.test(key))
  if (billed.length <= BILLS_LISTED) return
  const timeOf = (key: string) => Number(transactions[key].trans_date)
  for (const key of billed.sort((one, other) => timeOf(one) - timeOf(other)).slice(0, -BILLS_LISTED)) {
    const movement = transactions[key]
    const place = sumKey(key, movement.trans_stockKey)
    const before = transactions[place]
    const latest =
      before && timeOf(place) > timeOf(key)
        ? before
        : { ...movement, trans_comment: `${movement.trans_comment} and earlier` }
    transactions[place] = {
      ...latest,
      trans_user: '',
      trans_inventory: roundFinely((before?.trans_inventory ?? 0) + movement.trans_inventory)
    }
    delete transactions[key]
  }
}

/** The stock of a batch, made when it has none yet. */
export const stockOf = (inventory: InventoryDocument, stockKey: string): StockEntry =>
  (inventory.stock[stockKey] ??= { quantity: 0 })

/** For a further batch of the item. */
export const newStockKey = (item: { item_id: number; batches: object }, time = Date.now()): string =>
  freeKey(item.batches, `id_${item.item_id}_batch_`, time)

/** Serialised units come into the batch. Their count is booked apart; `refuseTakenNumbers` comes first. */
export function addUnits(entry: StockEntry, units: readonly UniqueDetails[]): void {
  for (const info of units) {
    const stocked = (entry.uniqueDetails ??= {})
    stocked[freeKey(stocked, '', Object.keys(stocked).length + 1)] = { itemAvailable: true, sold: false, info }
  }
}

/** Serialised units leave the batch, sold or not. Refuses one that is not there. */
export function takeUnits(entry: StockEntry, units: readonly UniqueDetails[], itemName: string, sold = false): void {
  for (const wanted of units) {
    const unit = Object.values(entry.uniqueDetails ?? {}).find(one => isAvailable(one) && isSameUnit(one.info, wanted))
    if (!unit) refuse(`${itemName} ${uniqueNumbers(wanted).join(', ')} is not in stock any more.`)
    Object.assign(unit, { itemAvailable: false, sold })
  }
}

function changeStock(inventory: InventoryDocument, stockKey: string, change: number): void {
  const entry = stockOf(inventory, stockKey)
  entry.quantity = roundFinely(entry.quantity + change)
  inventory.quantity = roundFinely(inventory.quantity + change)
}

function freeKey(record: object, prefix: string, firstNumber: number): string {
  let number = firstNumber
  while (`${prefix}${number}` in record) number++
  return `${prefix}${number}`
}
