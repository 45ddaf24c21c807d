/** Giving the purchase up. */
import { lostPayments } from '../../cart/cartHandover'
import type { Services } from '../../core/services'
import { backToStep, isAfterPicker, leaveSteps } from '../purchaseSteps'
import { emptyPurchase } from '../serverPurchase'
import { shownPurchase, type PurchaseKit, type PurchaseViews } from './purchaseKit'

export interface CancelKit {
  /** Asks first. */
  clearCart(): Promise<void>
  cancelSale(): Promise<void>
  /** Empties the cart on show, not the store server's. */
  clearSalesTxnData(): void
  /** Drops all that was typed and chosen for the purchase that has ended. */
  forgetPurchase(): void
}

export function installCancel(screen: PurchaseKit, services: Services, views: PurchaseViews): void {
  const { appState, receivingDataSvc: shared, receivingsServerApis } = services

  function leave(): void {
    const wasEdit = Boolean(appState.receiving_id)
    shared.clearEditData()
    if (views.isVisitOver()) return
    if (wasEdit) leaveSteps(services)
    else if (isAfterPicker(appState.currentState)) backToStep(services, 'app.receivings')
  }

  const members: CancelKit = {
    async clearCart() {
      const question = `Are you sure want to Clear The Cart?${lostPayments(services, shownPurchase(screen).payments_total)}`
      if (await screen.confirmLoss(question, 'Clear Cart')) await screen.runAlone(() => screen.cancelSale())
    },
    async cancelSale() {
      const isCancelled = await screen.changeCart(async () => {
        const emptied = await receivingsServerApis.cancelReceivingsApi()
        screen.forgetPurchase()
        return emptied
      })
      if (isCancelled) leave()
    },
    clearSalesTxnData() {
      shared.show(emptyPurchase())
      leave()
    },
    forgetPurchase() {
      shared.details.forget()
      screen.resetGlobalDiscountParam()
      if (isAfterPicker(appState.currentState)) Object.assign(appState, { g_paymentType: '', newlyAddedUnits: {} })
    }
  }
  Object.assign(screen, members)
}
