/** The one place where an answer of the store server becomes what a screen shows. */
import type { SaleAnswer } from '../serverSale'

/** What the answered call has added to the cart. */
export interface AddedItem {
  item_id: number
  dontGoToSearch?: boolean
}

export interface ApplySaleKit {
  /** The line whose fields are open for changes; -1 for none. */
  cartIndex: number
  EditTrue: boolean
  /** The cheque number is asked for, and needed. */
  enableCheckNoField: boolean
  deliveryData: { deliveryCharge?: number }

  /**
   * Shows an answer. Answers take their turn, so each is shown whole before the next; wait for
   * the promise before you read the sale. A text is a refusal: it is told, and the sale stays.
   */
  syncServerResult(answer?: SaleAnswer, added?: AddedItem): Promise<void>
  getCartTotalQuantityAndAmount(): void
}
