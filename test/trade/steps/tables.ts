/** A restaurant's orders: KOTs to a table, their changes, and the bill. */
import type { ItemDocument, PersonDocument } from '../../../store-server/documents'
import type { TableDocument } from '../../../store-server/restaurant/tables'
import { lotOf, newCart, type Order } from '../model'
import { changeKots, closeSale, newOrder, presentSale } from '../sharedSales'
import type { Session, Shop } from '../shop'
import { changeCart, emptyCart } from './carts'
import { changeLine, editSaleLine, scan, scanBatch } from './sale'
import { someMoney, type Step } from './step'

/**
 * Puts the dishes in the waiter's cart on a table's order. It steps aside with false, before any
 * request, unless the shop is a restaurant and the cart has lines but no payment, delivery or
 * billed order. About six times in ten it picks an order that is already open. Otherwise, or when
 * none is open, it starts a new one for table 1 or 2.
 */
export const sendKot: Step = async (shop, dice, who) => {
  const { delivery, lines, payments, order: billed } = who.sale
  const isFree = lines.length && !Object.keys(payments).length && !billed && !delivery
  if (shop.options.appType !== 'restaurant' || !isFree) return false
  const known = dice.odds(0.6) && dice.pick(shop.orders)
  await sendTo(shop, who, known || newOrder(dice.pick(['1', '2']), who.sale.person))
}

async function sendTo(shop: Shop, who: Session, order: Order): Promise<void> {
  const { table_no, order_no } = order
  shop.tell(`${who.name} sends a KOT to table ${table_no}, order ${order_no || 'new'}`)
  // A new order has no number yet, and the server gives it one in its answer.
  const input = { table_no, order_no, isNewOrder: !order_no }
  const answer = await shop.done<KotAnswer>(who, 'POST', 'sales/saveTableOrderRestApi', input)
  // The order joins the shop's list only once it has its number, because later steps find it at
  // its table by that number.
  if (!order_no) shop.orders.push(Object.assign(order, { order_no: answer.kotPrintInfo.order_no }))
  // The KOT takes over the cart's own array of lines, so the cart must be replaced right after, or
  // the next scan would change a KOT already sent.
  changeKots(order, () => order.kots.push(who.sale.lines))
  who.sale = newCart()
  shop.expectChanges('table', 'kot', 'counter_kot')
}

interface KotAnswer {
  kotPrintInfo: { order_no: number }
}

/** A dish that was ordered before, now at another price: the bill will have it twice. */
export const orderAgain: Step = async (shop, dice, who) => {
  const order = dice.pick(shop.orders)
  // Lines with serials are left out. Without an open order the list is empty, and the step ends
  // below.
  const line = dice.pick(order?.kots.flat().filter(({ serials }) => !serials.length) ?? [])
  const item = line && (shop.docs[`item_${line.item}`] as ItemDocument)
  if (!item || item.deleted || who.sale.lines.length) return false
  const batch = Object.values(item.batches).find(one => lotOf(item.item_id, one) === line.lot)!
  await emptyCart(shop, who, 'sale')
  await scanBatch(shop, dice, who, item, batch)
  // The cart was empty before the scan, so the scanned dish is its first line.
  await changeLine(shop, who, who.sale.lines[0], { price: someMoney(shop, dice) })
  await sendTo(shop, who, order)
}

export const editKot: Step = async (shop, dice, who) => {
  const order = dice.pick(shop.orders)
  if (!order || who.sale.lines.length) return false
  await emptyCart(shop, who, 'sale')
  const { table_no, order_no, kots } = order
  // The roll counts from one: of three KOTs, a 3 gives index 2, the last.
  const index = dice.upTo(kots.length) - 1
  const table = shop.ofType<TableDocument>('table').find(one => one.table_no === table_no)!
  // The model's KOTs and the table document's must stand in the same order, as one index serves
  // both.
  const { sale_id } = table.orders.find(one => one.order_no === order_no)!.Kots[index]
  shop.tell(`${who.name} edits KOT ${sale_id}`)
  const call = { verb: 'POST', name: 'loadKotToCartRestApi', input: { sale_id }, kind: 'turns' } as const
  await changeCart(shop, who, 'sale', call, () => {
    // The lines are copied, so edits in the cart leave the order's KOT as it was until the save
    // below has been answered.
    who.sale = { ...newCart(), lines: kots[index].map(line => ({ ...line })), person: order.bill.person }
  })
  await editSaleLine(shop, dice, who)
  await scan(shop, dice, who)
  const input = { table_no, order_no, isItEditKot: true, sales_id4kot: sale_id }
  await shop.ask(who, 'POST', 'sales/saveTableOrderRestApi', input)
  // The edited lines replace the KOT at its old index; appending them would count its dishes
  // twice.
  changeKots(order, () => (kots[index] = who.sale.lines))
  who.sale = newCart()
  shop.expectChanges('table', 'kot')
}

/** What is open in the cart may be another bill: it is left as it is. */
export const makeBill: Step = async (shop, dice, who) => {
  const order = dice.pick(shop.orders)
  // Dishes not yet sent block this step, but an opened bill does not.
  if (!order || (who.sale.lines.length && !who.sale.order)) return false
  if (!who.sale.order) await emptyCart(shop, who, 'sale')
  const { table_no, order_no } = order
  shop.tell(`${who.name} makes the bill of table ${table_no}, order ${order_no}`)
  const input = { table_no, order_no }
  // The escaped dot ends the number: table_1 does not also match table_10.
  shop.expectChanges(`table_${table_no}\\.`)
  const call = { verb: 'POST', name: 'loadAllOrderItemBeforeCheckOutRestApi', input, kind: 'turns' } as const
  await changeCart(shop, who, 'sale', call, () => (who.sale = presentSale(order.bill)))
}

/** The waiter says who the guest is, with dishes or the bill of that order in his cart. */
export const nameGuest: Step = async (shop, dice, who) => {
  const { delivery, order: billed } = who.sale
  // A bill in the cart decides the order; only without one is an open order picked.
  const order = billed ?? dice.pick(shop.orders)
  if (!order || delivery) return false
  const { bill, order_no, table_no } = order
  const { first_name, person_id } = dice.pick(shop.ofType<PersonDocument>('customer'))
  shop.tell(`${who.name} names ${first_name} as the guest of table ${table_no}, order ${order_no}`)
  const input = { table_no, order_no, customer_id: person_id }
  shop.expectChanges(`table_${table_no}\\.`)
  const call = { verb: 'POST', name: 'addCustomer2OrdersRestApi', input, fair: /on credit/ } as const
  await changeCart(shop, who, 'sale', call, () => {
    // This must run before the next line overwrites the old guest. A bill that is this waiter's
    // own cart, or that keeps the same guest, is not marked as changed.
    if (bill !== who.sale && bill.person !== person_id) bill.changedBy.push(who.name)
    bill.person = who.sale.person = person_id
  })
}

export const cancelOrder: Step = async (shop, dice, who) => {
  const order = dice.pick(shop.orders)
  if (!order) return false
  const { bill, order_no, table_no } = order
  shop.tell(`${who.name} cancels order ${order_no} of table ${table_no}`)
  const isPaid = Object.keys(bill.payments).length > 0
  const input = { table_no, order_no }
  // A refusal is expected only when the bill holds a payment.
  const fair = isPaid ? /Money has been taken/ : undefined
  // After a refusal the order stays in the model untouched.
  if (!(await shop.ask(who, 'POST', 'sales/deleteOrdersOfTableRestApi', input, fair))) return
  // Getting here means the server did cancel, which must not happen to a paid order.
  shop.insist(!isPaid, 'an order for which money was taken stays', `table ${table_no}`)
  closeSale(shop, bill)
  shop.expectChanges('table', 'kot')
}
