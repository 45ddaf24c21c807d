/** The bill of an order is one for all tills: what its KOTs hold, with what was changed on it since. */
import { isDeepStrictEqual } from 'node:util'
import { roundFinely } from '../../src/common/numbers/rounding'
import { refuse } from '../refusal'
import type { CallContext } from '../restCalls'
import { newSale, type OpenSale, type SaleLine } from '../sales/openSale/openSale'
import { nextVersion } from '../sales/openSale/saleVersion'
import { tellKitchen } from './kitchen'
import { atItsPrice, findKot, goodsOf, mergedLines, takenBack, withChangesOf, without } from './kotLines'
import { customerOfOrder, setCustomerOfOrder, type Kot, type PlacedOrder } from './tables'

/** Makes the versions of a bill that come of its KOTs. */
const KITCHEN = 'kitchen'

export const saleOfLines = ({ table, order }: PlacedOrder, lines: SaleLine[]): OpenSale => ({
  ...newSale(),
  lines,
  lastLine: Math.max(0, ...lines.map(({ line }) => line)),
  customer_id: customerOfOrder(order),
  table: { tableNo: table.table_no, order_no: order.order_no }
})

export const loadedFrom = (kind: 'kot' | 'bill', kots: Kot[], lines: SaleLine[]): OpenSale['loaded'] => ({
  kind,
  versions: versionsOf(kots),
  // The cart's own lines are changed in place.
  lines: structuredClone(lines)
})

const versionsOf = (kots: Kot[]) => Object.fromEntries(kots.map(({ sale_id, version }) => [sale_id, version]))

export const storedBill = ({ order }: PlacedOrder): OpenSale | undefined =>
  order.bill && { ...order.bill, payments: order.payments ?? [], customer_id: customerOfOrder(order) }

export async function presentBill(context: CallContext, placed: PlacedOrder): Promise<OpenSale> {
  const stored = storedBill(placed)
  const { Kots, payments = [] } = placed.order
  if (stored && isDeepStrictEqual(stored.loaded?.versions, versionsOf(Kots))) return stored
  const kots = await Promise.all(Kots.map(({ sale_id }) => findKot(context, sale_id)))
  const ordered = mergedLines(
    kots.flatMap(kot => kot.lines),
    atItsPrice
  )
  const loaded = loadedFrom('bill', Kots, ordered)
  if (!stored) return { ...saleOfLines(placed, ordered), loaded, payments }
  const lines = withChangesOf(stored, ordered)
  return { ...stored, lines, lastLine: lines.length, loaded, version: nextVersion(stored.version, KITCHEN) }
}

/** Payments and customer stand with the order, where its other screens find them too. */
export function keepBill(context: CallContext, placed: PlacedOrder, sale: OpenSale): void {
  const { table, order } = placed
  const before = storedBill(placed)
  const { customer_id, payments, ...bill } = sale
  Object.assign(order, { bill, payments: payments.length ? payments : undefined })
  setCustomerOfOrder(order, customer_id)
  context.maindb.put(table)
  tellKitchen(context, placed, mergedLines([...addedDishes(sale), ...takenBack(addedDishes(before))], goodsOf))
}

/** What is on the bill and was not ordered by a KOT. A dish that was taken off the bill may well have been eaten. */
export const addedDishes = ({ lines, loaded }: Pick<OpenSale, 'lines' | 'loaded'> = newSale()) =>
  mergedLines([...lines, ...takenBack(loaded?.lines ?? [])], goodsOf).filter(({ quantity }) => quantity > 0)

/** What was ordered and is not on the bill any more. */
export const takenOff = ({ lines, loaded }: OpenSale): SaleLine[] => without(loaded?.lines ?? [], lines)

/** `number` as `takenOff` has it. */
export function putBack(sale: OpenSale, number: number): void {
  const dish = takenOff(sale).find(({ line }) => line === number) ?? refuse('This dish is on the bill already.')
  const same = sale.lines.find(line => isDeepStrictEqual(atItsPrice(line), atItsPrice(dish)))
  if (same) same.quantity = roundFinely(same.quantity + dish.quantity)
  else sale.lines.push({ ...dish, line: ++sale.lastLine })
}
