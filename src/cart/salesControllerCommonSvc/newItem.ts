/** Items that the shop does not have yet: to the item editor, and back with the new item. */
import { watch } from 'vue'
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import type { ListedItem } from '../../catalogue/itemRecords'
import { isAllowed } from '../../common/rights'
import { ITEM_GRIDS, SALE_STEPS } from '../../till/salesStates'
import type { CartScreen } from './salesCartKit'

export interface NewItemKit {
  openNewItemSelect(): void
  /** Adds the item that the editor has brought back. The sales screens call it when they open. */
  addingItemFromSales(): void
  itemDoesNotExistsWarning(): Promise<void>
}

declare module '../../core/appState' {
  interface AppState {
    /** The item that the editor has made, until the screen with the cart is back to add it. */
    itemObject?: { item_id?: number }
  }
}

/** Each of them may have asked for the item. One that is left waiting would go into the next customer's sale. */
const TAKE_SCANS: readonly (StateName | undefined)[] = [...ITEM_GRIDS, ...SALE_STEPS, 'app.takeOrder']
const NOT_FOUND =
  'Item with this Name/Barcode/Item Code is not Available,  Try Different Search Option or Please Add it to Inventory'

export function installNewItem(screen: CartScreen, services: Services): void {
  const { appState, pickers } = services

  const members: NewItemKit = {
    openNewItemSelect: () =>
      pickers.open('app.items', { text: 'Add to Sale', take: ({ item_id }) => (appState.itemObject = { item_id }) }),
    addingItemFromSales() {
      if (!TAKE_SCANS.includes(appState.currentState)) return
      whenItemArrives(services, item => {
        if (item.ItemType === 'Ingredient') screen.showAlertPopup('Warning', 'Cannot sale  ingredient item')
        else void screen.addItem2CartExpiryCheck(item)
      })
    },
    async itemDoesNotExistsWarning() {
      screen.addAndClearSearch(true)
      if (!isAllowed(appState, 'items', 'create')) return screen.showErrorPopUp(NOT_FOUND, 'Warning')
      if (await screen.confirmStep(NOT_FOUND, 'Warning')) screen.openNewItemSelect()
      else screen.showAllItems()
    }
  }
  Object.assign(screen, members)
}

/** Takes the item that the editor has handed back, if any. The store server has it already; this device gets it a moment later. */
export function whenItemArrives({ appState, itemDataSvc }: Services, take: (item: ListedItem) => void): void {
  const itemId = appState.itemObject?.item_id
  if (!itemId) return
  appState.itemObject = {}
  const arrival = watch(
    () => itemDataSvc.getItemByItemId(itemId),
    item => {
      // Its stock is a document of its own, and may come after it.
      if (item?.quantity === undefined) return
      queueMicrotask(() => arrival.stop())
      take(item)
    },
    { immediate: true }
  )
}
