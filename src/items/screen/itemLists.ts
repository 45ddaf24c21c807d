/** What the items screen lists: the category tiles, the items of one category or of all, and what a search finds. */
import type { Services } from '../../core/services'
import type { AllCategories } from '../../catalogue/categoryRegistry'
import type { ListedItem } from '../../catalogue/itemRecords'
import type { ItemPickingHost } from '../../catalogue/itemsSearchPagination/itemsSearchPagination'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonUtils } from '../../common/screenKit'
import { readShownItem } from '../editor/readShownItem'
import type { ItemEditorKit, ItemViews } from '../itemsCommonDataSvc'

export interface ItemListsKit extends ItemViews {
  showCategories: boolean
  categoryList: AllCategories['categoryList']
  itemsList: readonly ListedItem[]
  showCategoryView(): void
  showAllItems(): void
  showCategoryItems(categoryId: number | string): void
  /** @unused */
  searchActive(): void
  loadMore(): void
  /** Enter in the box, perhaps a scanner's: what the open category lacks is looked for in all. */
  searchEntered(text: string): void
  searchForCode(code: string): void

  /** The cards offer the item's movements in place of its details. */
  inventoryItemCheck: boolean
  inventoryCheck(): void
  inventoryCheckClose(): void
  showinventoryDetails(item: { _id: string }): Promise<void>
  closeinventoryDetails(): void
}

export type ItemListsHost = ItemEditorKit & ItemPickingHost & ItemListsKit

export function installItemLists(screen: ItemListsHost, commonUtils: CommonUtils, services: Services): void {
  const { itemDataSvc, screenRouter } = services
  const visit = screenRouter.visit.value
  let inventoryModal: ModalView | undefined

  function show(showCategories: boolean, showItems: boolean, showallItems: boolean): void {
    Object.assign(screen, { showCategories, showItems, showallItems })
    if (typeof window !== 'undefined') window.scrollTo(0, 0)
  }

  function list(categoryId: number | ''): void {
    screen.selectedCategoryId = categoryId
    show(false, categoryId !== '', categoryId === '')
    screen.clearSearch()
  }

  const members: ItemListsKit = {
    showCategories: true,
    showItems: false,
    showallItems: false,
    categoryList: itemDataSvc.getCategoryItemList(),
    itemsList: itemDataSvc.getAllItems(),
    showCategoryView: () => show(true, false, false),
    showAllItems: () => list(''),
    showCategoryItems: categoryId => list(Number(categoryId)),
    searchActive: () => void (screen.showItems = true),
    loadMore: () => screen.loadNextItems(),
    searchEntered(text) {
      screen.searchItemNow(text)
      if (screen.numberOfSearchResults === 0) screen.searchItemNow(text, true)
    },
    searchForCode(code) {
      screen.itemSearchObject.itemSearch = code
      screen.searchItemNow(code, true)
    },

    inventoryItemCheck: false,
    inventoryCheck() {
      screen.inventoryItemCheck = true
      screen.showAllItems()
    },
    inventoryCheckClose: () => void (screen.inventoryItemCheck = false),
    async showinventoryDetails(shortItem) {
      const read = await readShownItem(services, shortItem).catch(screen.handleError)
      if (!read || inventoryModal?.isShown || screenRouter.visit.value !== visit) return
      screen.myItem = read.item
      screen.thisItemInventoryData = read.inventory
      inventoryModal = await commonUtils.createModalInstance('Items/inventoryCheck', '', screen, inventoryModal)
    },
    closeinventoryDetails: () => inventoryModal?.remove()
  }
  Object.assign(screen, members)
}
