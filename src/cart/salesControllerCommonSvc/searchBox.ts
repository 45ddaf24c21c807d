/** The item search of a screen, as far as adding an item ends it. */
import type { ItemSearchKit } from '../../catalogue/itemsSearchPagination/itemsSearchPagination'
import type { KitViews } from './kitViews'
import type { CartScreen } from './salesCartKit'

/** Screens without an item search have none of it. */
export type SearchBox = Partial<Pick<ItemSearchKit, 'itemSearchObject' | 'clearSearch'>>

/** A second tap comes within this time. Until then the items that were found stay below the finger. */
const DOUBLE_TAP_MS = 500

export const typedSearch = (screen: CartScreen): string =>
  screen.itemSearchObject?.itemSearch.trim() || screen.searchKey.value.trim()

export function emptySearchTexts(screen: CartScreen): void {
  screen.searchKey.value = ''
  screen.searchText.searchObj.searchField = ''
}

export function endSearch(screen: CartScreen): void {
  emptySearchTexts(screen)
  if (screen.itemSearchObject?.itemSearch) screen.clearSearch?.()
}

/** Gives the function that ends a search after a tap on one of its items, unless somebody is typing a new one. */
export function searchEnder(screen: CartScreen, views: KitViews): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  return () => {
    const search = typedSearch(screen)
    clearTimeout(timer)
    timer = setTimeout(() => {
      if (!views.isVisitOver() && typedSearch(screen) === search) endSearch(screen)
    }, DOUBLE_TAP_MS)
  }
}
