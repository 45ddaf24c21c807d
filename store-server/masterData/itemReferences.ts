import { DEFAULT_PRICE_PROFILE_ID, NOS_UNIT_ID } from '../baseIds'
import type { ItemDocument, ItemInfo, MasterDocument, MasterDocuments } from '../documents'
import type { DocumentStore } from '../documentStore'
import { refuse } from '../refusal'

/** The ids that an item names, for the families whose entries items can't do without. */
const IDS_IN_ITEM: Partial<Record<keyof MasterDocuments, (info: ItemInfo) => unknown[]>> = {
  category: info => [info.categoryId],
  subCategory: info => (info.subCategories ?? []).map(({ id }) => id),
  tax: info => [...(info.purchaseTaxes ?? []), ...(info.salesTaxes ?? [])],
  slab: info => [info.purchaseSlab, info.salesSlab],
  unit: info => [info.baseUnitId, ...Object.keys(info.unitsInfo ?? {})],
  pProfile: info => Object.values(info.unitsInfo ?? {}).flatMap(unit => Object.keys(unit.pProfilesData ?? {})),
  variant: info => info.attributes ?? []
}

/** New items start with these. */
const STARTING_IDS: Partial<Record<keyof MasterDocuments, number>> = {
  unit: NOS_UNIT_ID,
  pProfile: DEFAULT_PRICE_PROFILE_ID
}

/** Refuses to delete what items need for their price, tax or category. */
export async function refuseWhenUsed(
  maindb: DocumentStore,
  type: keyof MasterDocuments,
  { id, name }: MasterDocument
): Promise<void> {
  if (STARTING_IDS[type] === id) refuse(`"${name}" cannot be deleted: new items start with it.`)
  const idsInItem = IDS_IN_ITEM[type]
  if (!idsInItem) return
  const items = await maindb.list<ItemDocument>('item')
  const users = items.filter(({ info }) => idsInItem(info).some(used => String(used) === String(id)))
  if (users.length > 0) refuse(`"${name}" is used by ${users.length} items, such as "${users[0].info.name}".`)
}
