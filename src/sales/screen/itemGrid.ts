/** Finding an item: by category, by typing, by scanning. */
import type { Services } from '../../app/services'
import type { CategoryEntry } from '../../items/itemsCommonDataSvc'
import type { SalesScreen } from '../SalesCntrlr'

export interface ItemGrid {
  showCategoryItems(key: string, category: CategoryEntry): void
  /** Enter in the search box. In the empty one it leads on to paying. */
  searchEntered(text: string): void
  /** A scanner's text, whatever has the focus. */
  codeScanned(code: string): void
  /** Reads a code with the device's camera. */
  scan(): Promise<void>
  enterPressed(): Promise<void>
  onSearch(): void
  clearSearch(): void
}

export function installItemGrid(screen: SalesScreen, services: Services): void {
  const { itemDataSvc, phoneDevice } = services
  const { clearSearch, enterPressed, onSearch } = screen
  let cameFromCategories = false

  const members: ItemGrid = {
    showCategoryItems(key, { name }) {
      const selectedCategoryId = Number(key)
      Object.assign(screen, { selectedCategoryId, selected_catName: name, showItems: true, showCategories: false, showallItems: false, currentPage: 0 })
      screen.getCategoryItems(selectedCategoryId)
    },
    searchEntered(text) {
      if (text) screen.searchItemNow(text)
      else screen.focusOn('quickPay', 'payment')
    },
    codeScanned(code) {
      screen.itemSearchObject.itemSearch = code
      screen.searchItemNow(code, true)
    },
    async scan() {
      try {
        const code = await phoneDevice.scanBarcode()
        if (code === undefined) return
        if (!code) return screen.showAlertPopup('Please scan the barcode')
        screen.itemSearchObject.itemSearch = code
        screen.searchItem(code, true)
      } catch (error) {
        screen.handleError(error)
      }
    },
    async enterPressed() {
      const text = screen.itemSearchObject.itemSearch.trim()
      // Scanners know nothing of the category that happens to be open.
      if (!screen.itemsList.length && text) itemDataSvc.findByAll({ searchStr: text, limit: screen.pageSize })
      await enterPressed()
    },

    // After a search the cashier is where the search began.
    onSearch() {
      cameFromCategories ||= screen.showCategories
      onSearch()
    },
    clearSearch() {
      clearSearch()
      if (cameFromCategories) screen.showCategoryView()
      cameFromCategories = false
    }
  }
  Object.assign(screen, members)
}
