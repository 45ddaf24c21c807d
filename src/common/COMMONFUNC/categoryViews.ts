/** What a category view shows: the category's name, its items and its sub-categories. */

export interface CategoryScreen {
  selected_cat?: number
  selected_catName?: string
}

interface CategoryNames {
  getCategoryById(categoryId: number): { name?: string } | undefined
}

interface WholeCatalogue<Item> {
  /** Every item of the shop, not the page that is on show. */
  readonly fullItemsCollection: readonly Item[]
}

interface SubCategories<SubCategory> {
  getSubCatategoryByCategoryId(categoryId: number): SubCategory[]
}

export const categoryViews = {
  showCategoryItemsCommon<Item extends { categoryId: number; ItemType?: string }>(
    screen: CategoryScreen,
    categoryId: number | string,
    itemDataSvc: CategoryNames & WholeCatalogue<Item>,
    typeLeftOut?: string
  ): Item[] {
    const id = select(screen, categoryId, itemDataSvc)
    const isShown = (item: Item) => item.categoryId === id && (!typeLeftOut || item.ItemType !== typeLeftOut)
    return itemDataSvc.fullItemsCollection.filter(isShown)
  },

  getCategorysSubCategory<SubCategory>(
    screen: CategoryScreen,
    categoryId: number | string,
    itemDataSvc: CategoryNames & SubCategories<SubCategory>
  ): SubCategory[] {
    return itemDataSvc.getSubCatategoryByCategoryId(select(screen, categoryId, itemDataSvc))
  }
}

function select(screen: CategoryScreen, categoryId: number | string, itemDataSvc: CategoryNames): number {
  const id = Number.parseInt(String(categoryId), 10)
  screen.selected_cat = id
  screen.selected_catName = itemDataSvc.getCategoryById(id)?.name ?? ''
  return id
}
