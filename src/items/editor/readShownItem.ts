/** A stored item as its details and the inventory check show it. */
import { markRaw } from 'vue'
import type { Services } from '../../core/services'
import type { InventoryDocument, ItemDocument, StockMovement, UnitsInfo } from '../../catalogue/itemDocuments'
import type { FullItem, StockedBatch } from '../../catalogue/itemRecords'
import { batchInTurn, pricedUnits } from '../../catalogue/pricedBatch'
import { presentDocument } from '../../store-link/databases/presentData'
import type { ShownBatch, ShownInventory, ShownItem, ShownMovement } from './records'

interface ReadItem {
  item: ShownItem & Pick<FullItem, 'item_id' | 'purchaseTaxes' | 'salesTaxes'>
  inventory: ShownInventory
}

const MINUTE_MS = 60_000

/** Rejects with a text for the user when a document is missing. */
export async function readShownItem(services: Services, { _id }: { _id: string }): Promise<ReadItem> {
  const [[document], [stock]] = await services.itemDataSvc.getBulkItemAndInventoryDocsByItemDocIds([{ _id }])
  return shownItem(services, document, stock)
}

/** What changes that were made since the details opened are laid over. */
export async function presentItem(services: Services, id: string): Promise<ReadItem['item']> {
  const [document, stock] = await Promise.all([
    presentDocument<ItemDocument>(services, id),
    presentDocument<InventoryDocument>(services, id.replace('item', 'inventory'))
  ])
  return {
    ...shownItem(services, document, stock).item,
    unitsInfo: services.utilsSvc.clone(unitsToSend(document, stock))
  }
}

/**
 * An update of an item without batch numbers names the first batch, which may take the units that are sent: so those say
 * what it sells for already. The prices of a numbered batch are changed by its own form.
 */
function unitsToSend(document: ItemDocument, stock: InventoryDocument): UnitsInfo {
  const { info, batches } = document
  const [first] = Object.values(batches)
  if (info.hasBatchNumber || !first?.unitsInfo) return info.unitsInfo
  return info.hasVariants ? first.unitsInfo : { ...first.unitsInfo, ...pricedUnits(document, stock) }
}

function shownItem(services: Services, document: ItemDocument, stock: InventoryDocument): ReadItem {
  const { itemDataSvc, itemsFormateDataSvc: formats, utilsSvc } = services
  const full = {
    ...formats.formatItemData(document),
    unitsInfo: utilsSvc.clone(pricedUnits(document, stock)),
    quantity: stock.quantity
  }
  const stocked = formats.getFormattedBatchDataFromItem(document, stock).batches
  const batches = stocked.map(batch => shownBatch(services, batch, full))
  const inventory = formats.formatInventoryData(stock)
  const movements = inventory.inventory.map(movement => inOwnUnit(services, movement, full, stocked))

  const item = {
    ...full,
    imei: Boolean(full.imeiCount),
    category: utilsSvc.clone(itemDataSvc.getCategoryById(full.categoryId)),
    purchaseUnit: { ...itemDataSvc.getUnitById(full.purchaseUnitId) },
    sellingUnit: { ...itemDataSvc.getUnitById(full.sellingUnitId) },
    batches,
    batch: full.hasBatchNumber ? undefined : batchInTurn(full, batches)
  }
  // Nothing changes the movements, and there may be thousands.
  return { item, inventory: markRaw({ ...inventory, inventory: newestFirst(movements) }) }
}

function shownBatch({ itemDataSvc }: Services, batch: StockedBatch, item: FullItem): ShownBatch {
  return {
    ...batch,
    expiry: item.hasExpiryDate && batch.expiry ? new Date(batch.expiry) : '',
    ...(item.hasBatchNumber && { discount: { ...itemDataSvc.getDiscountById(batch.discountId) } })
  }
}

/** A unit that the batch no longer has leaves the movement in base units. */
function inOwnUnit(
  { commonControllerValidationSvc }: Services,
  movement: StockMovement,
  { baseUnitId }: FullItem,
  batches: readonly StockedBatch[]
): ShownMovement {
  const { trans_unit, trans_stockKey, trans_inventory } = movement
  const units = trans_unit ? batches.find(({ stockKey }) => stockKey === trans_stockKey)?.unitsInfo : undefined
  if (!trans_unit || !units?.[trans_unit])
    return { ...movement, trans_unit: baseUnitId, trans_unit_inventory: trans_inventory }
  const factor = commonControllerValidationSvc.getFactor(trans_unit, baseUnitId, units)
  return { ...movement, trans_unit, trans_unit_inventory: trans_inventory / factor }
}

/** A sale is timed only to the minute: within one, what was booked later comes first. */
function newestFirst(movements: ShownMovement[]): ShownMovement[] {
  const minuteOf = ({ trans_date }: ShownMovement) =>
    Math.floor((Number(trans_date) || Date.parse(String(trans_date))) / MINUTE_MS)
  return movements.reverse().sort((one, other) => minuteOf(other) - minuteOf(one))
}
