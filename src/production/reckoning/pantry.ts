/** Everything that exploding and costing need, read once a run, so that they themselves never wait. */
import type { Services } from '../../core/services'
import type { FullItem, ItemBatches } from '../../catalogue/itemRecords'
import type { BomData } from '../../catalogue/productionDocuments'
import type { StockUtils } from '../stockUtils'

export interface StockedItem extends FullItem, Pick<ItemBatches, 'batches'> {}

export interface Pantry {
  /** By the id of their document. Deleted items are absent. */
  items: ReadonlyMap<string, StockedItem>
  unitName(unitId: number): string | undefined
  /** How many of unit B make one of unit A. */
  unitRatio(item: StockedItem, unitA: number, unitB: number): number
  /** What purchase tax makes of a price of 1. */
  taxFactor(taxed: Pick<FullItem, 'purchaseTaxes' | 'bPPTaxInclusive'>): number
  allocate: StockUtils['getBatchesList']
}

/** These items, and what their bills lead to: one read for each level of bills. */
export async function readPantry(services: Services, itemIds: readonly string[]): Promise<Pantry> {
  const { itemDataSvc } = services
  const items = new Map<string, StockedItem>()
  const isUnread = (id: string) => !items.has(id) && itemDataSvc.getItemCollectionItemById(id) !== undefined
  for (let wanted = itemIds.filter(isUnread); wanted.length;) {
    const level = await readItems(services, [...new Set(wanted)])
    for (const item of level) items.set(item._id, item)
    wanted = level.flatMap(ingredientIdsOf).filter(isUnread)
  }
  return pantryOf(services, items)
}

async function readItems({ itemDataSvc, itemsFormateDataSvc: formats }: Services, ids: string[]) {
  const [documents, inventories] = await itemDataSvc.getBulkItemAndInventoryDocsByItemDocIds(ids.map(_id => ({ _id })))
  return documents.map((document, place): StockedItem => ({
    ...formats.formatItemData(document),
    quantity: inventories[place].quantity,
    batches: formats.getFormattedBatchDataFromItem(document, inventories[place]).batches
  }))
}

export function pantryOf(services: Services, items: Pantry['items']): Pantry {
  const { commonControllerValidationSvc: factors, itemDataSvc, stockUtils } = services
  return {
    items,
    unitName: id => itemDataSvc.getUnitById(id)?.name,
    unitRatio: ({ baseUnitId, unitsInfo }, unitA, unitB) => factors.getFactorAB(unitA, unitB, baseUnitId, unitsInfo),
    taxFactor: taxed => 1 + itemDataSvc.getTotalTaxPercent(taxed.purchaseTaxes, taxed.bPPTaxInclusive) / 100,
    allocate: stockUtils.getBatchesList
  }
}

export const billOf = (item?: FullItem): BomData | undefined =>
  item?.ItemType === 'Prepared' ? item.bomData : undefined

export const ingredientIdsOf = (item?: FullItem): string[] =>
  billOf(item)?.ingredient_info.map(({ ingredientsId }) => ingredientsId) ?? []

export function deletedItem(id: string): { name: string; problem: string } {
  const name = id.replace('item_', 'Item ')
  return { name, problem: `${name} was deleted.` }
}

export const variantsProblem = (item?: Pick<FullItem, 'hasVariants' | 'name'>): string | undefined =>
  item?.hasVariants ? `${item.name} has variants: a BOM can’t tell which one is meant.` : undefined

/** Why the item can't be used in this unit; nothing when it can. */
export function problemOf(pantry: Pantry, id: string, unitId: number): string | undefined {
  const item = pantry.items.get(id)
  if (!item) return deletedItem(id).problem
  const { name, ItemType, unitsInfo, batches, bomData } = item
  if (item.hasVariants) return variantsProblem(item)
  const isUnknown = (unit: number) => !unitsInfo[unit] || pantry.unitName(unit) === undefined
  if (isUnknown(unitId)) return `${name} is given in a unit that it does not have.`
  if (ItemType !== 'Prepared') return batches.length ? undefined : `${name} has no batch.`
  if (!bomData) return `${name} has no BOM.`
  if (isUnknown(bomData.unitId)) return `The BOM of ${name} is written in a unit that it does not have.`
}

/** The bills that were gone through to reach this item, and the item. Throws when it is among them. */
export function pathTo(item: StockedItem, above: readonly StockedItem[]): StockedItem[] {
  const path = [...above, item]
  if (!above.includes(item)) return path
  const circle = path.slice(above.indexOf(item)).map(({ name }) => name)
  throw new Error(`The BOMs go round in a circle: ${circle.join(' → ')}.`)
}

/** Of one of the unit, by the latest batch and without tax. A batch may be older than the unit. */
export function latestPrice(pantry: Pantry, item: StockedItem, unitId: number): number {
  const { unitsInfo } = item.batches.at(-1) ?? item
  const byBaseUnit = () => unitsInfo[item.baseUnitId].purchasePrice * pantry.unitRatio(item, unitId, item.baseUnitId)
  return unitsInfo[unitId]?.purchasePrice ?? byBaseUnit()
}
