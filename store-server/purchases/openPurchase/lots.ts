import dayjs from 'dayjs'
import type { ItemBatch, ItemDocument } from '../../documents'
import type { Lot } from './openPurchase'

/** Keys that are numbers come in their order, however the record was made. */
const variantOf = ({ attributeInfo = {} }: Partial<Lot>) => Object.entries(attributeInfo).join(';')

export const isSameVariant = (one: Partial<Lot>, other: Partial<Lot>) => variantOf(one) === variantOf(other)

const dayOf = (expiry?: string) => (expiry ? dayjs(expiry).format('YYYY-MM-DD') : '')

export const isSameLot = (one: Partial<Lot>, other: Partial<Lot>) =>
  isSameVariant(one, other) &&
  (one.batchId ?? '') === (other.batchId ?? '') &&
  dayOf(one.expiry) === dayOf(other.expiry)

export const latestBatch = ({ batches }: ItemDocument, lot: Lot): ItemBatch | undefined =>
  Object.values(batches).findLast(batch => isSameVariant(batch, lot))

/** Where the goods belong; nothing when they need a batch of their own. */
export function batchOf(item: ItemDocument, lot: Lot): ItemBatch | undefined {
  if (!item.info.hasBatchNumber && !lot.expiry) return latestBatch(item, lot)
  return Object.values(item.batches).findLast(batch => isSameLot(batch, lot))
}
