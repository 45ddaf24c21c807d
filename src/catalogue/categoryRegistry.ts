/** The shop's item categories with the number of their items, as category tiles show them. */
import { reactive } from 'vue'
import type { StateName } from '../core/screenStates'
import type { Services } from '../core/services'
import type { Listed } from '../master-data/AppSettingDataSvc'

export interface ItemCounts {
  itemCount: number
  salesItemCount: number
  purchaseItemCount: number
}

export interface CategoryEntry extends ItemCounts {
  name: string
  /** Empty until the category's document has come. */
  doc: Partial<Listed<'category'>>
  /** What can be sold and is in none of its sub-categories; absent until there has been such an item. */
  saleItemCountExSubCategory?: number
  /** Of each sub-category within this category, by its id. */
  subCategoryCounts: Record<string, ItemCounts>
}

export interface AllCategories {
  /** By category id. */
  categoryList: Record<string, CategoryEntry>
}

export interface CategoryRegistry {
  /** One reactive record for good: screens follow it. */
  readonly allCategories: AllCategories
  getCategoryJson(): CategoryEntry
  /** The count that matters on the screen on show: what can be sold, bought, or all items. */
  getCountKeyByItemType(): keyof ItemCounts
  /** Puts the number of all items that the screen on show offers into the record. */
  getItemsCount(record: { count?: number }): void
}

const COUNT_KEYS: Partial<Record<StateName, keyof ItemCounts>> = {
  'app.takeAway': 'salesItemCount',
  'app.sales': 'salesItemCount',
  'app.takeOrder': 'salesItemCount',
  'app.abstractSales': 'salesItemCount',
  'app.receivings': 'purchaseItemCount'
}

export const noItems = (): ItemCounts => ({ itemCount: 0, salesItemCount: 0, purchaseItemCount: 0 })

export function categoryRegistry({ appState }: Services): CategoryRegistry {
  const allCategories = reactive<AllCategories>({ categoryList: {} })
  const getCountKeyByItemType = () => (appState.currentState && COUNT_KEYS[appState.currentState]) || 'itemCount'

  return {
    allCategories,
    getCategoryJson: () => ({ ...noItems(), name: '', doc: {}, subCategoryCounts: {} }),
    getCountKeyByItemType,
    getItemsCount(record) {
      const key = getCountKeyByItemType()
      record.count = Object.values(allCategories.categoryList).reduce((sum, entry) => sum + entry[key], 0)
    }
  }
}
