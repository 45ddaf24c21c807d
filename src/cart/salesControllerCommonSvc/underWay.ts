/** What was pressed for the cart and is not in it yet. */
import { mayLackChange } from '../safeWrites'
import type { CartScreen } from './salesCartKit'

export interface UnderWayKit {
  /** Each change of the cart goes through it, the reading of its item too. Never one that waits for a person. */
  underWay<Result>(change: Promise<Result>): Promise<Result>
  /**
   * For whoever takes the whole cart or its amount. True at once when there is nothing to wait for; false when it was another
   * one than was on show, which is told.
   */
  isCartSettled(): true | Promise<boolean>
}

export function installUnderWay(screen: CartScreen): void {
  const changes = new Set<Promise<unknown>>()

  async function settled(): Promise<boolean> {
    while (changes.size) {
      await Promise.allSettled(changes)
      // An item that has been read is sent a moment later.
      await new Promise(resolve => setTimeout(resolve))
    }
    return (await screen.changeSale(async () => true)) ?? false
  }

  const members: UnderWayKit = {
    underWay(change) {
      changes.add(change)
      return change.finally(() => changes.delete(change))
    },
    isCartSettled: () => (changes.size === 0 && !mayLackChange(screen.serverSalesDataClone.salesData)) || settled()
  }
  Object.assign(screen, members)
}
