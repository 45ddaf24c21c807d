/** Finding an item to buy or to order: by category, by typing, by scanning. */
import type { CategoryEntry } from '../catalogue/categoryRegistry'
import type { ListedItem } from '../catalogue/itemRecords'
import type { ItemPagerKit, ItemSearchKit } from '../catalogue/itemsSearchPagination/itemsSearchPagination'
import type { ItemPages } from '../common/paging/pagingView'
import type { CommonValidationKit } from '../common/screenKit'
import type { Services } from '../core/services'
import { enteredSearch } from '../till/enteredSearch'

interface Own {
  itemsList: readonly ListedItem[]
  showCategories: boolean
  selectedCategoryId?: number
  selected_catName: string
  showCategoryView(): void
  showAllItems(): void
  showCategoryItems(key: string, category: CategoryEntry): void
  onSearch(): void
  /** Takes the one item that is listed. */
  enterPressed(scannedCode?: string): unknown
  /** A scanner's text, whatever has the focus. */
  codeScanned(code: string): void
  /** Reads a code with the device's camera. */
  scan(): Promise<void>
  /** Phones show it for a moment. */
  showToast(message: string): void
}

export interface ItemPicker extends Own, ItemSearchKit, ItemPagerKit, ItemPages {}

interface Picking {
  take(item: ListedItem): unknown
  tellNotFound(scannedCode?: string): unknown
  /** The screen shows the items that were found. */
  hasCards: boolean
  /** What the camera has read is taken like a scanner's code; else it is only searched for. */
  takesCameraCodes?: boolean
}

type Host = ItemPicker & Omit<CommonValidationKit, 'searchText'>

const TOAST_MS = 1500
const NO_CATEGORY = { currentPage: 0, selectedCategoryId: undefined, selected_catName: '' }

export function installItemPicker(screen: Host, services: Services, picking: Picking): void {
  const { appState, categoryRegistry, COMMONFUNC, itemDataSvc, itemsSearchPagination, phoneDevice } = services
  itemsSearchPagination.handleSearch(screen)
  itemsSearchPagination.handlePagination(screen)
  COMMONFUNC.pagingView(screen, categoryRegistry)
  const { clearSearch } = screen
  const { codeScanned, listMatches } = enteredSearch(screen, services)
  let cameFromCategories = false

  const members: Own & Pick<ItemSearchKit, 'clearSearch'> = {
    itemsList: itemDataSvc.getAllItems(),
    showCategories: true,
    ...NO_CATEGORY,
    showCategoryView: () => void Object.assign(screen, NO_CATEGORY, { showCategories: true }),
    showAllItems() {
      Object.assign(screen, NO_CATEGORY, { showCategories: false })
      itemDataSvc.loadMoreItems({})
    },
    showCategoryItems(key, { name }) {
      Object.assign(screen, NO_CATEGORY, {
        showCategories: false,
        selectedCategoryId: Number(key),
        selected_catName: name
      })
      screen.getCategoryItems(Number(key))
    },
    // After a search the buyer is where the search began.
    onSearch() {
      cameFromCategories ||= screen.showCategories
      screen.showCategories = false
    },
    clearSearch() {
      clearSearch()
      screen.showCategories ||= cameFromCategories
      cameFromCategories = false
    },
    enterPressed(scannedCode) {
      if (!listMatches(picking.hasCards, 'from the items')) return
      const [item, another] = screen.itemsList
      if (!item) return picking.tellNotFound(scannedCode)
      if (another) return
      screen.clearSearch()
      return picking.take(item)
    },
    codeScanned,
    async scan() {
      if (appState.clientType === 'DeskTopApp') return
      try {
        const code = (await phoneDevice.scanBarcode()) ?? ''
        if (code && picking.takesCameraCodes) return screen.codeScanned(code)
        screen.itemSearchObject.itemSearch = code
        screen.searchItem(code, true)
      } catch (error) {
        screen.handleError(error)
      }
    },
    showToast(message) {
      if (appState.clientType === 'MobileApp') screen.showFlashMessage(message, true, TOAST_MS)
    }
  }
  Object.assign(screen, members)
}
