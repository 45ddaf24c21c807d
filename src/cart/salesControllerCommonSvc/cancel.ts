/** Giving up the sale in progress. */
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import type { CartScreen } from './salesCartKit'
import { showOtherSale } from './showAnswer'
import { endSaleEdit } from './storedSale'

export interface CancelKit {
  /** Asks first, also in easy process. */
  clearCart(): Promise<void>
  cancelSale(): Promise<void>
  /** Cancels and stays where it is. */
  clearCartB4Enter(): Promise<void>
}

/** Screens that have nothing to show without a sale. */
const SALE_STEPS: readonly (StateName | undefined)[] = ['app.cart', 'app.checkOut', 'app.payment']

export function leaveSaleStep({ appState, navHandler }: Services): void {
  if (SALE_STEPS.includes(appState.currentState)) navHandler.pop()
}

export function installCancel(screen: CartScreen, services: Services): void {
  const { appState, navHandler, salesServerApis } = services

  const members: CancelKit = {
    async clearCart() {
      if (await screen.confirmLoss('Are you sure you want to Clear The Cart?', 'Clear Cart'))
        await screen.runAlone(() => screen.cancelSale())
    },
    async cancelSale() {
      if (!(await showOtherSale(screen, services, salesServerApis.cancelSalesApi()))) return
      if (!appState.sale_id) return leaveSaleStep(services)
      endSaleEdit(services)
      navHandler.pop()
    },
    async clearCartB4Enter() {
      await showOtherSale(screen, services, salesServerApis.cancelSalesApi())
    }
  }
  Object.assign(screen, members)
}
