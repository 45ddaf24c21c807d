/** Which batch of an item is sold, and whether it may still be. */
import type { Services } from '../../core/services'
import type { ItemBatches, StockedBatch } from '../../catalogue/itemRecords'
import { isExpired } from '../../catalogue/pricedBatch'
import { isSerialised } from '../../catalogue/stockedUnits'
import { inTurn } from '../../core/inTurn'
import type { UnitId } from '../../common/screenKit'
import type { ItemForSale } from './addItem'
import type { KitViews } from './kitViews'
import type { CartScreen } from './salesCartKit'

export interface BatchKit {
  /** The item that the open list is about. */
  itemForSale?: ItemForSale
  /** Its batches, for the list "Sales/itemBatches". */
  itemBatches?: ItemBatches
  selected_itemName: string
  /** The unit whose prices the list shows. */
  defaultSellingUnitIdFOrSelectedItem?: UnitId

  /** Shows the list of batches, after the lists of other adds. Resolves when it is closed. */
  askForBatch(item: ItemForSale, batches: ItemBatches): Promise<void>
  OpenBatchesModal(): void
  CloseBatchesModal(): void
  /** Takes `itemForSale`: the record of its batches does not know whether they expire. */
  selectBatch(item: ItemForSale, batch: StockedBatch, dontGoToSearch?: boolean): Promise<void>
  /** Adds the item of that batch unless it has expired. */
  addThisItemForSale(item: ItemForSale, batch: StockedBatch, dontGoToSearch?: boolean): Promise<void>
  itemExpiryAlert(item: ItemForSale, stockKey: string): void
}

const HOW_TO_ALLOW =
  'Please enable Allow Expired Stock Sale under setting tab of "Item Management" for selling expired item'

export function installBatches(screen: CartScreen, services: Services, views: KitViews): void {
  const questions = inTurn()

  const members: BatchKit = {
    selected_itemName: '',

    askForBatch: (item, itemBatches) =>
      questions(async () => {
        const defaultSellingUnitIdFOrSelectedItem = item.unitId ?? item.defaultSellingUnitId
        Object.assign(screen, {
          itemForSale: item,
          itemBatches,
          selected_itemName: item.name,
          defaultSellingUnitIdFOrSelectedItem
        })
        screen.OpenBatchesModal()
        await views.closed('batches')
      }),
    OpenBatchesModal() {
      views.open('batches')
      screen.focusOn('firstBatch')
    },
    CloseBatchesModal() {
      views.close('batches')
      screen.focusOn('search')
    },
    async selectBatch(item, batch, dontGoToSearch) {
      if (isSerialised(item)) screen.showUniqueItems(item, batch)
      else await screen.addThisItemForSale(item, batch, dontGoToSearch)
    },
    async addThisItemForSale(item, batch, dontGoToSearch) {
      const sold = { ...item, unitsInfo: batch.unitsInfo }
      if (!isExpired(item, batch)) return screen.addItem2Cart(sold, batch.stockKey, dontGoToSearch)
      if (services.appState.mergedConfigurationsData?.itemSettings?.allowExpiredStockSale)
        screen.itemExpiryAlert(sold, batch.stockKey)
      else screen.showErrorPopUp(HOW_TO_ALLOW, 'Item Expired')
    },
    async itemExpiryAlert(item, stockKey) {
      const question = 'This Item is Expired. Do you still want to sell this product?'
      if (await screen.confirmStep(question, 'Warning')) await screen.addItem2Cart(item, stockKey)
    }
  }
  Object.assign(screen, members)
}
