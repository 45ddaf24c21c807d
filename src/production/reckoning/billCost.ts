/** What a bill of materials costs by the latest purchases. */
import type { BomIngredient } from '../../catalogue/productionDocuments'
import { billOf, ingredientIdsOf, latestPrice, pathTo, problemOf, type Pantry, type StockedItem } from './pantry'

export interface RowCost {
  /** With tax. */
  totalCost: number
  /** Why it has no cost, at whatever depth. */
  problem?: string
}

export function costOfRow(pantry: Pantry, row: BomIngredient): RowCost {
  try {
    return { totalCost: costOf(pantry, row, []) }
  } catch (error) {
    return { totalCost: 0, problem: (error as Error).message }
  }
}

function costOf(pantry: Pantry, { ingredientsId, unitId, orderQuantity }: BomIngredient, above: StockedItem[]): number {
  const [item, problem] = [pantry.items.get(ingredientsId), problemOf(pantry, ingredientsId, unitId)]
  if (!item || problem) throw new Error(problem)
  const bill = billOf(item)
  if (!bill) return latestPrice(pantry, item, unitId) * orderQuantity * pantry.taxFactor(item)
  const path = pathTo(item, above)
  const ofBill = bill.ingredient_info.reduce((sum, entry) => sum + costOf(pantry, entry, path), 0)
  return (ofBill / (bill.factor || 1)) * pantry.unitRatio(item, unitId, bill.unitId) * orderQuantity
}

/** Whether the first item is made of the second, at any depth. */
export function dependsOn({ items }: Pantry, madeId: string, ingredientId: string): boolean {
  const reached = new Set(ingredientIdsOf(items.get(madeId)))
  for (const id of reached) for (const next of ingredientIdsOf(items.get(id))) reached.add(next)
  return reached.has(ingredientId)
}
