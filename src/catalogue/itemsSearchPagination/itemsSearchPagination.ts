/**
 * The search box and the pager of all screens that pick items: sales, orders, purchases, items.
 * A screen installs them in this order, then `pagingView`, and shows `itemDataSvc.itemsCollection`.
 */
import type { Services } from '../../core/services'
import type { ItemPages } from '../../common/paging/pagingView'
import { installItemPager, type ItemPagerKit } from './pagerKit'
import { installItemSearch, type ItemSearchKit } from './searchKit'

export type { ItemPagerKit, ItemSearchKit }

/** What the kits read of the screen. */
export interface ItemPickingHost extends ItemSearchKit, ItemPagerKit, ItemPages {
  /** The category and sub-category that are open. */
  selectedCategoryId?: number | string
  selected_subCat?: number | string
  /** The screen lists only prepared items. */
  bBomView?: boolean
  /** Called before each search for a text: the time to leave the category tiles. */
  onSearch?(): void
  /** Called on Enter, when the items found are listed. */
  enterPressed?(scannedCode?: string): void
}

export interface ItemsSearchPagination {
  handleSearch(screen: Partial<ItemPickingHost>): void
  handlePagination(screen: Partial<ItemPickingHost>): void
}

export function itemsSearchPagination(services: Services): ItemsSearchPagination {
  return {
    handleSearch: screen => installItemSearch(screen as ItemPickingHost, services),
    handlePagination: screen => installItemPager(screen as ItemPickingHost, services)
  }
}
