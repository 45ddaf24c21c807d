/** What happens when a sales screen opens. */
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import type { FocusPlace } from '../../cart/salesControllerCommonSvc/focus'
import type { SalesScreen } from '../SalesCntrlr'
import { isItemGrid } from '../../till/salesStates'
import { takeFirstScan } from '../../till/itemGrid'

declare module '../../core/appState' {
  interface AppState {
    /** Left by the order screens: the server's cart still holds what they had in it. */
    takeOrderCartInfo?: object
  }
}

function firstFocus(state?: StateName): FocusPlace {
  if (isItemGrid(state)) return 'search'
  return state === 'app.cart' ? 'quickPay' : 'payment'
}

export function installEntry(screen: SalesScreen, services: Services): void {
  const { appState } = services
  // The calls go out in this order, so the emptied sale is the one on show.
  void screen.initSalesCntlr()
  if (appState.takeOrderCartInfo) {
    delete appState.takeOrderCartInfo
    void screen.clearCartB4Enter()
  }
  screen.addingItemFromSales()
  takeFirstScan(screen, services)
  screen.showBasic = true
  screen.focusOn(firstFocus(appState.currentState))
}
