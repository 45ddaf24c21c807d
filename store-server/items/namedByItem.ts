import type { ItemInfo, MasterDocuments } from '../documents'

export type Family = keyof MasterDocuments

/** For each family, the ids that a document names and can't do without. */
export type IdsIn<Named> = Partial<Record<Family, (named: Named) => unknown[]>>

export const NAMED_BY_ITEM: IdsIn<ItemInfo> = {
  category: info => [info.categoryId],
  subCategory: info => (info.subCategories ?? []).map(({ id }) => id),
  tax: info => [...(info.purchaseTaxes ?? []), ...(info.salesTaxes ?? [])],
  slab: info => [info.purchaseSlab, info.salesSlab],
  unit: info => [info.baseUnitId, ...Object.keys(info.unitsInfo ?? {})],
  pProfile: info => Object.values(info.unitsInfo ?? {}).flatMap(unit => Object.keys(unit.pProfilesData ?? {})),
  variant: info => info.attributes ?? []
}
