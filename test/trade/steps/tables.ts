/** A restaurant's orders: KOTs to a table, their changes, and the bill. */
import type { ItemDocument } from '../../../store-server/documents'
import type { TableDocument } from '../../../store-server/restaurant/tables'
import { lotOf, newCart, type Line, type Order } from '../model'
import type { Session, Shop } from '../shop'
import { changeCart, emptyCart } from './carts'
import { changeLine, editSaleLine, scan, scanBatch } from './sale'
import { someMoney, type Step } from './step'

export const sendKot: Step = async (shop, dice, who) => {
  const { lines, payments, order: billed } = who.sale
  const isFree = lines.length && !Object.keys(payments).length && !billed
  if (shop.options.appType !== 'restaurant' || !isFree) return false
  const known = dice.odds(0.6) && dice.pick(shop.orders)
  await sendTo(shop, who, known || { table_no: dice.pick(['1', '2']), order_no: 0, kots: [], payments: {} })
}

async function sendTo(shop: Shop, who: Session, order: Order): Promise<void> {
  const { table_no, order_no, kots } = order
  shop.tell(`${who.name} sends a KOT to table ${table_no}, order ${order_no || 'new'}`)
  const input = { table_no, order_no, isNewOrder: !order_no }
  const answer = await shop.done<KotAnswer>(who, 'POST', 'sales/saveTableOrderRestApi', input)
  if (!order_no) shop.orders.push(Object.assign(order, { order_no: answer.kotPrintInfo.order_no }))
  kots.push(who.sale.lines)
  order.guest = who.sale.person ?? order.guest
  who.sale = newCart()
  shop.expectChanges('table', 'kot', 'counter_kot')
}

interface KotAnswer {
  kotPrintInfo: { order_no: number }
}

/** A dish that was ordered before, now at another price: the bill will have it twice. */
export const orderAgain: Step = async (shop, dice, who) => {
  const order = dice.pick(shop.orders)
  const line = dice.pick(order?.kots.flat().filter(({ serials }) => !serials.length) ?? [])
  const item = line && (shop.docs[`item_${line.item}`] as ItemDocument)
  if (!item || item.deleted || who.sale.lines.length) return false
  const batch = Object.values(item.batches).find(one => lotOf(item.item_id, one) === line.lot)!
  await emptyCart(shop, who, 'sale')
  await scanBatch(shop, dice, who, item, batch)
  await changeLine(shop, who, who.sale.lines[0], { price: someMoney(shop, dice) })
  await sendTo(shop, who, order)
}

export const editKot: Step = async (shop, dice, who) => {
  const order = dice.pick(shop.orders)
  if (!order || who.sale.lines.length) return false
  await emptyCart(shop, who, 'sale')
  const { table_no, order_no, kots } = order
  const index = dice.upTo(kots.length) - 1
  const table = shop.ofType<TableDocument>('table').find(one => one.table_no === table_no)!
  const { sale_id } = table.orders.find(one => one.order_no === order_no)!.Kots[index]
  shop.tell(`${who.name} edits KOT ${sale_id}`)
  const call = { verb: 'POST', name: 'loadKotToCartRestApi', input: { sale_id } } as const
  await changeCart(shop, who, 'sale', call, () => {
    who.sale = { ...newCart(), lines: kots[index].map(line => ({ ...line })), person: order.guest }
  })
  await editSaleLine(shop, dice, who)
  await scan(shop, dice, who)
  const input = { table_no, order_no, isItEditKot: true, sales_id4kot: sale_id }
  await shop.ask(who, 'POST', 'sales/saveTableOrderRestApi', input)
  kots[index] = who.sale.lines
  who.sale = newCart()
  shop.expectChanges('table', 'kot')
}

export const makeBill: Step = async (shop, dice, who) => {
  const order = dice.pick(shop.orders)
  if (!order || who.sale.lines.length) return false
  await emptyCart(shop, who, 'sale')
  const { table_no, order_no } = order
  shop.tell(`${who.name} makes the bill of table ${table_no}, order ${order_no}`)
  const call = { verb: 'POST', name: 'loadAllOrderItemBeforeCheckOutRestApi', input: { table_no, order_no } } as const
  await changeCart(shop, who, 'sale', call, () => {
    who.sale = { ...newCart(), lines: linesOfBill(order), order, payments: order.payments, person: order.guest }
  })
}

/** The bill has one line for the same dish of several KOTs. */
function linesOfBill({ kots }: Order): Line[] {
  const merged = new Map<string, Line>()
  for (const line of kots.flat()) {
    const { lot, unit, price, discount, taxes, serials, quantity } = line
    const key = [lot, unit, price, discount, taxes, serials].join()
    const same = merged.get(key)
    merged.set(key, { ...line, no: same?.no ?? merged.size + 1, quantity: quantity.plus(same?.quantity ?? 0) })
  }
  return [...merged.values()]
}
