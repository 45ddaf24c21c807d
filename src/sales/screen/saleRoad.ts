/**
 * The road of a sale: items, cart, payments, checkout. The navigation stack holds one screen above
 * the items, whichever of the three is on show, so that a sale that ends there leads back to them.
 */
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import type { SalesScreen } from '../SalesCntrlr'
import { isItemGrid } from '../../till/salesStates'

export interface SaleRoad {
  /** Only with something in it. */
  gotoSalesCart(): void
  gotoPayment(): void
  goToNextScreeen(): void
  backToPayments(): void
}

export function installSaleRoad(screen: SalesScreen, services: Services): void {
  const { appState, GOBACK, navHandler, screenRouter } = services

  function goOn(state: StateName): void {
    if (isItemGrid(appState.currentState)) navHandler.push(state)
    else screenRouter.go(state)
  }

  const members: SaleRoad = {
    gotoSalesCart() {
      if (screen.serverSalesDataClone.noOfItemsInCart) goOn('app.cart')
    },
    gotoPayment: () => goOn('app.payment'),
    goToNextScreeen: () => screenRouter.go('app.checkOut'),
    backToPayments() {
      if (appState.currentState !== 'app.payment') screenRouter.go('app.payment', {}, 'back')
    }
  }
  Object.assign(screen, members)

  const cameFromCart = () => navHandler.getCurrentState() === 'app.cart'
  GOBACK.backButtonHandle()
  if (appState.currentState === 'app.checkOut') GOBACK.closeFirst(screen.backToPayments)
  if (appState.currentState === 'app.payment' && cameFromCart())
    GOBACK.closeFirst(() => screenRouter.go('app.cart', {}, 'back'))
}
