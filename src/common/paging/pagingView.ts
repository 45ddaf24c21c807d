/** Page number, page size and page count of the screens that pick items; the item search fills their pages. */
import type { Services } from '../../core/services'

const DEFAULT_LINES_PER_PAGE = 25

/** How many items a page has. */
export function linesPerPage({ appState }: Services): number {
  return Number(appState.mergedConfigurationsData?.linesPerPage?.value) || DEFAULT_LINES_PER_PAGE
}

export interface ItemPages {
  /** From 0. */
  currentPage: number
  pageSize: number
  /**
   * @unused Without a count: the pages of all items that the screen offers. The pager of the item lists is in
   * `catalogue/itemsSearchPagination/pagerKit.ts`.
   */
  numberOfPages(count?: number | ''): number
  /** @unused False on the first page. */
  previousPage(): false | void
  /** @unused False on the last page. */
  nextPage(): false | void
}

export interface ItemPagesScreen extends ItemPages {
  /** Category tiles are on show instead of items. */
  showCategories?: boolean
  itemsList: readonly unknown[]
}

/** What is needed of the items' common data service. */
export interface ItemCounter {
  getItemsCount(record: { count?: number }): void
}

export function pagingView(partial: Partial<ItemPagesScreen>, categoryRegistry: ItemCounter, services: Services): void {
  const screen = partial as ItemPagesScreen

  function countOfAllItems(): number {
    const record = { count: 0 }
    categoryRegistry.getItemsCount(record)
    return record.count
  }

  const members: ItemPages = {
    currentPage: 0,
    pageSize: linesPerPage(services),
    numberOfPages: count =>
      Math.ceil(Number(screen.showCategories ? count : count || countOfAllItems()) / screen.pageSize),
    previousPage() {
      if (screen.currentPage === 0) return false
      screen.currentPage--
    },
    nextPage() {
      if (screen.currentPage >= screen.itemsList.length / screen.pageSize - 1) return false
      screen.currentPage++
    }
  }
  Object.assign(screen, members)
}
