/** The road of a sale: items, cart, payments, checkout. Each step stands on the navigation stack. */
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import type { SalesScreen } from '../SalesCntrlr'

export interface SaleRoad {
  /** Opens the cart, but only when there is something in it. */
  gotoSalesCart(): void
  gotoPayment(): void
  goToNextScreeen(): void
  backToPayments(): void
}

export function installSaleRoad(screen: SalesScreen, services: Services): void {
  const { appState, GOBACK, navHandler } = services

  /** A second press comes before the next screen does. */
  function goOn(state: StateName): void {
    if (navHandler.getCurrentState() !== state) navHandler.push(state)
  }

  const members: SaleRoad = {
    gotoSalesCart() {
      if (screen.serverSalesDataClone.noOfItemsInCart) goOn('app.cart')
    },
    gotoPayment: () => goOn('app.payment'),
    goToNextScreeen: () => goOn('app.checkOut'),
    backToPayments() {
      if (appState.currentState === 'app.checkOut') navHandler.leaveFor('app.payment')
    }
  }
  Object.assign(screen, members)
  GOBACK.backButtonHandle()
}
