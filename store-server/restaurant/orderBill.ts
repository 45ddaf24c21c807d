/** The bill of an order is one for all tills: what its KOTs hold, with what was changed on it since. */
import { isDeepStrictEqual } from 'node:util'
import { roundFinely } from '../../src/common/numbers/rounding'
import type { StoredDocument } from '../documents'
import { refuse } from '../refusal'
import type { CallContext } from '../restCalls'
import { newSale, type OpenSale, type SaleLine } from '../sales/openSale/openSale'
import { nextVersion } from '../sales/openSale/saleVersion'
import { tellKitchen } from './kitchen'
import { addKot, atItsPrice, findKot, goodsOf, mergedLines, takenBack, withChangesOf, without } from './kotLines'
import { billId, customerOfOrder, setCustomerOfOrder, type Kot, type PlacedOrder, type Tables } from './tables'

type BillLines = Pick<OpenSale, 'lines' | 'loaded' | 'staysOff'>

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

interface BillDocument extends StoredDocument {
  /** As text, because the database takes ten times as long for a record of many lines. */
  text: string
}

/** As it was changed last, by whichever device. */
export async function storedBill({ maindb, session }: CallContext, placed: PlacedOrder): Promise<OpenSale | undefined> {
  const { payments = [], version } = placed.order
  const document = version && (await maindb.get<BillDocument>(billId(placed)))
  if (!document) return undefined
  const kept = JSON.parse(document.text) as OpenSale
  const bill = { ...kept, payments, version, customer_id: customerOfOrder(placed.order) }
  // Who adds a dish that he has just taken off corrects himself. When another till took it off, the guests want one more.
  return version.by === session.cartsId ? bill : { ...bill, staysOff: takenOff(bill) }
}

export async function presentBill(context: CallContext, placed: PlacedOrder, stored?: OpenSale): Promise<OpenSale> {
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
  const staysOff = without([...ordered, ...addedDishes(stored)], lines)
  return { ...stored, lines, lastLine: lines.length, loaded, staysOff, version: nextVersion(stored.version, KITCHEN) }
}

/** Payments and customer stand with the order, where its other screens find them too. */
export function storeBill({ maindb }: Tables, placed: PlacedOrder, sale: OpenSale): void {
  const { customer_id, payments, version, ...bill } = sale
  Object.assign(placed.order, { version, payments: payments.length ? payments : undefined })
  setCustomerOfOrder(placed.order, customer_id)
  maindb.put(placed.table)
  const document: BillDocument = { _id: billId(placed), text: JSON.stringify(bill) }
  maindb.put(document)
}

export async function keepBill(
  context: CallContext,
  placed: PlacedOrder,
  sale: OpenSale,
  before?: OpenSale
): Promise<void> {
  const added = addedDishes(sale)
  tellKitchen(context, placed, mergedLines([...added, ...takenBack(addedDishes(before))], goodsOf))
  // Without a KOT the order could neither be billed again nor would it stay.
  if (added.length && !placed.order.Kots.length) {
    await addKot(context, placed, added)
    sale.loaded = loadedFrom('bill', placed.order.Kots, added)
  }
  storeBill(context, placed, sale)
}

/** What is on the bill and was not ordered by a KOT. A dish that was taken off the bill may well have been eaten. */
export function addedDishes({ lines, loaded, staysOff = [] }: BillLines = newSale()): SaleLine[] {
  const all = mergedLines([...lines, ...staysOff, ...takenBack(loaded?.lines ?? [])], goodsOf)
  return all.filter(({ quantity }) => quantity > 0)
}

/** What was ordered and is not on the bill any more. */
export const takenOff = (bill: BillLines): SaleLine[] =>
  without([...(bill.loaded?.lines ?? []), ...addedDishes(bill)], bill.lines)

/** `number` as `takenOff` has it. */
export function putBack(sale: OpenSale, number: number): void {
  const off = takenOff(sale)
  const dish = off.find(({ line }) => line === number) ?? refuse('This dish is on the bill already.')
  sale.staysOff = off.filter(other => other !== dish)
  const same = sale.lines.find(line => isDeepStrictEqual(atItsPrice(line), atItsPrice(dish)))
  if (same) same.quantity = roundFinely(same.quantity + dish.quantity)
  else sale.lines.push({ ...dish, line: ++sale.lastLine })
}
