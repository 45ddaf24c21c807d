/** Which items the grid of a screen shows, and the lists that its cards read. */
import type { Services } from '../../core/services'
import type { ListedItem } from '../../catalogue/itemRecords'
import type { UnitId } from '../../common/screenKit'
import type { AppSettingDataSvc } from '../../master-data/AppSettingDataSvc'
import type { KitViews } from './kitViews'
import type { CartScreen } from './salesCartKit'

export interface ItemViewsKit {
  /** The page of items on show. */
  itemsList: readonly ListedItem[]
  priceProfiles: ReturnType<AppSettingDataSvc['getAllPriceProfiles']>
  allDiscounts: ReturnType<AppSettingDataSvc['getAllDiscounts']>

  showCategories: boolean
  /** The items of one category are on show. */
  showItems: boolean
  showallItems: boolean
  currentPage: number
  selectedCategoryId?: number | string
  selected_subCat?: number | string
  selected_catName: string

  showAllItems(isStrict?: boolean, text?: string): void
  showCategoryView(): void
  /** Called when a search begins. It shows the items that were found instead of the categories. */
  onSearch(): void
  /** @unused The list from which one of several found items is picked. */
  createSelectSearchItemModalInstance(): void
  addItemFromSelectItemPopUp(item: ListedItem): Promise<void>
  closeSelectItem(): void
  /** @unused All that can be sold. */
  filteredsellsItemList(): ListedItem[]
  getUnitName(unitId: UnitId): string
}

const NO_CATEGORY = { currentPage: 0, selectedCategoryId: undefined, selected_subCat: undefined, selected_catName: '' }

export function installItemViews(screen: CartScreen, services: Services, views: KitViews): void {
  const { AppSettingDataSvc, itemDataSvc } = services

  const members: ItemViewsKit = {
    itemsList: itemDataSvc.getAllItems(),
    priceProfiles: AppSettingDataSvc.getAllPriceProfiles(),
    allDiscounts: AppSettingDataSvc.getAllDiscounts(),
    showCategories: true,
    showItems: false,
    showallItems: false,
    ...NO_CATEGORY,

    showAllItems(_isStrict, text = '') {
      Object.assign(screen, NO_CATEGORY, { showallItems: true, showItems: false, showCategories: false })
      screen.searchText.searchObj.searchField = text
      itemDataSvc.loadMoreItems({})
    },
    showCategoryView: () =>
      void Object.assign(screen, NO_CATEGORY, { showCategories: true, showItems: false, showallItems: false }),
    onSearch() {
      if (screen.showCategories || screen.showallItems)
        Object.assign(screen, { showCategories: false, showallItems: true })
    },
    createSelectSearchItemModalInstance: () => views.open('foundItems'),
    addItemFromSelectItemPopUp(item) {
      screen.closeSelectItem()
      return screen.addItem2CartExpiryCheck(item)
    },
    closeSelectItem: () => views.close('foundItems'),
    filteredsellsItemList: () => screen.itemsList.filter(({ ItemType }) => ItemType !== 'Ingredient'),
    getUnitName: unitId => AppSettingDataSvc.getUnitName(unitId)
  }
  Object.assign(screen, members)
}
