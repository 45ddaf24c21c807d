/** A restaurant's orders: KOTs to a table, their changes, and the bill. */
import type { TableDocument } from '../../../store-server/restaurant/tables'
import { newCart, type Line, type Order } from '../model'
import { changeCart, emptyCart } from './carts'
import { editSaleLine, scan } from './sale'
import type { Step } from './step'

export const sendKot: Step = async (shop, dice, who) => {
  const { lines, payments, order: billed, replaces } = who.sale
  const isFree = lines.length && !Object.keys(payments).length && !billed && !replaces
  if (shop.options.appType !== 'restaurant' || !isFree) return false
  const order: Order = (dice.odds(0.6) && dice.pick(shop.orders)) || {
    table_no: dice.pick(['1', '2']),
    order_no: 0,
    kots: [],
    payments: {}
  }
  const { table_no, order_no, kots } = order
  shop.tell(`${who.name} sends a KOT to table ${table_no}, order ${order_no || 'new'}`)
  const input = { table_no, order_no, isNewOrder: !order_no }
  const { kotPrintInfo } = await shop.done<{ kotPrintInfo: { order_no: number } }>(
    who,
    'POST',
    'sales/saveTableOrderRestApi',
    input
  )
  if (!order_no) shop.orders.push(Object.assign(order, { order_no: kotPrintInfo.order_no }))
  kots.push(lines)
  who.sale = newCart()
  shop.expectChanges('table', 'kot', 'counter_kot')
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
  await changeCart(shop, who, 'sale', call, () => (who.sale.lines = kots[index].map(line => ({ ...line }))))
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
  await changeCart(shop, who, 'sale', call, ({ customer_id }) => {
    who.sale = { ...newCart(), lines: linesOfBill(order), order, payments: order.payments, person: customer_id }
  })
}

/** The bill has one line for the same dish of several KOTs. */
function linesOfBill({ kots }: Order): Line[] {
  const merged = new Map<string, Line>()
  for (const line of kots.flat()) {
    const { lot, unit, price, discount, isPercent, tax, serials, quantity } = line
    const key = [lot, unit, price, discount, isPercent, tax, serials].join()
    const same = merged.get(key)
    merged.set(key, { ...line, no: same?.no ?? merged.size + 1, quantity: quantity.plus(same?.quantity ?? 0) })
  }
  return [...merged.values()]
}
