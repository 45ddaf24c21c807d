/** Which batch an item shows the prices of, and gives its new prices to, on the device and in the store server. */
import type { InventoryDocument, ItemBatch, ItemDocument, UnitsInfo } from './itemDocuments'

/** The newest that has stock, since the till sells from that one; without any stock, the newest. Variants have prices of their own. */
export function pricedBatch({ info, batches }: ItemDocument, { stock }: InventoryDocument): ItemBatch | undefined {
  if (info.hasVariants) return undefined
  const all = Object.values(batches)
  return all.findLast(({ stockKey }) => stock[stockKey]?.quantity > 0) ?? all.at(-1)
}

/** The item's units with the prices that hold at the till. */
export function pricedUnits(item: ItemDocument, inventory: InventoryDocument): UnitsInfo {
  const units = pricedBatch(item, inventory)?.unitsInfo
  return Object.fromEntries(Object.entries(item.info.unitsInfo).map(([id, unit]) => [id, units?.[id] ?? unit]))
}
