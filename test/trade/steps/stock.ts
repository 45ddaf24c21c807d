/** Stock changes that are no trade: counting, wastage, production. */
import type { Services } from '../../../src/core/services'
import { changeFromNow } from '../../../src/items/editor/changeFromNow'
import type { InventoryDocument } from '../../../store-server/documents'
import { clientOf } from '../clientView'
import { UNIT_NAMES, NOS } from '../firstData'
import { exact, ZERO } from '../fractions'
import { factorOf, lotOf } from '../model'
import type { Session, StockChange } from '../shop'
import {
  asUnits,
  newSerials,
  hasStock,
  serialsIn,
  someBatch,
  someItem,
  someQuantity,
  someUnit,
  type Step
} from './step'

export const changeStock: Step = async (shop, dice, who) => {
  const item = someItem(shop, dice)
  if (!item) return false
  const { item_id, info } = item
  const batch = someBatch(dice, item)
  const { stockKey } = batch
  const [lot, sign] = [lotOf(item_id, batch), dice.pick([1, -1])]
  // Serialized goods come in with freshly made numbers but leave one at a time, with a number that
  // lies in this lot. If the lot has none, the step can't be done.
  const numbers = !info.is_serialized ? [] : sign > 0 ? newSerials(dice) : serialsIn(shop, lot).slice(0, 1)
  if (info.is_serialized && !numbers.length) return false
  const isWastage = !info.is_serialized && dice.odds(0.5)
  const unitId = isWastage ? someUnit(dice, info) : info.baseUnitId
  const left = shop.stock.get(lot) ?? ZERO
  // Now and then exactly the rest is taken, so that the lot ends at zero. This needs the base
  // unit, because `left` is counted in it.
  const isSoldOut = sign < 0 && unitId === info.baseUnitId && ZERO.isBelow(left) && dice.odds(0.5)
  const quantity = numbers.length || (isSoldOut ? left.toNumber() : someQuantity(dice, unitId))
  const what = `${sign * quantity} ${UNIT_NAMES[unitId]} of ${lot} ${numbers.join(', ')}`
  shop.tell(`${who.name} ${isWastage ? 'books as wastage' : 'counts'} ${what}`)
  shop.expectStock(item_id)
  if (isWastage) {
    const input = { items: [{ item_id, stockKey, unitId, quantity }], bDecrement: sign < 0 }
    await shop.ask(who, 'PUT', 'receipe/stockEntry', input)
  } else {
    // Despite its name, `newQuantity` carries the signed change, not the resulting stock. The
    // wastage call above sends a positive quantity and puts the direction into `bDecrement`.
    const input = { item_id, stockKey, newQuantity: sign * quantity, uniqueDetails: asUnits(numbers) }
    await shop.ask(who, 'PUT', 'items/saveInventoryRestApi', input)
  }
  // The model counts in base units: taking away 2 of a unit with factor 1000 moves the lot by
  // -2000.
  shop.moveStock(lot, factorOf(info.unitsInfo, unitId, info.baseUnitId).times(sign * quantity))
  // A number that has left keeps its entry without a lot, so `serialsIn` no longer finds it.
  for (const number of numbers) shop.serials.set(number, sign > 0 ? lot : undefined)
}

/** Somebody counts a shelf beside the stock that his screen shows, while another changes that. */
export const countShelf: Step = async (shop, dice, who) => {
  const item = someItem(shop, dice, info => !info.is_serialized)
  if (!item) return false
  const { item_id } = item
  const batch = someBatch(dice, item)
  const { stockKey } = batch
  const lot = lotOf(item_id, batch)
  // Read before the other booking, so that `shown` is out of date by the time the count is saved.
  const { stock } = shop.docs[`inventory_${item_id}`] as InventoryDocument
  const shown = stock[stockKey]?.quantity ?? 0
  const save = (by: Session, newQuantity: number) => {
    shop.expectStock(item_id)
    return shop.ask(by, 'PUT', 'items/saveInventoryRestApi', { item_id, stockKey, newQuantity, uniqueDetails: [] })
  }
  const [meanwhile, counted] = [dice.pick([0, -1, -6, 12]), dice.upTo(100)]
  shop.tell(`${who.name} sees ${shown} of ${lot}, another books ${meanwhile}, and ${counted} are on the shelf`)
  if (meanwhile) await save(dice.pick(shop.sessions), meanwhile)
  // Stands in for the person at the screen and agrees to whatever is asked, by the text of the
  // positive button.
  const popups = { show: ({ buttons }: Popup) => Promise.resolve(buttons.find(one => one.isPositive)!.text) }
  const client = { ...clientOf(shop), popups } as unknown as Services
  const seen = { itemId: item_id, stockKey, quantity: shown, inUnit: String }
  const change = await changeFromNow(client, seen, exact(counted).minus(shown).toNumber())
  if (change) await save(who, change)
  // The shelf count decides, so the other booking is not moved separately. With 10 shown, -6
  // booked meanwhile and 50 counted, the model moves by 40; the client therefore has to send 46,
  // from 4 to 50.
  shop.moveStock(lot, exact(counted).minus(shown))
}

interface Popup {
  buttons: { text: string; isPositive?: boolean }[]
}

/** Approves a production plan, or takes an approval back. */
export const plan: Step = async (shop, dice, who) => {
  const { plans } = shop
  const approved = dice.pick([...plans.keys()])
  if (approved && dice.odds(0.5)) {
    shop.tell(`${who.name} reverts ${approved}`)
    shop.expectChanges('pp_')
    shop.expectStock()
    const input = { ...shop.docs[approved], status: 'create' }
    await shop.ask(who, 'PUT', 'receipe/approveProductionPlan', input)
    // Undoes exactly what was noted at the approval, so later changes to units or items don't
    // matter.
    for (const [lot, change] of plans.get(approved)!) shop.moveStock(lot, change.times(-1))
    return plans.delete(approved)
  }
  const made = someItem(shop, dice, info => info.ItemType === 'Prepared')
  // Serialized goods are no ingredients here, as the plan sends quantities without serial numbers.
  const used = someItem(shop, dice, info => info.ItemType !== 'Prepared' && !info.is_serialized)
  if (!made || !used) return false
  const { unitsInfo, baseUnitId } = used.info
  const batch = someBatch(dice, used)
  const unitId = someUnit(dice, used.info)
  const [quantity, count] = [someQuantity(dice, unitId), dice.upTo(20)]
  const goods = `${quantity} ${UNIT_NAMES[unitId]} of item ${used.item_id}`
  shop.tell(`${who.name} makes ${count} of item ${made.item_id} from ${goods}`)
  shop.expectChanges('pp_')
  shop.expectStock()
  const batchList = [{ stockKey: batch.stockKey, unitId, quantity }]
  const input = {
    status: 'approved',
    bomList: [{ item_id: made._id, unitId: NOS, baseUnitId: NOS, quantity: count }],
    ingredientList: [{ item_id: used._id, unitId, baseUnitId, quantity, batchList }]
  }
  // The server may refuse only if one of the two items has variants. A refusal leaves the model
  // alone, and a plan with such an item that gets through fails the check below.
  const inSizes = [made, used].filter(({ info }) => info.hasVariants)
  const answer = await shop.ask(
    who,
    'PUT',
    'receipe/approveProductionPlan',
    input,
    inSizes.length ? /has variants/ : undefined
  )
  if (answer === undefined) return
  // A plan can't say which size it means.
  shop.insist(!inSizes.length, 'a plan takes no goods in sizes', inSizes.map(({ info }) => info.name).join())
  const changes: StockChange[] = [
    [lotOf(used.item_id, batch), factorOf(unitsInfo, unitId, baseUnitId).times(-quantity)]
  ]
  // In a restaurant, prepared goods are not kept in stock, so only the ingredient moves there.
  if (hasStock(shop, made.info)) changes.push([lotOf(made.item_id), exact(count)])
  // The key has to be the id of the stored plan, because taking the approval back looks it up in
  // `shop.docs`.
  plans.set(`pp_${shop.ofType('pp').length + 1}`, changes)
  for (const [lot, change] of changes) shop.moveStock(lot, change)
}
