/** Parking the cart, which ends on the dishes: there is nothing left to see in the cart. */
import type { Services } from '../../core/services'
import type { TakeOrderScreen } from './TakeOrderCntrlr'

export function installParkOrder(screen: TakeOrderScreen, { appState, navHandler }: Services): void {
  const { suspendSale } = screen

  screen.suspendSaleConfirm = async () => {
    screen.confirmPopup('Are you sure you want to Suspend this Sale?', 'Clear Cart', () => screen.suspendSale())
  }
  screen.suspendSale = async () => {
    await suspendSale()
    const isParked = !screen.serverSalesDataClone.noOfItemsInCart
    if (isParked && appState.currentState === 'app.restaurantCart') navHandler.goBackTo('app.takeOrder')
  }
}
