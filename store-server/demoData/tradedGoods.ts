import type { CustomerDocument, InventoryDocument, ItemDocument, StoredDocument } from '../documents'
import { roundTo } from '../sales/arithmetic/rounding'
import { pastSales } from './pastSales'

const roundStock = roundTo(6)

export interface Trade {
  sales: number
  /** The number of the shop's last sale. */
  after: number
  today: number
  goods: [ItemDocument, InventoryDocument][]
  /** Goods that the shop had before keep their stock, and aren't made again. */
  areGoodsNew: boolean
  customers: CustomerDocument[]
}

/** Sales, and then the goods and customers that took part in them, with their stock movements and debts. */
export async function* tradedGoods({ goods, areGoodsNew, customers, ...trade }: Trade): AsyncGenerator<StoredDocument> {
  const items = goods.map(([item]) => item)
  const inventories = areGoodsNew ? goods.map(([, inventory]) => inventory) : []
  const changed = new Map<string, StoredDocument>(
    [...inventories, ...customers].map(document => [document._id, document])
  )
  yield* pastSales({ ...trade, items, customers, changed })
  inventories.forEach(addSoldToCount)
  if (areGoodsNew) yield* items
  yield* changed.values()
}

/**
 * The stock that an item was made with is that of today, but sales have been taken out of it: so much more
 * was there at the last count. The movement of the count has the batch's own key.
 */
function addSoldToCount(inventory: InventoryDocument): void {
  for (const [stockKey, entry] of Object.entries(inventory.stock)) {
    const count = inventory.transactions[stockKey]
    const sold = roundStock(count.trans_inventory - entry.quantity)
    count.trans_inventory = roundStock(count.trans_inventory + sold)
    entry.quantity = roundStock(entry.quantity + sold)
    inventory.quantity = roundStock(inventory.quantity + sold)
  }
}
