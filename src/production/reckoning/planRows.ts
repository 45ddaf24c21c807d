/** From the prepared items of a plan to its raw ingredients, their batches and their cost. */
import { roundFinely } from '../../common/numbers/rounding'
import type { PlanEntry, PlanIngredient, PlanPick } from '../../catalogue/productionDocuments'
import { billOf, deletedItem, latestPrice, pathTo, problemOf, type Pantry, type StockedItem } from './pantry'

export interface IngredientRow {
  ingredientsId: string
  name: string
  unitId: number
  baseUnitId: number
  /** The name of `unitId`. */
  unit: string
  stockQuantity: number
  /** What is needed. Absent while its field is empty. */
  orderQuantity?: number
  batchList: PlanPick[]
  totalCost: number
  deficiencyStock: number
  deficiencyCost: number
  /** Why it can't be taken from stock. Such a row costs nothing. */
  problem?: string
}

/** True for an empty field, and for an entry that is no number. Neither of them means 0. */
export const lacksQuantity = ({ orderQuantity = -1 }: IngredientRow): boolean => orderQuantity < 0

type Need = Omit<PlanEntry, 'baseUnitId'>
type Rows = Map<string, IngredientRow>

/** One row for each raw ingredient, in the order of first appearance. Throws when bills form a circle. */
export function getIngredientsList(pantry: Pantry, chosen: readonly Need[]): IngredientRow[] {
  const rows: Rows = new Map()
  for (const need of chosen) getBasicBomData(pantry, need, rows, [])
  return [...rows.values()].map(row => ({ ...row, orderQuantity: roundFinely(row.orderQuantity ?? 0) }))
}

function getBasicBomData(pantry: Pantry, need: Need, rows: Rows, above: StockedItem[]): void {
  const item = pantry.items.get(need.item_id)
  if (!item || problemOf(pantry, item._id, need.unitId)) return addNeed(pantry, need, rows)
  const inUnit = (unitId: number) => need.quantity * pantry.unitRatio(item, need.unitId, unitId)
  const bill = billOf(item)
  if (!bill) return addNeed(pantry, { ...need, unitId: item.baseUnitId, quantity: inUnit(item.baseUnitId) }, rows)

  const path = pathTo(item, above)
  const times = inUnit(bill.unitId) / (bill.factor || 1)
  for (const { ingredientsId, unitId, orderQuantity } of bill.ingredient_info)
    getBasicBomData(pantry, { item_id: ingredientsId, unitId, quantity: orderQuantity * times }, rows, path)
}

/** A need that can't be put into base units keeps a row of its own. */
function addNeed(pantry: Pantry, need: Need, rows: Rows): void {
  const key = `${need.item_id} ${need.unitId}`
  const before = rows.get(key)?.orderQuantity ?? 0
  rows.set(key, rowOf(pantry, { ...need, quantity: before + need.quantity }))
}

export const getCollectionItemBasicInfoFromIngredientsList = (pantry: Pantry, stored: readonly PlanEntry[]) =>
  stored.map((entry): IngredientRow => ({ ...rowOf(pantry, entry), baseUnitId: entry.baseUnitId }))

function rowOf(pantry: Pantry, { item_id, unitId, quantity }: Need): IngredientRow {
  const item = pantry.items.get(item_id)
  return {
    ingredientsId: item_id,
    name: (item ?? deletedItem(item_id)).name,
    unitId,
    baseUnitId: item?.baseUnitId ?? unitId,
    unit: pantry.unitName(unitId) ?? '',
    stockQuantity: 0,
    orderQuantity: quantity,
    ...noCost()
  }
}

const noCost = () => ({ batchList: [], totalCost: 0, deficiencyStock: 0, deficiencyCost: 0 })

/** The rows with their stock, picks and costs, and the plan's total. */
export function getStock(pantry: Pantry, rows: readonly IngredientRow[]): { rows: IngredientRow[]; total: number } {
  const costed = rows.map(row => costedRow(pantry, row))
  return { rows: costed, total: costed.reduce((sum, { totalCost }) => sum + totalCost, 0) }
}

function costedRow(pantry: Pantry, row: IngredientRow): IngredientRow {
  const item = pantry.items.get(row.ingredientsId)
  const problem = problemOf(pantry, row.ingredientsId, row.unitId)
  const stockQuantity = Math.max(0, item?.quantity ?? 0)
  if (!item || problem) return { ...row, ...noCost(), stockQuantity, problem }

  const needed = Math.max(0, row.orderQuantity ?? 0)
  const batchList = getBatchesList(pantry, item, needed)
  const deficiencyStock = Math.max(0, roundFinely(needed - stockQuantity))
  const deficiencyCost = deficiencyStock * latestPrice(pantry, item, row.unitId) * pantry.taxFactor(item)
  const totalCost = getCostFromBatches(pantry, batchList)
  return { ...row, stockQuantity, batchList, totalCost, deficiencyStock, deficiencyCost, problem }
}

const getBatchesList = ({ allocate }: Pantry, item: StockedItem, quantity: number): PlanPick[] =>
  allocate(item, item, quantity, true, ['bPPTaxInclusive', 'purchaseTaxes'], ['stockKey', 'batchId', 'unitsInfo'])

const getCostFromBatches = ({ taxFactor }: Pantry, picks: readonly PlanPick[]): number =>
  picks.reduce((sum, pick) => sum + pick.quantity * pick.unitsInfo[pick.unitId].purchasePrice * taxFactor(pick), 0)

export const filterAttrofBomIngList = (rows: readonly IngredientRow[]): PlanIngredient[] =>
  rows.map(({ ingredientsId, unitId, orderQuantity = 0, baseUnitId, batchList }) => ({
    item_id: ingredientsId,
    unitId,
    quantity: orderQuantity,
    baseUnitId,
    batchList
  }))
