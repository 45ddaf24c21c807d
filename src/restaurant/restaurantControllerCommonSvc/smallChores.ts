/** The keyboard's focus, the search box, the list of parked sales. */
import { nextTick } from 'vue'
import type { Services } from '../../core/services'
import { parkedSales, type ParkedAnswer } from '../../cart/parkedSales'
import type { SuspendedSale } from '../../cart/salesServerApis'
import { hasOnlyTouch } from '../../common/focus/hasOnlyTouch'
import type { TablesScreen } from './restaurantControllerCommonSvc'

export interface SmallChores {
  /** What redeeming a gift card pays with. */
  payType: { type: string }
  suspendedSalesList: SuspendedSale[]

  currentTime(): number
  /** Once the page is drawn, where there is a keyboard. */
  focusOnElement(selector: string, click?: boolean): void
  focusToSearch(): void
  reSetSearchBar4Restaurant(): void
  removeCustomerSuccess(): void
  openSuspendedSales(): Promise<void>
  getSuspendedSalesSuccs(answer: ParkedAnswer): void
}

export function installSmallChores(screen: TablesScreen, services: Services): void {
  const { appState, hotKeyCommonFunc, restaurantDataSvc } = services

  const members: SmallChores = {
    payType: { type: 'Gift Card' },
    suspendedSalesList: [],

    currentTime: () => Date.now(),
    focusOnElement(selector, click) {
      if (hasOnlyTouch()) return
      void nextTick(() => hotKeyCommonFunc.trigger(globalThis.document?.querySelector(selector), click))
    },
    focusToSearch: () => screen.focusOnElement('.search-field input'),
    reSetSearchBar4Restaurant: () => screen.cleanSearchBox(),
    removeCustomerSuccess() {
      appState.custName4order = undefined
      if (appState.currentTableOrder) appState.currentTableOrder.customer_id = ''
      screen.focusToSearch()
    },
    openSuspendedSales: () =>
      screen.runAlone(async () => screen.getSuspendedSalesSuccs(await restaurantDataSvc.allSuspendedSalesApi())),
    getSuspendedSalesSuccs: answer => void (screen.suspendedSalesList = parkedSales(answer))
  }
  Object.assign(screen, members)
}
