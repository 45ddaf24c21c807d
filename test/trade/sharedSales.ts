/**
 * A table's bill and a delivery live with their orders. Every till that has one open has the same, and none undoes what
 * it has not seen.
 */
import { exact, ZERO } from './fractions'
import { newCart, type Cart, type Line, type Order } from './model'
import type { Session, Shop } from './shop'

const isChangedByOthers = ({ name, sale }: Session, since: number): boolean =>
  sale.changedBy.slice(since).some(by => by !== name)

/** Others have changed the sale since its till got an answer. */
export const isLate = (who: Session): boolean => isChangedByOthers(who, who.views.at(-1)?.changes ?? 0)

/** As if each press had come before the answer to the last one: the presses of one till don't stand in each other's way. */
export const versionShown = (who: Session): number | undefined =>
  (who.views.find(({ changes }) => !isChangedByOthers(who, changes)) ?? who.views.at(-1))?.version

export function noteView(who: Session, version?: number): void {
  const { sale, views } = who
  who.views = [...views.filter(view => view.sale === sale), { sale, changes: sale.changedBy.length, version }]
}

export function newOrder(table_no: string, person?: number): Order {
  const order: Order = { table_no, order_no: 0, kots: [], billed: [], hasNewKots: false, bill: newCart() }
  Object.assign(order.bill, { order, person })
  return order
}

export function changeKots(order: Order, change: () => void): void {
  change()
  order.hasNewKots = true
  order.bill.changedBy.push('the kitchen')
}

/** Others may read in the books what happens to it. */
export function expectHome(shop: Shop, { delivery, order }: Cart): void {
  if (order) shop.expectChanges(`table_${order.table_no}\\.`)
  if (delivery) shop.expectChanges(`hd_${delivery}\\.`)
}

export function closeSale({ deliveries, orders }: Shop, sale: Cart): void {
  sale.isClosed = true
  if (sale.order) orders.splice(orders.indexOf(sale.order), 1)
  if (sale.delivery) deliveries.delete(sale.delivery)
}

/** What a till gets that asks for the sale that it has open. */
export function presentSale(sale: Cart): Cart {
  if (sale.isClosed) return newCart()
  sale.lines = presentLines(sale)
  if (sale.order?.hasNewKots) Object.assign(sale.order, { billed: merged(sale.order.kots.flat()), hasNewKots: false })
  return sale
}

/** What was ordered, and what was changed on the bill before. */
export const presentLines = ({ lines, order }: Cart): Line[] =>
  order?.hasNewKots ? withChanges(lines, order.billed, order.kots.flat()) : lines

function withChanges(bill: Line[], billed: Line[], ordered: Line[]): Line[] {
  const lines = merged([...ordered, ...bill, ...billed.map(line => ({ ...line, quantity: line.quantity.times(-1) }))])
  // A dish that left the order may stand on the bill at another price.
  for (const missing of lines.filter(({ quantity }) => quantity.isBelow(0)))
    for (const line of lines.filter(other => ZERO.isBelow(other.quantity) && goodsOf(other) === goodsOf(missing))) {
      const wanted = missing.quantity.times(-1)
      const taken = wanted.isBelow(line.quantity) ? wanted : line.quantity
      line.quantity = line.quantity.minus(taken)
      missing.quantity = missing.quantity.plus(taken)
    }
  return lines.filter(({ quantity }) => ZERO.isBelow(quantity)).map((line, index) => ({ ...line, no: index + 1 }))
}

const goodsOf = ({ lot, unit, serials }: Line): string => [lot, unit, serials].join()

/** One line for the same dish of several KOTs. */
function merged(lines: Line[]): Line[] {
  const byKind = new Map<string, Line>()
  for (const line of lines) {
    const { price, discount, taxes } = line
    const kind = [goodsOf(line), price, discount, taxes].join()
    const same = byKind.get(kind)
    const quantity = exact(line.quantity).plus(same?.quantity ?? 0)
    byKind.set(kind, { ...line, no: same?.no ?? byKind.size + 1, quantity })
  }
  return [...byKind.values()]
}
