/** The road of an item into the cart, up to the one call that adds it. */
import type { FullItem, ListedItem } from '../../catalogue/itemRecords'
import type { UnitId, UniqueDetails } from '../../common/screenKit'
import type { CartLine } from '../serverSale'

/** An item on its way into the cart. Each add has a record of its own, so that none can disturb another. */
export interface ItemForSale extends Pick<FullItem, 'item_id' | 'name'>, Partial<Omit<FullItem, 'item_id' | 'name'>> {
  unitId?: UnitId
  /** The serialised unit that is sold. */
  uniqueDetails?: UniqueDetails
  discount?: number
  discountBy?: 'percent' | 'value'
}

/** An item card may carry the unit to sell in. */
export type PickedItem = (ListedItem & { unitId?: UnitId }) | CartLine

/**
 * `dontGoToSearch`: on clients with a keyboard, the focus goes to the quantity of the new line
 * instead of back to the search.
 */
export interface AddItemKit {
  /** The keyword or barcode box. */
  searchKey: { value: string }
  /** Enter in the search box adds the one item that is listed. */
  enterPressed(): Promise<void>
  /** A tap on an item card, or the plus of a cart line, which hands over its batch. */
  addItem2CartExpiryCheck(picked: PickedItem, stockKey?: string, dontGoToSearch?: boolean): Promise<void>
  addItem(item: ItemForSale, stockKey?: string, dontGoToSearch?: boolean): Promise<void>
  /** The batch is settled: asks for a price where one is due, else adds the item. */
  addItem2Cart(item: ItemForSale | CartLine, stockKey?: string, dontGoToSearch?: boolean): Promise<void>
  addAndClearSearch(dontGoToSearch?: boolean): void
}
