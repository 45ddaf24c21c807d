/** The store server warns when stock runs low; the shop's settings say whether the cashier hears it. */
import type { CartLine } from '../serverSale'
import { placeOf } from './cartLines'
import type { CartScreen } from './salesCartKit'

export interface StockWarningKit {
  /** After an edit: only told. */
  editQtyAlertPopUp(warning: string): void
  /** After an add: Cancel takes it back. */
  QtyAlertPopup(warning: string, lineIndex: number, line: CartLine): void
}

export function installStockWarnings(screen: CartScreen): void {
  /** Other adds of the item may have come since the question was asked. */
  function takeBack(added: CartLine): void {
    const { cart } = screen.serverSalesDataClone.salesData
    const line = cart[placeOf(added, cart)]
    if (line) void screen.removeitemFromCart(line, line.line, line.quantity, line.stockKey)
    screen.focusOn('search')
  }

  const members: StockWarningKit = {
    editQtyAlertPopUp: warning => screen.showAlertPopup('Warning', warning),
    async QtyAlertPopup(warning, _lineIndex, line) {
      if (await screen.confirmStep(warning, 'Warning')) screen.focusOn('quantity')
      else takeBack(line)
    }
  }
  Object.assign(screen, members)
}
