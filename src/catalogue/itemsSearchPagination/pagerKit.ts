/** Next and previous page of what the item search lists, for the row "Common/paging". */
import type { Services } from '../../core/services'
import type { ItemPickingHost } from './itemsSearchPagination'

export interface ItemPagerKit {
  loadNextItems(): void
  goToPrevPage(): void
  /** The first page is 1. */
  jumpToPage(page: number): void
  /** Of the listing or search on show; at least 1. */
  getTheNumberOfPages(): number
}

export function installItemPager(screen: ItemPickingHost, { itemDataSvc }: Services): void {
  function goTo(page: number): void {
    if (page < 0 || page >= screen.getTheNumberOfPages()) return
    screen.currentPage = page
    itemDataSvc.turnToPage({ skip: page * screen.pageSize, limit: screen.pageSize })
  }

  const members: ItemPagerKit = {
    loadNextItems: () => goTo(screen.currentPage + 1),
    goToPrevPage: () => goTo(screen.currentPage - 1),
    jumpToPage: page => goTo(page - 1),
    getTheNumberOfPages: () => Math.max(1, Math.ceil(itemDataSvc.getSearchResultLength() / screen.pageSize))
  }
  Object.assign(screen, members)
}
