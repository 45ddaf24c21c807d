/** Taking goods off a line, or the whole line off the cart. */
import type { Services } from '../../core/services'
import { isNumbered, type PurchaseLine, type ReceiveData } from '../serverPurchase'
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

export const lineOf = (screen: PurchaseKit, number: number): PurchaseLine | undefined =>
  shownPurchase(screen).cart.find(({ line }) => line === number)

/**
 * The line that was on show when somebody pressed, as the cart on show has it now; none when it has gone. The store server
 * may have numbered the lines anew since, as another one was deleted.
 */
export function lineNow(screen: PurchaseKit, pressed: PurchaseLine | undefined): PurchaseLine | undefined {
  if (!pressed) return undefined
  const { cart } = shownPurchase(screen)
  const isAlike = (line: PurchaseLine) => goodsOf(line) === goodsOf(pressed)
  return cart.find(line => line.line === pressed.line && isAlike(line)) ?? cart.find(isAlike)
}

/** Two lines may have the same goods at two prices. */
const goodsOf = ({ batchId, expiry, item_id, skuName, unitId, unitsInfo }: PurchaseLine) =>
  JSON.stringify([item_id, skuName, batchId, expiry, unitId, unitsInfo[unitId]?.purchasePrice])

export function installRemoveItem(screen: PurchaseKit, services: Services): void {
  const { receivingsServerApis: server } = services

  /** A line that has gone by its turn is out already. */
  const takeOut = (pressed: PurchaseLine | undefined, send: (line: number) => Promise<ReceiveData>) =>
    screen.changeCart(async () => {
      const present = lineNow(screen, pressed)
      return present ? send(present.line) : shownPurchase(screen)
    })

  const members: RemoveItemKit = {
    async handleDecrementCartItemQty(shown) {
      const line = withDiscount(shown, services)
      return isNumbered(line) ? screen.openUnitRemoval(line) : screen.removeitemsFromCart(line)
    },
    removeitemsFromCart(pressed) {
      const { quantity, ...goods } = pressed
      if (boughtQuantity(screen, quantity) <= 1)
        return takeOut(pressed, item => server.DeleteItemFromRecCartApi({ item }))
      return takeOut(pressed, line => {
        const request = { ...goods, line, item: goods.item_id }
        return server.removeItemfromReceivingsCartApi(request)
      })
    },
    DeleteItemFromCart: number => takeOut(lineOf(screen, number), item => server.DeleteItemFromRecCartApi({ item })),
    async confirmDeletePurchaseItem(number) {
      const pressed = lineOf(screen, number)
      const question = "Are you sure you want to delete this Item?\nThis Can't be Undone"
      if (!(await screen.confirmLoss(question, 'Confirm Delete Item'))) return
      const present = lineNow(screen, pressed)
      if (present) await screen.DeleteItemFromCart(present.line)
    }
  }
  Object.assign(screen, members)
}
