/** Items that the shop does not have yet: to the item editor, and back with the new item. */
import { watch } from 'vue'
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import { isAllowed } from '../../common/rights'
import type { CartScreen } from './salesCartKit'

export interface NewItemKit {
  openNewItemSelect(): void
  /** Adds the item that the editor has brought back. The sales screens call it when they open. */
  addingItemFromSales(): void
  itemDoesNotExistsWarning(): Promise<void>
}

declare module '../../core/appState' {
  interface AppState {
    /** The item that the editor has made, until the sales screen is back to add it. */
    itemObject?: { item_id?: number }
  }
}

const GRIDS: readonly (StateName | undefined)[] = ['app.sales', 'app.abstractSales', 'app.takeAway', 'app.takeOrder']
const NOT_FOUND =
  'Item with this Name/Barcode/Item Code is not Available,  Try Different Search Option or Please Add it to Inventory'

export function installNewItem(screen: CartScreen, services: Services): void {
  const { appState, itemDataSvc, pickers, screenRouter } = services

  const members: NewItemKit = {
    openNewItemSelect: () =>
      pickers.open('app.items', { text: 'Add to Sale', take: ({ item_id }) => (appState.itemObject = { item_id }) }),
    addingItemFromSales() {
      const itemId = appState.itemObject?.item_id
      if (!itemId || !GRIDS.includes(appState.currentState)) return
      appState.itemObject = {}
      // The store server has the item already; this device gets it a moment later.
      const arrival = watch(
        () => itemDataSvc.getItemByItemId(itemId),
        item => {
          if (!item) return
          queueMicrotask(() => arrival.stop())
          if (item.ItemType === 'Ingredient') screen.showAlertPopup('Warning', 'Cannot sale  ingredient item')
          else void screen.addItem2CartExpiryCheck(item)
        },
        { immediate: true }
      )
    },
    async itemDoesNotExistsWarning() {
      screen.addAndClearSearch(true)
      const canCreate = screenRouter.isBuilt('app.items') && isAllowed(appState, 'items', 'create')
      if (!canCreate) return screen.showErrorPopUp(NOT_FOUND, 'Warning')
      if (await screen.confirmStep(NOT_FOUND, 'Warning')) screen.openNewItemSelect()
      else screen.showAllItems()
    }
  }
  Object.assign(screen, members)
}
