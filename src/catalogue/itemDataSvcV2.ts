import type { Services } from '../core/services'
import type { Listed } from '../master-data/AppSettingDataSvc'

export interface ItemDataSvcV2 {
  /** Names the category that items are counted in, or drops it. */
  updateCategoryName(categoryId: number, name: string, category: Listed<'category'>, isRemoved?: boolean): Promise<void>
}

export function itemDataSvcV2({ categoryRegistry }: Services): ItemDataSvcV2 {
  const { categoryList } = categoryRegistry.allCategories
  return {
    async updateCategoryName(categoryId, name, category, isRemoved) {
      if (isRemoved) delete categoryList[categoryId]
      else Object.assign((categoryList[categoryId] ??= categoryRegistry.getCategoryJson()), { name, doc: category })
    }
  }
}
