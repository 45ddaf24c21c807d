/** The shop's own production: a batter, a pack of it, a dish that has no bill yet, and two plans. */
import type { BomData, InventoryDocument, ItemDocument, PlanDocument, StoredDocument } from '../documents'
import { bookMovement } from '../items/stock'
import { kitchen } from './catalogue/kitchen'
import { DAY_MS } from './dates'
import { goods, LISTED_ITEM_COUNT } from './goods'
import { itemDocuments } from './itemDocuments'
import { idOf, units } from './masterData'

/**
 * Also tells where the kitchen's goods begin: they are taken as the last ones of the listed items,
 * so its category has to stay at the end of the catalogue.
 */
export const KITCHEN_ITEM_COUNT = kitchen.shelves.flatMap(({ items }) => items).length

const [NOS, KG, GRAM] = ['Nos', 'Kg', 'Gram'].map(name => idOf(units, name))
const OLDER_RICE_PRICE = 36

type Stocked = [ItemDocument, InventoryDocument]
type Amount = [Stocked, quantity: number]

/**
 * Changes the fresh item documents in place before the plans are made, since plans copy references
 * to batch prices and book stock on the same inventories.
 */
export function kitchenDocuments(now: number): StoredDocument[] {
  const today = new Date(now).setHours(0, 0, 0, 0)
  const all = Array.from({ length: KITCHEN_ITEM_COUNT }, (_, place) =>
    itemDocuments(goods(LISTED_ITEM_COUNT - KITCHEN_ITEM_COUNT + 1 + place), today)
  )
  // Goes by place, so these names hold only while the kitchen's shelves list their items in this
  // order.
  const [rice, dal, batter, pack, idli] = all
  // Counted back from midnight, 0.75 days is 18 hours: 06:00 yesterday, and 06:00 the day before,
  // where days have 24 hours.
  const [yesterday, dayBefore] = [today - 0.75 * DAY_MS, today - 1.75 * DAY_MS]

  // Has to precede the gram prices, which are derived from the price per Kg: 36 gives 0.036 per
  // gram.
  oldestBatch(rice).unitsInfo[KG].purchasePrice = OLDER_RICE_PRICE
  // The bills below use grams of rice and batter, so both need that unit; dal is used by the Kg.
  for (const [item] of [rice, batter]) countInGrams(item)
  for (const [{ info }] of [batter, pack, idli])
    Object.assign(info, { ItemType: 'Prepared', isprepared: true, isbought: false })
  // prettier-ignore
  giveBill(batter, 10, KG, [[rice, 3000, GRAM], [dal, 1, KG]], dayBefore)
  // One pack takes 500 grams of batter, so the 10 packs of the second plan need 5 Kg.
  giveBill(pack, 1, NOS, [[batter, 500, GRAM]], dayBefore)

  // prettier-ignore
  return [
    ...all.flat(),
    plan({ _id: 'pp_1', name: 'Morning batter', status: 'approved' }, [batter, 10], [[rice, 3], [dal, 1]], dayBefore),
    plan({ _id: 'pp_2', name: 'Weekend packs', status: 'create' }, [pack, 10], [[rice, 1.5], [dal, 0.5]], yesterday)
  ]
}

/**
 * Takes the first batch as the oldest, which rests on the order in which the batches were keyed;
 * an item without batches gives undefined.
 */
const oldestBatch = ([item]: Stocked) => Object.values(item.batches)[0]

/**
 * Adds grams to the item and to each of its batches, as every batch has prices of its own. The
 * unit Kg must be there already.
 */
function countInGrams({ info, batches }: ItemDocument): void {
  info.multipleUnits = true
  for (const { unitsInfo } of [info, ...Object.values(batches)]) {
    const { purchasePrice, mrp, pProfilesData } = unitsInfo[KG]
    // Copies each price before dividing, so the selling price per Kg stays as it was.
    const prices = Object.entries(pProfilesData).map(
      ([id, price]) => [id, { ...price, sellingPrice: price.sellingPrice / 1000 }] as const
    )
    unitsInfo[GRAM] = {
      refUnitId: KG,
      factor: 0.001,
      purchasePrice: purchasePrice / 1000,
      mrp: mrp / 1000,
      pProfilesData: Object.fromEntries(prices)
    }
  }
}

/**
 * The factor is the amount that the rows make: 10 Kg of batter from 3000 grams of rice and 1 Kg of
 * dal. Adding the item's id to the time keeps apart bills of the same moment.
 */
function giveBill([item]: Stocked, factor: number, unitId: number, rows: [...Amount, unitId: number][], time: number) {
  const bill: BomData = {
    bom_id: time + item.item_id,
    _id: `bom_${time + item.item_id}`,
    prepared_item_id: item._id,
    unitId,
    factor,
    ingredient_info: rows.map(([[{ _id }], orderQuantity, unitId]) => ({ unitId, orderQuantity, ingredientsId: _id })),
    recipe: null,
    avgTime: null,
    selectedDifficultyLevel: 0,
    nutrition: [],
    created_date: new Date(time).toISOString(),
    created_by: null,
    updated_date: null,
    updated_by: null,
    status: 'active',
    dirty: true
  }
  // The bill is kept inside the item; it is not stored as a document of its own.
  item.info.bomData = bill
}

/**
 * Here item_id is the whole document id, such as "item_5", not the number that the item itself has
 * under that name.
 */
function entryOf([[{ _id, info }], quantity]: Amount) {
  return { item_id: _id, quantity, unitId: info.baseUnitId, baseUnitId: info.baseUnitId }
}

/** The oldest batch of each ingredient holds enough. */
function plan(head: Pick<PlanDocument, '_id' | 'name' | 'status'>, made: Amount, used: Amount[], time: number) {
  const ingredientList = used.map(([stocked, quantity]) => {
    const { bPPTaxInclusive, purchaseTaxes, baseUnitId: unitId } = stocked[0].info
    const { stockKey, batchId, unitsInfo } = oldestBatch(stocked)
    const pick = { bPPTaxInclusive, purchaseTaxes, stockKey, batchId, unitsInfo, unitId, quantity }
    return { ...entryOf([stocked, quantity]), batchList: [pick] }
  })
  // Only an approved plan moves stock; the other one just lists what it would use.
  if (head.status === 'approved') {
    // Ingredients leave stock and the product enters it: rice -3, dal -1, batter +10, with the
    // keys pp_1_1 to pp_1_3.
    const movements = [...used.map(([stocked, quantity]): Amount => [stocked, -quantity]), made]
    const booking = { time, user: 'admin', comment: `Production plan ${head.name}` }
    for (const [place, [stocked, quantity]] of movements.entries())
      bookMovement(stocked[1], oldestBatch(stocked), { ...booking, key: `${head._id}_${place + 1}`, quantity })
  }
  // Quantities are in the base unit, and so is the price: 3 Kg of rice at 36 cost 108. The sum
  // below has no starting value, so a plan needs at least one ingredient.
  const costs = ingredientList.map(({ batchList: [pick] }) => pick.quantity * pick.unitsInfo[pick.unitId].purchasePrice)
  const stored: PlanDocument = {
    ...head,
    bomList: [entryOf(made)],
    ingredientList,
    ppTimeStamp: time,
    createdTs: time,
    createdBy: 'admin',
    lastUpdatedTS: time,
    lastUpdatedBy: 'admin',
    total: costs.reduce((sum, cost) => sum + cost)
  }
  return stored
}
