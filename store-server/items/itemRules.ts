/** What holds for every stored item, however it came into the catalogue. */
import type { InventoryDocument, ItemDocument, ItemInfo, UniqueDetails, UnitsInfo } from '../documents'
import type { DocumentStore } from '../documentStore'
import { refuseTwoOfOneName } from '../masterData/taxNames'
import { refuse } from '../refusal'
import type { ItemFields } from './itemInput'

export async function storedItem(maindb: DocumentStore, item_id: number): Promise<[ItemDocument, InventoryDocument]> {
  const item = await maindb.get<ItemDocument>(`item_${item_id}`)
  const inventory = await maindb.get<InventoryDocument>(`inventory_${item_id}`)
  return item && !item.deleted && inventory ? [item, inventory] : refuse('This item was deleted in the meantime.')
}

/** The record to store, or a refusal. */
export async function checkedInfo(maindb: DocumentStore, sent: ItemFields): Promise<ItemInfo> {
  await refuseTwoOfOneName(maindb, sent.salesTaxes, sent.purchaseTaxes)
  const { baseUnitId, defaultSellingUnitId = baseUnitId, defaultPurchaseUnitId = baseUnitId } = sent
  checkUnits(sent.unitsInfo, baseUnitId)
  if (!sent.unitsInfo[defaultSellingUnitId] || !sent.unitsInfo[defaultPurchaseUnitId])
    refuse('The default selling and purchase units must be units of the item.')
  const category = await maindb.get(`category_${sent.categoryId}`)
  if (!category || category.deleted) refuse('Please choose one of the shop’s categories.')

  // Shops that don't tell item types apart send none.
  const { ItemType = '' } = sent
  const isprepared = ItemType === 'Prepared'
  const flags = { ItemType, isprepared, issellable: ItemType !== 'Ingredient', isbought: !isprepared }
  return { ...sent, ...flags, defaultSellingUnitId, defaultPurchaseUnitId } as ItemInfo
}

export function checkUnits(units: UnitsInfo, baseUnitId: number): void {
  const base = units[baseUnitId] ?? refuse('Please enter the price of the item in its base unit.')
  if (base.refUnitId !== baseUnitId || base.factor !== 1) refuse('The base unit must be 1 of itself.')
  const ids = Object.keys(units).map(Number)
  for (let id of ids) {
    for (let steps = 0; id !== baseUnitId && units[id] && steps < ids.length; steps++) id = units[id].refUnitId
    if (id !== baseUnitId) refuse('Every unit of the item must lead to its base unit.')
  }
}

export function checkUnitCount(quantity: number, units: readonly UniqueDetails[]): void {
  if (quantity !== units.length)
    refuse(`The quantity is ${quantity}, but there are serial or IMEI numbers for ${units.length}.`)
}
