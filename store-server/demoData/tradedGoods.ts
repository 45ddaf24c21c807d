import type { CustomerDocument, InventoryDocument, ItemDocument, PersonDocument, StoredDocument } from '../documents'
import { roundTo } from '../sales/arithmetic/rounding'
import { pastPurchases } from './pastPurchases'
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
  purchases: number
  /** The number of the shop's last purchase. */
  afterPurchase: number
  suppliers: PersonDocument[]
  /** Suppliers that the shop had before keep their balance. */
  areSuppliersNew: boolean
}

/** Sales and purchases, and then the goods and people that took part in them, with their stock movements and debts. */
export async function* tradedGoods({ goods, areGoodsNew, customers, ...trade }: Trade): AsyncGenerator<StoredDocument> {
  const items = goods.map(([item]) => item)
  const inventories = areGoodsNew ? goods.map(([, inventory]) => inventory) : []
  const changed = new Map<string, StoredDocument>(
    [...inventories, ...customers, ...(trade.areSuppliersNew ? trade.suppliers : [])].map(document => [
      document._id,
      document
    ])
  )
  yield* pastSales({ ...trade, items, customers, changed })
  inventories.forEach(addSoldToCount)
  yield* pastPurchases({ ...trade, after: trade.afterPurchase, items, changed })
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
