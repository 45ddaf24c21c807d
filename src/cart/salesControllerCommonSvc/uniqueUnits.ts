/** Items that are sold unit by unit, each with its serial and IMEI numbers. */
import type { StockedBatch } from '../../catalogue/itemRecords'
import type { Services } from '../../core/services'
import type { UniqueDetails } from '../../common/screenKit'
import type { ItemForSale } from './addItem'
import type { KitViews } from './kitViews'
import type { CartScreen } from './salesCartKit'

export interface UniqueUnitKit {
  /** The batch whose units the window "Sales/uniqueItemsForSale" lists, without those that are in the cart. */
  itemBatchForSale?: StockedBatch
  /** The window shows the units of a cart line, to pick none. */
  viewDetails: boolean

  showUniqueItems(item: ItemForSale, batch: StockedBatch): void
  /** Adds that unit. The window stays open for the next one. */
  addUniqueItem(unit: UniqueDetails): Promise<void>
  closeUniqueItemsModal(): void
}

export function installUniqueUnits(screen: CartScreen, { COMMONFUNC, utilsSvc }: Services, views: KitViews): void {
  function unitsLeft(itemId: number, units: readonly UniqueDetails[]): UniqueDetails[] {
    const sold = screen.serverSalesDataClone.salesData.cart.filter(({ item_id }) => item_id === itemId)
    return units.filter(unit => !sold.some(line => COMMONFUNC.compare2UniqueDetails(unit, line)))
  }

  const members: UniqueUnitKit = {
    viewDetails: false,

    showUniqueItems(item, batch) {
      const uniqueDetails = unitsLeft(item.item_id, batch.uniqueDetails)
      Object.assign(screen, { itemForSale: item, itemBatchForSale: { ...batch, uniqueDetails }, viewDetails: false })
      views.close('batches')
      views.open('uniqueUnits')
    },
    async addUniqueItem(unit) {
      const { itemBatchForSale: batch, itemForSale: item } = screen
      if (!batch || !item) return
      utilsSvc.pop1(batch.uniqueDetails, unit)
      screen.searchKey.value = ''
      await screen.addThisItemForSale({ ...item, uniqueDetails: unit }, batch)
    },
    closeUniqueItemsModal() {
      screen.viewDetails = false
      views.close('uniqueUnits')
    }
  }
  Object.assign(screen, members)
}
