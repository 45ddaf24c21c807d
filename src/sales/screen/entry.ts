/** What happens when a sales screen opens. */
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import type { FocusPlace } from '../../cart/salesControllerCommonSvc/focus'
import { emptyLeftCart } from '../../cart/cartHandover'
import { resumeUnsentDishes } from '../../cart/unsentDishes'
import type { SalesScreen } from '../SalesCntrlr'
import { isItemGrid } from '../../till/salesStates'
import { takeFirstScan } from '../../till/itemGrid'

function firstFocus(state?: StateName): FocusPlace {
  if (isItemGrid(state)) return 'search'
  return state === 'app.cart' ? 'quickPay' : 'payment'
}

export function installEntry(screen: SalesScreen, services: Services): void {
  // The calls go out in this order, so the emptied sale is the one on show.
  emptyLeftCart(services).catch(error => screen.handleError(error))
  void screen.initSalesCntlr()
  if (services.appState.restaurant) resumeUnsentDishes(services).catch(error => screen.handleError(error))
  screen.addingItemFromSales()
  takeFirstScan(screen, services)
  screen.showBasic = true
  screen.focusOn(firstFocus(services.appState.currentState))
}
