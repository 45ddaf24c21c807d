/** Keeps the number of items of each category, and of its sub-categories, in step with the item list. */
import type { Services } from '../../core/services'
import { noItems, type ItemCounts } from '../categoryRegistry'
import type { ShortItem } from '../itemRecords'

/** Beside `itemCount`, which counts every item. */
const COUNTED_AS: Record<string, (keyof ItemCounts)[]> = {
  Ingredient: ['purchaseItemCount'],
  Prepared: ['salesItemCount'],
  Liquor: ['purchaseItemCount', 'salesItemCount'],
  Normal: ['purchaseItemCount', 'salesItemCount'],
  // Only restaurants have types.
  '': ['purchaseItemCount', 'salesItemCount']
}

export type CountChange = (before: ShortItem | undefined, after: ShortItem | undefined) => void

/** Takes an item as it was (nothing for a new one) and as it is (nothing for a removed one). */
export function categoryCounts({ categoryRegistry }: Services): CountChange {
  const { categoryList } = categoryRegistry.allCategories

  function add({ categoryId, ItemType, subCategoriesKey }: ShortItem, change: 1 | -1): void {
    // A removed category has no tile any more that could count down.
    if (change < 0 && !categoryList[categoryId]) return
    const category = (categoryList[categoryId] ??= categoryRegistry.getCategoryJson())
    const subCategories = subCategoriesKey.split('_').filter(Boolean)
    if (!subCategories.length && COUNTED_AS[ItemType]?.includes('salesItemCount'))
      category.saleItemCountExSubCategory = (category.saleItemCountExSubCategory ?? 0) + change
    for (const counts of [category, ...subCategories.map(id => (category.subCategoryCounts[id] ??= noItems()))]) {
      for (const key of ['itemCount', ...(COUNTED_AS[ItemType] ?? [])] as const) counts[key] += change
    }
  }

  return (before, after) => {
    if (before && after && isCountedAlike(before, after)) return
    if (before) add(before, -1)
    if (after) add(after, 1)
  }
}

function isCountedAlike(one: ShortItem, other: ShortItem): boolean {
  return (
    one.categoryId === other.categoryId &&
    one.ItemType === other.ItemType &&
    one.subCategoriesKey === other.subCategoriesKey
  )
}
