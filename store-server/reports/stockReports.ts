import type { ServerStockResult, ServerStockRow } from '../../src/reports/builders/reportRecords'
import { dateText } from '../../src/common/numbers/dates'
import { isLow } from '../../src/reports/stock/stockFigures'
import type { InventoryDocument, ItemDocument } from '../documents'
import type { CallContext } from '../restCalls'
import { sum, type Round } from '../../src/common/numbers/rounding'
import { roundingOf } from '../sales/openSale/saleAnswer'

const NO_STOCK = { quantity: 0, stock: {}, transactions: {} }

/** Every item with stock of its own, or those that have come down to their reorder level. */
export async function stockReport(
  { maindb, settings }: CallContext,
  isOfLowStock: boolean
): Promise<ServerStockResult> {
  const inventories = new Map((await maindb.list<InventoryDocument>('inventory')).map(one => [one._id, one]))
  const round = roundingOf(settings)
  const data = (await maindb.list<ItemDocument>('item'))
    .filter(({ info }) => info.ItemType !== 'Prepared')
    .sort((one, other) => one.item_id - other.item_id)
    .map(item => ({ item, inventory: inventories.get(`inventory_${item.item_id}`) ?? NO_STOCK }))
    .filter(stocked => !isOfLowStock || isLow(stocked))
    .map(({ item, inventory }) => stockRow(item, inventory.quantity, settings.salesConfig.pProfileId, round))
  return {
    title: isOfLowStock ? 'Low Inventory Report' : 'Inventory Summary Report',
    subtitle: dateText(Date.now(), { dateTime: settings.dateTime }),
    data,
    summary_data: sum(
      data.map(({ subtotal }) => subtotal),
      round
    )
  }
}

function stockRow({ item_id, info }: ItemDocument, quantity: number, pProfileId: number, round: Round): ServerStockRow {
  const { purchasePrice: cost = 0, pProfilesData = {} } = info.unitsInfo[info.baseUnitId] ?? {}
  return {
    item_id,
    name: info.name,
    itemNum: info.item_number ?? '',
    description: info.description ?? '',
    quantity,
    reorder: Number(info.reorderLevel) || 0,
    receiving_quantity: Number(info.reorderQuantity) || 0,
    location: '',
    cost,
    unit: pProfilesData[pProfileId]?.sellingPrice ?? 0,
    subtotal: round(quantity * cost)
  }
}
