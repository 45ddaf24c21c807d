import type { Services } from '../app/services'
import type { Listed } from '../master-data/AppSettingDataSvc'

export interface ItemDataSvcV2 {
  /** Names the category that items are counted in, or drops it. */
  updateCategoryName(categoryId: number, name: string, category: Listed<'category'>, isRemoved?: boolean): Promise<void>
}

export function itemDataSvcV2({ itemsCommonDataSvc }: Services): ItemDataSvcV2 {
  const { categoryList } = itemsCommonDataSvc.allCategories
  return {
    async updateCategoryName(categoryId, name, category, isRemoved) {
      if (isRemoved) delete categoryList[categoryId]
      else Object.assign((categoryList[categoryId] ??= itemsCommonDataSvc.getCategoryJson()), { name, doc: category })
    }
  }
}
