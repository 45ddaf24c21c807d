import type { InventoryDocument, StockMovement } from '../catalogue/itemDocuments'
import type { Services } from '../core/services'
import type { Counter } from './bookOnce'

/** The store server rounds what it books. */
const FINEST_QUANTITY = 1e-6

/** Counts the item's stock movements of this quantity that are alike in the other fields too. */
export function countMovements(
  { pouchQuerySvc }: Services,
  itemId: number | string,
  quantity: number,
  alike: Partial<StockMovement>
): Counter {
  const isAlike = (movement: StockMovement) =>
    Math.abs(movement.trans_inventory - quantity) < FINEST_QUANTITY &&
    Object.entries(alike).every(([field, value]) => movement[field as keyof StockMovement] === value)
  return async books => {
    const { transactions = {} } = await pouchQuerySvc.queryDocById<InventoryDocument>(`inventory_${itemId}`, books)
    return Object.values(transactions).filter(isAlike).length
  }
}
