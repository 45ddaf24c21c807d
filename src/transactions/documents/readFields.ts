import type { FieldOrder, RecordOf } from './fieldOrders'

/** The record that a flat text stands for. Parts behind the last field are of no meaning. */
export function readFields<Order extends FieldOrder>(order: Order, flat: string): RecordOf<Order> {
  const parts = flat.split(';')
  // A copy has all its fields from the start. A record that grows to this size becomes a slow table.
  const record: Record<string, unknown> = { ...order }
  let position = 0
  for (const name in order) record[name] = order[name](parts[position++])
  return record as RecordOf<Order>
}

/** Newer returns are stored with records instead of texts. */
export const readStored = <Order extends FieldOrder>(order: Order, stored: unknown) =>
  (typeof stored === 'object' && stored ? stored : readFields(order, stored as string)) as RecordOf<Order>
