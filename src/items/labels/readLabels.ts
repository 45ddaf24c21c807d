/** Reads the rows of the label list: of the page of items, of a stored purchase, or of the whole catalogue. */
import type { Services } from '../../core/services'
import { readAhead } from '../../store-link/databases/readAhead'
import { labelMaker, type ListedLabel } from './labelRows'

/** A line of a stored purchase. */
export interface PurchasedBatch {
  _id: string
  stockKey?: string
  quantity_purchased: number
}

/** Few enough to keep the screen answering. */
const READ_AT_ONCE = 100
/** The labels of the whole catalogue are numbered from 1 again after so many items. */
const NUMBERED_UP_TO = 1000

export async function labelsOfPage(services: Services, firstNumber: number): Promise<ListedLabel[]> {
  const { itemDataSvc } = services
  const [items, inventories] = await itemDataSvc.getBulkItemAndInventoryDocsByItemDocIds(itemDataSvc.itemsCollection)
  const { rowsOf } = labelMaker(services)
  return items.flatMap((item, at) => rowsOf(item, inventories[at], firstNumber + at))
}

/** As many of each as were bought. */
export async function labelsOfPurchase(services: Services, lines: readonly PurchasedBatch[]): Promise<ListedLabel[]> {
  const [items] = await services.itemDataSvc.getBulkItemAndInventoryDocsByItemDocIds(lines)
  const { rowsOf } = labelMaker(services)
  return items.flatMap((item, at) => {
    const { stockKey = '', quantity_purchased: quantity } = lines[at]
    const batches = stockKey in item.batches ? { [stockKey]: item.batches[stockKey] } : {}
    return rowsOf({ ...item, batches }, { stock: { [stockKey]: { quantity } } }, at + 1)
  })
}

/** Puts every label into the map, ticked. No screen is told of each row: there may be 50,000. */
export async function tickCatalogue(services: Services, ticked: Map<string, ListedLabel>): Promise<void> {
  const { itemDataSvc } = services
  const { rowsOf } = labelMaker(services)
  const pages = readAhead(itemDataSvc.fullItemsCollection, READ_AT_ONCE, ([first]) =>
    itemDataSvc.getBulkItemsAndInventoryDocsInChunks(first.$index, READ_AT_ONCE)
  )
  let count = 0
  for await (const [items, inventories] of pages) {
    for (const row of items.flatMap((item, at) => rowsOf(item, inventories[at], (count++ % NUMBERED_UP_TO) + 1)))
      ticked.set(row.stockKey, Object.assign(row, { isChecked: true }))
  }
}

/** A list may stay open for long. Prices that were changed since are taken over, unless somebody has typed there. */
export async function takePresentPrices(services: Services, rows: readonly ListedLabel[]): Promise<void> {
  const { rowOf } = labelMaker(services)
  for (let first = 0; first < rows.length; first += READ_AT_ONCE) {
    const some = rows.slice(first, first + READ_AT_ONCE)
    const [items] = await services.itemDataSvc.getBulkItemAndInventoryDocsByItemDocIds(some)
    const present = new Map(items.map(item => [item._id, item]))
    for (const row of some) {
      const item = present.get(row._id)
      const batch = item?.batches[row.stockKey]
      if (!batch) continue
      const { mrp, sellingPrice } = rowOf(item.info, batch)
      if (row.mrp === row.mrpRead) row.mrp = mrp
      if (row.sellingPrice === row.sellingPriceRead) row.sellingPrice = sellingPrice
    }
  }
}
