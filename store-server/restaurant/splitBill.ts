/** Guests who pay apart: units of an order's lines become an order of their own. The kitchen hears nothing of it. */
import { SPLIT_BILL } from '../../src/cart/servedOrder'
import { roundFinely } from '../../src/common/numbers/rounding'
import { z } from 'zod'
import * as field from '../fields'
import { refuse } from '../refusal'
import type { CallContext } from '../restCalls'
import type { SaleLine } from '../sales/openSale/openSale'
import { addKot, findKot, removeKot, setLines } from './kotLines'
import { addOrder, checkNotPrinted, findOrder, NO_PARENT, tableNumber } from './tables'

/** `index` is the place of the KOT in the order, `indx` that of the line in the KOT. */
const splitLine = z.object({ index: field.id, indx: field.id, item_id: field.id, quantity_purchased: field.quantity })

export const splitRequest = z.object({
  tableno4split: tableNumber,
  order_no4split: field.id,
  newSplitBill: z.preprocess(field.fromJson, z.record(z.string(), splitLine))
})

const CHANGED = 'More is split off than was ordered. The KOTs may have changed: please begin again.'

export async function splitBill(context: CallContext, request: z.output<typeof splitRequest>): Promise<void> {
  const placed = await findOrder(context, { table_no: request.tableno4split, order_no: request.order_no4split })
  const { table, order } = placed
  checkNotPrinted(context, placed, 'edited')
  const wanted = Object.values(request.newSplitBill).filter(({ quantity_purchased }) => quantity_purchased)
  if (!wanted.length) refuse('Nothing is split off.')

  const kots = [...order.Kots]
  const staying = await Promise.all(kots.map(async ({ sale_id }) => (await findKot(context, sale_id)).lines))
  const moved = wanted.map((units, place) => ({ ...takeOff(staying, units), line: place + 1 }))
  if (!staying.flat().some(({ quantity }) => quantity)) refuse('Nothing would be left on the main order.')

  for (const index of new Set(wanted.map(units => units.index))) {
    const lines = staying[index].filter(({ quantity }) => quantity)
    if (lines.length) setLines(context, placed, kots[index], lines)
    else removeKot(context, placed, kots[index])
  }
  const split = addOrder(table, { guests: order.guests, order_desc: SPLIT_BILL, reservation_id: order.reservation_id })
  if (order.parent_order_no === NO_PARENT) order.parent_order_no = order.order_no
  split.parent_order_no = order.parent_order_no
  const kot = await addKot(context, { table, order: split }, moved)
  // The guests have been at the table since the first KOT, so the time goes on from there.
  kot.sale_time = kots[0].sale_time
  context.maindb.put(table)
}

function takeOff(kots: SaleLine[][], units: z.output<typeof splitLine>): SaleLine {
  const { index, indx, item_id, quantity_purchased: quantity } = units
  const line = kots.at(index)?.at(indx)
  if (line?.item_id !== item_id || line.quantity < quantity) refuse(CHANGED)
  line.quantity = roundFinely(line.quantity - quantity)
  return { ...line, quantity }
}
