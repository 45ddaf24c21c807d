/** Giving up the sale in progress. */
import type { Services } from '../../core/services'
import { isSaleStep, ITEM_GRIDS, SALE_STEPS } from '../../till/salesStates'
import { lostPayments } from '../cartHandover'
import type { CartScreen } from './salesCartKit'
import { showOtherSale } from './showAnswer'
import { endSaleEdit } from './storedSale'

export interface CancelKit {
  /** Asks first, also in easy process. */
  clearCart(): Promise<void>
  cancelSale(): Promise<void>
  /** Cancels the sale, and stays on the screen. */
  clearCartB4Enter(): Promise<void>
}

export function leaveSaleStep({ appState, navHandler }: Services): void {
  if (isSaleStep(appState.currentState)) navHandler.popPast(SALE_STEPS)
}

/** Back to the report that has handed the stored sale over. */
export function leaveStoredSale(services: Services): void {
  endSaleEdit(services)
  services.navHandler.popPast([...ITEM_GRIDS, ...SALE_STEPS])
}

export function installCancel(screen: CartScreen, services: Services): void {
  const { appState, salesServerApis } = services

  const members: CancelKit = {
    async clearCart() {
      const { payments_total, version } = screen.serverSalesDataClone.salesData
      // A table's bill and a delivery live with their orders: this till only lets go of them.
      const fate = version
        ? '\nThe order stays, with what is on it and paid now.'
        : lostPayments(services, payments_total)
      const question = `Are you sure you want to Clear The Cart?${fate}`
      if (await screen.confirmLoss(question, 'Clear Cart')) await screen.runAlone(() => screen.cancelSale())
    },
    async cancelSale() {
      if (!(await showOtherSale(screen, services, () => salesServerApis.cancelSalesApi()))) return
      if (appState.sale_id) leaveStoredSale(services)
      else leaveSaleStep(services)
    },
    async clearCartB4Enter() {
      // A stored sale that is only about to be opened comes into the cart after this call.
      const holdsStoredSale = appState.sale_id && !appState.editSales
      const isCleared = await showOtherSale(screen, services, () => salesServerApis.cancelSalesApi())
      if (isCleared && holdsStoredSale) endSaleEdit(services)
    }
  }
  Object.assign(screen, members)
}
