/**
 * Lists of the batches in stock, of items of every type. Both reject when the stock can't be read. No screen shows them:
 * the stock reports on the screen come from `inventoryRep.ts`.
 */
import dayjs from 'dayjs'
import type { ItemBatch, ItemInfo } from '../../catalogue/itemDocuments'
import { stockedBatches } from '../../catalogue/pricedBatch'
import { dateText } from '../../common/numbers/dates'
import type { Services } from '../../core/services'
import { databaseChoice } from '../../transactions/databaseChoice'
import { edgeOfDay, END_OF_DAY, instantOf, START_OF_DAY, type ReportDate } from '../../transactions/reportDates'
import { NOT_GIVEN } from './inventoryRep'
import { stockedItems } from './stockedItems'

interface BatchRow {
  item_name: string
  stockKey: string
  batch_id: string
  quantity: number
  expiry_date: string
}

export type ExpiredStockRow = BatchRow & { category: string }
export type InventoryStockRow = BatchRow & { item_number: string; reorderLevel: number | string; description: string }

export interface StockExpiryRep {
  /** The batches that expire on the days of the period; without one, those that expire today or have expired. */
  getExpiredStock(period?: { start_date?: ReportDate; end_date?: ReportDate }): Promise<ExpiredStockRow[]>
}

export interface StockInventory {
  /** @unused */
  getInventoryStock(): Promise<InventoryStockRow[]>
}

export function stockExpiryRep(services: Services): StockExpiryRep {
  const { appState, itemDataSvc } = services
  return {
    getExpiredStock({ start_date, end_date } = { end_date: Date.now() }) {
      const [start, end] = [instantOf(start_date), instantOf(end_date)]
      const first = start === undefined ? -Infinity : edgeOfDay(start, START_OF_DAY)
      const last = end === undefined ? Infinity : edgeOfDay(end, END_OF_DAY)
      return listBatches(services, (info, batch, quantity) => {
        const expiry = instantOf(batch.expiry)
        if (quantity <= 0 || expiry === undefined || expiry < first || expiry > last) return undefined
        const category = itemDataSvc.getCategoryById(info.categoryId)?.name ?? NOT_GIVEN
        return { category, expiry_date: dateText(expiry, appState.mergedConfigurationsData) }
      })
    }
  }
}

export function stockInventory(services: Services): StockInventory {
  return {
    getInventoryStock: () =>
      listBatches(services, (info, { expiry }, quantity) =>
        quantity === 0
          ? undefined
          : {
              item_number: info.item_number || NOT_GIVEN,
              reorderLevel: info.reorderLevel || NOT_GIVEN,
              description: info.description || NOT_GIVEN,
              expiry_date: expiry ? dayjs(instantOf(expiry)).format('DD-MM-YYYY') : ''
            }
      )
  }
}

/** `more` gives nothing for a batch that is not to be listed. */
async function listBatches<More extends Pick<BatchRow, 'expiry_date'>>(
  services: Services,
  more: (info: ItemInfo, batch: ItemBatch, quantity: number) => More | undefined
): Promise<(BatchRow & More)[]> {
  await services.pouchPreChangesHelper.untilListsAreWhole()
  const ids = services.itemDataSvc.fullItemsCollection.map(({ id }) => id)
  const rows: (BatchRow & More)[] = []
  for await (const page of stockedItems(services, await databaseChoice(services).open(), ids)) {
    for (const { item, inventory } of page) {
      for (const batch of stockedBatches(item, inventory)) {
        const { stockKey, batchId, quantity } = batch
        const own = more(item.info, batch, quantity)
        if (own) rows.push({ item_name: item.info.name, stockKey, batch_id: batchId || NOT_GIVEN, quantity, ...own })
      }
    }
  }
  return rows
}
