/** The checks and the booking that bills, plans and stock entries share. */
import type { InventoryDocument, ItemDocument } from '../documents'
import type { DocumentStore } from '../documentStore'
import { isSerialised } from '../../src/catalogue/stockedUnits'
import { baseUnitsIn } from '../../src/catalogue/baseUnitsIn'
import { bookMovement } from '../items/stock'
import { roundFinely } from '../../src/common/numbers/rounding'
import { refuse } from '../refusal'
import type { CallContext } from '../restCalls'

/** Takes the id of the item's document. */
export async function countableItem(maindb: DocumentStore, id: string, unitId?: number): Promise<ItemDocument> {
  const item = (await maindb.get<ItemDocument>(id)) ?? refuse(`There is no ${id.replace('_', ' ')}.`)
  const { name, unitsInfo } = item.info
  if (item.deleted) refuse(`${name} was deleted.`)
  if (isSerialised(item.info)) refuse(`${name} has serial or IMEI numbers: its stock is booked by them.`)
  if (unitId === undefined || !unitsInfo[unitId]) refuse(`${name} is not counted in this unit.`)
  return item
}

/** Of a bill or plan, which names no batch. */
export async function plannedItem(maindb: DocumentStore, id: string, unitId?: number): Promise<ItemDocument> {
  const item = await countableItem(maindb, id, unitId)
  const { hasVariants, name } = item.info
  return hasVariants ? refuse(`${name} has variants: a BOM can't tell which one is meant.`) : item
}

export const aboveZero = ({ info }: ItemDocument, quantity = 0): number =>
  quantity > 0 ? quantity : refuse(`The quantity of ${info.name} must be above 0.`)

interface SentPick {
  stockKey?: string
  unitId: number
  quantity?: number
}

export function checkedPick(item: ItemDocument, { stockKey = '', unitId, quantity }: SentPick) {
  const { info, batches } = item
  const batch = batches[stockKey] ?? refuse(`${info.name} has no such batch.`)
  if (!info.unitsInfo[unitId]) refuse(`${info.name} is not counted in this unit.`)
  return { batch, baseUnits: roundFinely(aboveZero(item, quantity) * baseUnitsIn(unitId, info)) }
}

interface Booking {
  isOut: boolean
  comment: string
  key?: string
}

export async function bookPick(
  { maindb, session }: CallContext,
  item: ItemDocument,
  pick: SentPick,
  { isOut, comment, key }: Booking
): Promise<void> {
  const { batch, baseUnits } = checkedPick(item, pick)
  // When a quantity is spread over several batches, only a tiny rounding error may be left for the last one.
  if (!baseUnits) return
  const inventory = (await inventoryOf(maindb, item._id)) ?? refuse(`${item.info.name} has no stock record.`)
  const quantity = isOut ? -baseUnits : baseUnits
  bookMovement(inventory, batch, { key, quantity, comment, time: Date.now(), user: session.user.name })
  maindb.put(inventory)
}

export const inventoryOf = (maindb: DocumentStore, itemId: string) =>
  maindb.get<InventoryDocument>(itemId.replace('item', 'inventory'))
