/** Whether an item belongs to what a screen asks for. */
import type { ItemType } from '../itemDocuments'
import type { ListedItem } from '../itemRecords'
import { textMatcher } from './searchText'

export interface ItemCriteria {
  /** Empty for a plain listing. */
  text: string
  /** In place of all that the text finds. */
  isMeant?: (item: ListedItem) => boolean
  isBarcodeStrict: boolean
  category?: number | string
  subCategory?: number | string
  /** Only items with, or only items without any sub-category. */
  hasSubCategory?: boolean
  type?: ItemType
  excludedType?: ItemType
  /** A listing leaves out items without a recipe; a text finds them. */
  listsOnlyRecipes: boolean
}

export function itemMatcher(criteria: ItemCriteria): (item: ListedItem) => boolean {
  const { text, isBarcodeStrict, category, subCategory, hasSubCategory, type, excludedType, listsOnlyRecipes } =
    criteria
  const categoryId = category ? Number(category) : undefined
  const subCategoryKey = subCategory ? `_${subCategory}_` : ''
  const isListed = (item: ListedItem) => !listsOnlyRecipes || item.bHasBOMData
  const isWanted = criteria.isMeant ?? (text ? textMatcher(text, isBarcodeStrict) : isListed)

  return item =>
    (categoryId === undefined || item.categoryId === categoryId) &&
    (!subCategoryKey || item.subCategoriesKey.includes(subCategoryKey)) &&
    (hasSubCategory === undefined || hasSubCategory === Boolean(item.subCategoriesKey)) &&
    (!type || item.ItemType === type) &&
    (!excludedType || item.ItemType !== excludedType) &&
    isWanted(item)
}
