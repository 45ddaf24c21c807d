/** Items priced at the moment of sale. */
import type { CartLine } from '../serverSale'
import type { ItemForSale } from './addItem'

/** What the form "Common/OntheGoItemPrice" shows and fills. */
export type OnTheGoItem = (ItemForSale | CartLine) & { mrp?: number; purchasePrice?: number; price?: number | ''; discount?: number | '' }

export interface OnTheGoPriceKit {
  OTGItem?: OnTheGoItem
  inputOntheGoItemPrice(item: ItemForSale | CartLine, stockKey?: string): unknown
  saveOTGItemPrice(item: OnTheGoItem): unknown
  CloseInputOntheGoItemPrice(itemId?: number, line?: number, quantity?: number): unknown
}
