/** Where the keyboard writes: the search box, or whatever waits for an answer. */
import { nextTick } from 'vue'
import type { Services } from '../../core/services'
import { hasOnlyTouch } from '../../common/focus/hasOnlyTouch'
import type { TablesScreen } from './restaurantControllerCommonSvc'

export interface FocusKit {
  /** Once the page is drawn, where there is a keyboard. */
  focusOnElement(selector: string, click?: boolean): void
  focusToSearch(): void
  removeCustomerSuccess(): void
}

export function installFocus(screen: TablesScreen, { appState, hotKeyCommonFunc }: Services): void {
  const members: FocusKit = {
    focusOnElement(selector, click) {
      if (hasOnlyTouch()) return
      void nextTick(() => hotKeyCommonFunc.trigger(globalThis.document?.querySelector(selector), click))
    },
    focusToSearch: () => screen.focusOnElement('.search-field input'),
    removeCustomerSuccess() {
      appState.custName4order = undefined
      if (appState.currentTableOrder) appState.currentTableOrder.customer_id = ''
      screen.focusToSearch()
    }
  }
  Object.assign(screen, members)
}
