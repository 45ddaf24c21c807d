/** The search box of a screen that picks items, and the listing that stands there without a text. */
import { onScopeDispose } from 'vue'
import type { Services } from '../../core/services'
import type { ItemType } from '../itemDocuments'
import type { PageRequest } from '../itemDataSvc/itemSearch'
import type { ItemPickingHost } from './itemsSearchPagination'

type Id = number | string

export interface ItemSearchKit {
  /** Bind the search box to `itemSearch`. */
  itemSearchObject: { itemSearch: string }
  /** How many items the text finds; empty without a text. */
  numberOfSearchResults: number | ''
  /** For each change of the box: searches once the typing pauses, in the open category. A camera's code is in all. */
  searchItem(text: string, isInAllCategories?: boolean): void
  /**
   * For Enter in the box: searches at once and hands over to the screen's `enterPressed`. A whole code comes first,
   * wherever its item stands: the code 5 is also a part of 15.
   */
  searchItemNow(text: string, isInAllCategories?: boolean): void
  /**
   * For a scanner's text: hands over only what has this whole code, or nothing at all. Nobody looks at the screen
   * meanwhile, so what merely contains the code is listed, and the answer is false.
   */
  searchCode(code: string): boolean
  /** Empties the box and lists what is open: the sub-category, the category or all items. */
  clearSearch(): void
  getCategoryItems(categoryId: Id, page?: PageRequest, type?: ItemType): void
  getSubCategoryItems(categoryId: Id, subCategoryId: Id, page?: PageRequest): void
}

declare module '../../core/appState' {
  interface AppState {
    /** What the item search looks for: "0" is name, barcode and item code at once. */
    itemStatusObject?: { status: string; searchTypeLabel: string }
  }
}

/** Keeps fast typists from starting a search for each letter. */
const PAUSE_MS = 300

export function installItemSearch(screen: ItemPickingHost, { appState, itemDataSvc }: Services): void {
  let searchedText = ''
  let pause: ReturnType<typeof setTimeout> | undefined

  if (!appState.itemStatusObject?.status) appState.itemStatusObject = { status: '0', searchTypeLabel: 'Search By All' }
  // The page is shared: a search that was still waiting must not change what the next screen shows.
  onScopeDispose(() => clearTimeout(pause), true)

  const listedType = (): ItemType | undefined =>
    screen.bBomView || appState.currentState === 'app.createProdPlan' ? 'Prepared' : undefined

  /** True when the whole code was found. */
  function search(text: string, isInAllCategories = false, isEntered = isInAllCategories): boolean {
    if (!text) {
      screen.clearSearch()
      return false
    }
    clearTimeout(pause)
    searchedText = text
    screen.currentPage = 0
    screen.onSearch?.()
    const place = isInAllCategories ? {} : { cId: screen.selectedCategoryId, subCatId: screen.selected_subCat }
    const listed = { type: listedType(), limit: screen.pageSize }
    const isCode = isEntered && itemDataSvc.findByCode(text, listed)
    if (!isCode) itemDataSvc.findByAll({ searchStr: text, ...place, ...listed })
    screen.numberOfSearchResults = itemDataSvc.getSearchResultLength()
    return isCode
  }

  const members: ItemSearchKit = {
    itemSearchObject: { itemSearch: '' },
    numberOfSearchResults: '',
    searchItem(typed, isInAllCategories) {
      const text = typed.trim()
      clearTimeout(pause)
      if (text !== searchedText) pause = setTimeout(() => search(text, isInAllCategories), PAUSE_MS)
    },
    searchItemNow(typed, isInAllCategories) {
      const text = typed.trim()
      search(text, isInAllCategories, true)
      if (text) screen.enterPressed?.()
    },
    searchCode(code) {
      const isCode = search(code.trim(), true)
      if (isCode || !screen.numberOfSearchResults) screen.enterPressed?.(code)
      return isCode
    },
    clearSearch() {
      clearTimeout(pause)
      searchedText = ''
      Object.assign(screen, { currentPage: 0, numberOfSearchResults: '' })
      screen.itemSearchObject.itemSearch = ''
      const { selectedCategoryId, selected_subCat, pageSize: limit } = screen
      if (selectedCategoryId && selected_subCat) screen.getSubCategoryItems(selectedCategoryId, selected_subCat)
      else if (selectedCategoryId)
        screen.getCategoryItems(selectedCategoryId, undefined, screen.bBomView ? 'Prepared' : undefined)
      else itemDataSvc.loadMoreItems({ limit })
    },
    getCategoryItems: (category, page, type) =>
      itemDataSvc.loadMoreCategoryItems({ limit: screen.pageSize, ...page, category, type }),
    getSubCategoryItems: (category, subCategory, page) =>
      itemDataSvc.loadMoreCategoryItems({ limit: screen.pageSize, ...page, category, subCategory })
  }
  Object.assign(screen, members)
}
