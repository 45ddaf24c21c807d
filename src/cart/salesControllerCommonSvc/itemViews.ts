/** Which items the grid of a screen shows, and the lists that its item cards read. */
import type { ListedItem } from '../../catalogue/itemRecords'
import type { UnitId } from '../../common/screenKit'
import type { AppSettingDataSvc } from '../../master-data/AppSettingDataSvc'

export interface ItemViewsKit {
  /** The page of items on show. */
  itemsList: readonly ListedItem[]
  priceProfiles: ReturnType<AppSettingDataSvc['getAllPriceProfiles']>
  allDiscounts: ReturnType<AppSettingDataSvc['getAllDiscounts']>

  showCategories: boolean
  showItems: boolean
  showallItems: boolean
  subCategoryView: boolean
  currentPage: number
  itemsPerPage: number
  selectedCategoryId?: number | ''
  selected_subCat?: number | ''
  selected_catName: string
  numberOfItemsInCategory?: number
  noOfSubCategoryItems?: number

  showAllItems(isStrict?: boolean, text?: string): void
  showCategoryView(): void
  /** A search shows its items, not the categories. */
  onSearch(): void
  /** The list from which one of several found items is picked. */
  createSelectSearchItemModalInstance(): Promise<void>
  filteredsellsItemList(): ListedItem[]
  getUnitName(unitId: UnitId): string
}
