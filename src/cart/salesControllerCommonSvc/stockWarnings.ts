/** The store server warns when stock runs low; the shop's settings say whether the cashier hears it. */
import type { CartLine } from '../serverSale'

export interface StockWarningKit {
  /** After an edit: only told. */
  editQtyAlertPopUp(warning: string): void
  /** After an add: Cancel takes it back. */
  QtyAlertPopup(warning: string, lineIndex: number, line: CartLine): void
}
