import type { CustomerDocument, InventoryDocument, ItemDocument, PersonDocument, StoredDocument } from '../documents'
import { roundFinely } from '../../src/common/numbers/rounding'
import { PURCHASES, SALES } from '../settlements/storedBill'
import { pastPurchases } from './pastPurchases'
import { pastSales } from './pastSales'
import { withSettlements } from './pastSettlements'

export interface Trade {
  sales: number
  /** The number of the shop's last sale. */
  after: number
  returns: number
  /** The number of its last return. */
  afterReturns: number
  today: number
  /** The moments of today's sales, which come after all others. */
  todaysSales: number[]
  goods: [ItemDocument, InventoryDocument][]
  /** Goods that the shop had before keep their stock, and aren't made again. */
  areGoodsNew: boolean
  customers: CustomerDocument[]
  purchases: number
  /** The number of the shop's last purchase. */
  afterPurchase: number
  purchaseReturns: number
  afterPurchaseReturns: number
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
  const { today } = trade
  yield* withSettlements(pastSales({ ...trade, items, customers, changed }), {
    side: SALES,
    bills: trade.sales,
    returns: trade.returns,
    after: trade.afterReturns,
    today,
    changed
  })
  if (trade.todaysSales.length) {
    const payers = customers.filter(({ allow_credit }) => !allow_credit)
    const todays = { sales: trade.todaysSales.length, after: trade.after + trade.sales, times: trade.todaysSales }
    yield* pastSales({ ...trade, ...todays, items, customers: payers, changed })
  }
  inventories.forEach(addSoldToCount)
  yield* withSettlements(pastPurchases({ ...trade, after: trade.afterPurchase, items, changed }), {
    side: PURCHASES,
    bills: trade.purchases,
    returns: trade.purchaseReturns,
    after: trade.afterPurchaseReturns,
    today,
    changed
  })
  inventories.forEach(addSentBackToCount)
  if (areGoodsNew) yield* items
  yield* changed.values()
}

/**
 * The stock that an item was made with is that of today, but sales have been taken out of it: so much more
 * was there at the last count. The movement of the count has the batch's own key.
 */
function addSoldToCount(inventory: InventoryDocument): void {
  for (const [stockKey, entry] of Object.entries(inventory.stock))
    addToCount(inventory, stockKey, inventory.transactions[stockKey].trans_inventory - entry.quantity)
}

/** The same for what went back to suppliers. */
function addSentBackToCount(inventory: InventoryDocument): void {
  for (const [key, { trans_stockKey, trans_inventory }] of Object.entries(inventory.transactions))
    if (key.startsWith(PURCHASES.returnType)) addToCount(inventory, trans_stockKey, -trans_inventory)
}

function addToCount(inventory: InventoryDocument, stockKey: string, quantity: number): void {
  const [count, entry] = [inventory.transactions[stockKey], inventory.stock[stockKey]]
  count.trans_inventory = roundFinely(count.trans_inventory + quantity)
  entry.quantity = roundFinely(entry.quantity + quantity)
  inventory.quantity = roundFinely(inventory.quantity + quantity)
}
