/** Taking goods off a line, or the whole line off the cart. */
import type { Services } from '../../core/services'
import { isNumbered, type PurchaseLine } from '../serverPurchase'
import { withDiscount } from './addItem'
import { shownPurchase, type PurchaseKit } from './purchaseKit'

export interface RemoveItemKit {
  /** Called by the minus of a line. Numbered units are picked first. */
  handleDecrementCartItemQty(line: PurchaseLine): Promise<unknown>
  /** Takes one unit off, or those in the line's `uniqueDetails`. True when they are out. */
  removeitemsFromCart(line: PurchaseLine): Promise<boolean>
  DeleteItemFromCart(lineNumber: number): Promise<boolean>
  confirmDeletePurchaseItem(lineNumber: number): Promise<void>
}

/** The quantity as a purchase would have it. In a return the quantities are below 0. */
export const boughtQuantity = (screen: PurchaseKit, quantity: number): number =>
  shownPurchase(screen).mode === 'return' ? -quantity : quantity

export function installRemoveItem(screen: PurchaseKit, services: Services): void {
  const { receivingsServerApis: server } = services

  const members: RemoveItemKit = {
    async handleDecrementCartItemQty(shown) {
      const line = withDiscount(shown, services)
      return isNumbered(line) ? screen.openUnitRemoval(line) : screen.removeitemsFromCart(line)
    },
    removeitemsFromCart({ quantity, ...line }) {
      if (boughtQuantity(screen, quantity) <= 1) return screen.DeleteItemFromCart(line.line)
      return screen.changeCart(() => server.removeItemfromReceivingsCartApi({ ...line, item: line.item_id }))
    },
    DeleteItemFromCart: item => screen.changeCart(() => server.DeleteItemFromRecCartApi({ item })),
    async confirmDeletePurchaseItem(lineNumber) {
      const question = "Are you sure you want to delete this Item?\nThis Can't be Undone"
      if (await screen.confirmLoss(question, 'Confirm Delete Item')) await screen.DeleteItemFromCart(lineNumber)
    }
  }
  Object.assign(screen, members)
}
