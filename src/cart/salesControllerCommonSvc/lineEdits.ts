/** Changes of one cart line: edited fields, one less, the whole line gone. */
import type { HttpReply } from '../../common/restClient'
import type { CartLine, SaleAnswer } from '../serverSale'

export interface LineEditKit {
  /** Sends the line as it was edited: an edited copy, the lines on show are never written to. */
  saleItemEdit(line: CartLine): Promise<void>
  saveItemEditSuss(reply: HttpReply<SaleAnswer>): Promise<void>
  /** One less; the last one takes the line along. */
  removeitemFromCart(line: CartLine, lineNumber: number, quantity: number, stockKey?: string): Promise<void>
  DeleteItemFromCart(lineNumber: number, stockKey?: string): Promise<void>
}
