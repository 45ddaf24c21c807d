/** What the screens with item cards share: search, categories and pages, and the window with the chosen list. */
import type { Services } from '../core/services'
import type { CategoryEntry } from '../catalogue/categoryRegistry'
import type { ListedItem } from '../catalogue/itemRecords'
import type { ItemPickingHost } from '../catalogue/itemsSearchPagination/itemsSearchPagination'
import type { ModalView } from '../common/overlays/modalViews'
import { pagingView } from '../common/paging/pagingView'
import type { CommonUtils, CommonValidationKit } from '../common/screenKit'

export interface PickingKit extends CommonValidationKit, ItemPickingHost {
  /** The page on show. */
  itemsList: readonly ListedItem[]
  categories(): [id: string, category: CategoryEntry][]
  /** Without one: all items. */
  showCategory(categoryId?: string): void
  pickItem(item: ListedItem): unknown

  /** The one row of the chosen list whose quantity can be typed, by its item. */
  editedId?: string
  isShaking: boolean
  /** Tells that an item was added. */
  shake(): void
  listModal?: ModalView
  showIngListModal(): Promise<void>
  closeIngListModal(): void
}

interface Picking {
  /** The template of the window with the chosen list. */
  listTemplate?: string
  /**
   * Becomes bBomView on the screen, which narrows the categories and the cleared search to
   * prepared items.
   */
  isOnlyPrepared?: boolean
  startsWithAll?: boolean
  pickItem(item: ListedItem): unknown
}

const SHAKE_MS = 600

export function installPickingKit(screen: PickingKit, services: Services, picking: Picking): void {
  const { categoryRegistry, commonControllerValidationSvc, itemDataSvc, itemsSearchPagination } = services
  // Starts empty and is filled by the next call; showIngListModal takes createModalInstance from
  // it later.
  const commonUtils = {} as CommonUtils
  commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen, commonUtils)
  itemsSearchPagination.handleSearch(screen)
  itemsSearchPagination.handlePagination(screen)
  pagingView(screen, categoryRegistry, services)
  // Kept before the member below takes its place. The new clearSearch calls this one; looked up on
  // the screen it would call itself without end.
  const { clearSearch } = screen

  const members: Partial<PickingKit> = {
    itemsList: itemDataSvc.itemsCollection,
    bBomView: picking.isOnlyPrepared,
    pickItem: picking.pickItem,
    // In the prepared view only the categories of prepared items are offered. Their ids are made
    // strings to match the keys that Object.entries gives in the other case.
    categories() {
      const all = itemDataSvc.getCategoryItemList()
      if (!screen.bBomView) return Object.entries(all)
      const prepared = itemDataSvc.fullItemsCollection.filter(({ ItemType }) => ItemType === 'Prepared')
      return itemDataSvc.getPreparedItemCategories(prepared, all).map(category => [String(category.doc.id), category])
    },
    showCategory(categoryId) {
      // Set before the search is cleared, because clearSearch reads it to decide whether to look
      // for the prepared items of every category.
      screen.selectedCategoryId = categoryId
      screen.clearSearch()
    },
    clearSearch() {
      clearSearch()
      if (screen.bBomView && !screen.selectedCategoryId) itemDataSvc.findByAll({ searchStr: '', type: 'Prepared' })
    },
    // A search gives up the category, so clearing it in the prepared view leads to all prepared
    // items and not back to the category.
    onSearch: () => void (screen.selectedCategoryId = undefined),
    enterPressed() {
      // Enter picks only when a single item is on show; with none or several the choice would be
      // unclear.
      if (screen.itemsList.length === 1) screen.pickItem(screen.itemsList[0])
    },
    isShaking: false,
    // Ends by itself after SHAKE_MS, so callers only start it.
    shake() {
      screen.isShaking = true
      setTimeout(() => (screen.isShaking = false), SHAKE_MS)
    },
    async showIngListModal() {
      // Without a template there is no window and the call does nothing. The former window is
      // handed over along with the screen.
      if (picking.listTemplate)
        screen.listModal = await commonUtils.createModalInstance(picking.listTemplate, '', screen, screen.listModal)
    },
    // Harmless before the first opening, when there is no window yet.
    closeIngListModal: () => screen.listModal?.remove()
  }
  Object.assign(screen, members)
  // Needs the members assigned above, and runs before the calling controller has added its own, so
  // nothing on this path may use those. With no category at all the id is undefined, which means
  // all items.
  screen.showCategory(picking.startsWithAll ? undefined : screen.categories()[0]?.[0])
}
