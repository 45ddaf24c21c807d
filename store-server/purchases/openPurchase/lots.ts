import { isDeepStrictEqual } from 'node:util'
import dayjs from 'dayjs'
import type { ItemBatch, ItemDocument } from '../../documents'
import type { Lot } from './openPurchase'

const asTexts = (values: Lot['attributeInfo'] = {}) =>
  Object.fromEntries(Object.entries(values).map(([id, value]) => [id, String(value)]))

export const isSameVariant = (one: Partial<Lot>, other: Partial<Lot>) =>
  isDeepStrictEqual(asTexts(one.attributeInfo), asTexts(other.attributeInfo))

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
