/** Finding an item: by category, by typing, by scanning. */
import type { Services } from '../core/services'
import type { CategoryEntry } from '../catalogue/categoryRegistry'
import type { SalesCartKit } from '../cart/salesControllerCommonSvc/salesCartKit'
import type { ItemSearchKit } from '../catalogue/itemsSearchPagination/itemsSearchPagination'
import type { ItemPages } from '../common/paging/pagingView'
import { enteredSearch } from './enteredSearch'
import { isItemGrid } from './salesStates'

export interface ItemGrid {
  showCategoryItems(key: string, category: CategoryEntry): void
  /** Enter in the search box. In the empty one it leads on to paying. */
  searchEntered(text: string): void
  /** A scanner's text, whatever has the focus. */
  codeScanned(code: string): void
  /** Over a receipt it begins the next sale. In any other window it is refused. */
  codeScannedInWindow(code: string): void
  /** Reads a code with the device's camera. */
  scan(): Promise<void>
  enterPressed(): Promise<void>
  onSearch(): void
  clearSearch(): void
}

type ItemGridHost = ItemGrid & SalesCartKit & ItemSearchKit & ItemPages

declare module '../core/appState' {
  interface AppState {
    /** The code that has closed a receipt, on its way to the screen of the next sale. */
    firstScanOfSale?: string
  }
}

export function takeFirstScan(screen: ItemGrid, { appState }: Services): void {
  const code = appState.firstScanOfSale
  delete appState.firstScanOfSale
  if (code) screen.codeScanned(code)
}

export function installItemGrid(screen: ItemGridHost, services: Services): void {
  const { appState, navHandler, phoneDevice, popups, scanner } = services
  const { clearSearch, enterPressed, onSearch } = screen
  const { codeScanned, listMatches } = enteredSearch(screen, services)
  let cameFromCategories = false

  const members: ItemGrid = {
    showCategoryItems(key, { name }) {
      const selectedCategoryId = Number(key)
      Object.assign(screen, {
        selectedCategoryId,
        selected_catName: name,
        showItems: true,
        showCategories: false,
        showallItems: false,
        currentPage: 0
      })
      screen.getCategoryItems(selectedCategoryId)
    },
    searchEntered(text) {
      if (text && screen.bReceiptOpen) screen.codeScannedInWindow(text)
      else if (text) screen.searchItemNow(text)
      else screen.focusOn('quickPay', 'payment')
    },
    codeScanned(code) {
      if (screen.bReceiptOpen) screen.codeScannedInWindow(code)
      else codeScanned(code)
    },
    codeScannedInWindow(code) {
      const isOnlyReceiptOpen = screen.bReceiptOpen && !popups.open.length && !appState.sale_id
      if (!isOnlyReceiptOpen) return scanner.refuse(code)
      appState.firstScanOfSale = code
      screen.closeReceipt()
      const staysHere = navHandler.getCurrentState() === appState.currentState
      if (staysHere) takeFirstScan(screen, services)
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
      const hasCards = isItemGrid(appState.currentState) || appState.currentState === 'app.takeOrder'
      if (listMatches(hasCards, 'on the sales screen')) await enterPressed()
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
