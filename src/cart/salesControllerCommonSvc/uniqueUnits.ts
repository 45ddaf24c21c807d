/** Items that are sold unit by unit, each with its serial and IMEI numbers. */
import type { StockedBatch } from '../../catalogue/itemRecords'
import type { UniqueDetails } from '../../common/screenKit'
import type { ItemForSale } from './addItem'

export interface UniqueUnitKit {
  /** The batch whose units are on show; they leave its list when they are added. */
  itemBatchForSale?: StockedBatch
  /** The window "Sales/uniqueItemsForSale" only shows units, to pick none. */
  viewDetails: boolean
  imei_numbers: { serialnumber: string; imeiNumbers: string[] }

  showUniqueItems(item: ItemForSale, batch: StockedBatch): void
  addUniqueItem(unit: UniqueDetails, position?: number): void
  closeUniqueItemsModal(): void
  addIMEINumber(imeiCount: number): void
}
