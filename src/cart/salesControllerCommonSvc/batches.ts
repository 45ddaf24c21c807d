/** Which batch is sold, and whether it may still be. */
import type { ItemBatches, StockedBatch } from '../../catalogue/itemRecords'
import type { UnitId } from '../../common/screenKit'
import type { ModalView } from '../../common/overlays/modalViews'
import type { ItemForSale } from './addItem'

export interface BatchKit {
  /** The item that the open window asks about. */
  itemForSale?: ItemForSale
  /** Its batches, for the list "Sales/itemBatches". */
  itemBatches?: ItemBatches
  selected_item?: number
  selected_itemName?: string
  /** The unit whose prices the list shows. */
  defaultSellingUnitIdFOrSelectedItem?: UnitId
  isBatchModalOpen: boolean
  showBatchesModal?: ModalView

  OpenBatchesModal(): void
  CloseBatchesModal(): void
  createBatchesModalInstane(): Promise<void>
  /** Hand over `itemForSale`: the record of its batches does not know whether they expire. */
  selectBatch(item: ItemForSale, batch: StockedBatch, dontGoToSearch?: boolean): void
  /** Adds the item of that batch unless it has expired. */
  addThisItemForSale(item: ItemForSale, batch: StockedBatch, dontGoToSearch?: boolean): void
  itemExpiryAlert(item: ItemForSale, stockKey: string): void
}
