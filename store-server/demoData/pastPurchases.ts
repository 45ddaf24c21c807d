/*
 * Generates the purchases of the days before today and books them into the inventories and
 * suppliers in `changed`. For each purchase, goods are drawn for a supplier and put on lines of
 * their latest batch. Where an item's inventory is in `changed`, the quantity is first taken out
 * of it, so that booking the purchase brings the stock back to today's count. The purchase is then
 * priced, paid, booked and yielded. Inventories are altered in place, so the purchases run
 * strictly one after another, and they are booked only as far as the generator is consumed.
 */
import type { InventoryDocument, ItemDocument, PersonDocument, StoredDocument } from '../documents'
import { availableUnits, isSerialised } from '../../src/catalogue/stockedUnits'
import { baseUnitsIn } from '../../src/catalogue/baseUnitsIn'
import { inBaseUnits } from '../items/stock'
import { roundFinely } from '../../src/common/numbers/rounding'
import {
  newPurchase,
  PURCHASE_ON_CREDIT,
  type OpenPurchase,
  type PurchaseLine
} from '../purchases/openPurchase/openPurchase'
import { amountsOf } from '../purchases/openPurchase/purchaseAnswer'
import { purchaseLine } from '../purchases/openPurchase/purchaseLine'
import { bookPurchase, removeUnits } from '../purchases/storedPurchase/bookPurchase'
import { purchaseDocument, type PurchaseDocument } from '../purchases/storedPurchase/purchaseDocument'
import type { Books } from '../sales/storedSale/bookSale'
import { DAY_MS } from './dates'
import { employeeDocument } from './employees'
import { masterData } from './masterData'
import { randomNumbers } from './random'
import { demoSettings } from './settings'

const HISTORY_DAYS = 60
/**
 * Seven hours, added to the first millisecond of a day.
 */
const DELIVERED_AT_MS = (DAY_MS * 7) / 24
const MOST_LINES = 5
/** There are few, and what came lately is worth trying a return with. */
const NUMBERED_GOODS_SINCE_DAYS = 30
const PURCHASES_FOR_ONE_ON_CREDIT = 3
const PURCHASES_FOR_ONE_WITH_DISCOUNT = 8
const PAYMENT_TYPES = ['Cash', 'Cheque', 'Debit Card']

const settings = demoSettings()
const employee = employeeDocument(2, 'retail')

export interface PastPurchases {
  purchases: number
  /** The number of the shop's last purchase. */
  after: number
  /** First millisecond of the day. */
  today: number
  items: ItemDocument[]
  suppliers: PersonDocument[]
  /** The inventories and suppliers that the purchases may change. Without its supplier a purchase is paid at once. */
  changed: Map<string, StoredDocument>
}

/** What was delivered up to yesterday morning, by the same rules as at the back door. Today's stock stays as it is. */
export async function* pastPurchases(past: PastPurchases): AsyncGenerator<PurchaseDocument> {
  const { purchases, after, today, items, suppliers, changed } = past
  const known = new Map<string, StoredDocument>([...masterData, ...items].map(document => [document._id, document]))
  // Documents are changed where they are.
  const books: Books = { get: async id => (changed.get(id) ?? known.get(id)) as never, put: () => {} }
  const random = randomNumbers(after + 1)

  for (let index = 0; index < purchases; index++) {
    const supplier = suppliers[index % suppliers.length]
    // Falls from 60 to 1 and never reaches 0, so nothing is delivered today. With 120 purchases,
    // index 0 gives 60 and index 119 gives ceil(0.5) = 1.
    const daysAgo = Math.ceil(HISTORY_DAYS * (1 - index / purchases))
    // The index adds a millisecond each, so purchases of the same day still have different, rising
    // times.
    const time = today - daysAgo * DAY_MS + DELIVERED_AT_MS + index
    const stock = (item: ItemDocument) => changed.get(`inventory_${item.item_id}`)
    const delivered = itemsOf(supplier, items, random).filter(
      ({ info }) => daysAgo <= NUMBERED_GOODS_SINCE_DAYS || !isSerialised(info)
    )
    const offered = await Promise.all(
      delivered.map(item => deliveredLine(books, item, stock(item) as InventoryDocument, random))
    )
    // Numbered only after lines without stock have dropped out, so the numbers run from 1 without
    // gaps.
    const lines = offered.flat().map((line, place) => ({ ...line, line: place + 1 }))
    const receiving = { receiving_id: after + index + 1, time, employee, supplier, settings }
    const purchase = paidPurchase(lines, supplier, index, changed.has(supplier._id))
    // Goods whose inventory is not in `changed` still appear in the yielded document, but are not
    // booked.
    const stocked = lines.filter(({ item_id }) => changed.has(`inventory_${item_id}`))
    await bookPurchase(books, { ...purchase, lines: stocked }, receiving)
    yield purchaseDocument(purchase, receiving)
  }
}

/** A supplier without goods of their own delivers anybody's. Numbered goods, being rare, always come along. */
function itemsOf({ person_id }: PersonDocument, items: ItemDocument[], random: () => number): ItemDocument[] {
  const own = items.filter(({ info }) => info.supplier_id === person_id)
  const plain = (own.length ? own : items).filter(({ info }) => !isSerialised(info))
  // Draws with repetition; the Set below removes doubles, so a purchase may have fewer lines. If
  // there are no plain goods, each draw is undefined and is filtered out.
  const drawn = Array.from({ length: MOST_LINES }, () => plain[Math.floor(random() * plain.length)])
  const special = [own.find(({ info }) => isSerialised(info)), own.find(({ info }) => info.multipleUnits)]
  return [...new Set([...special, ...drawn])].filter(item => item !== undefined)
}

/** Into the item's latest batch. What is delivered after the stock count was not there to be counted. */
async function deliveredLine(
  books: Books,
  item: ItemDocument,
  inventory: InventoryDocument | undefined,
  random: () => number
): Promise<PurchaseLine[]> {
  // An item needs at least one batch, or this destructuring throws.
  const { stockKey, batchId = '', expiry = '', attributeInfo = {} } = Object.values(item.batches).at(-1)!
  const line = { ...(await purchaseLine(books, item, { batchId, expiry, attributeInfo })), stockKey }
  // Two numbered pieces, one of goods with several units, or 2 to 9 of anything else.
  const wanted = isSerialised(line) ? 2 : line.multipleUnits ? 1 : 2 + Math.floor(random() * 8)
  // Without an inventory there are no units to name, so numbered goods are left out and other
  // goods need no stock check.
  if (!inventory) return isSerialised(line) ? [] : [{ ...line, quantity: wanted }]

  const count = inventory.transactions[stockKey]
  const entry = inventory.stock[stockKey]
  // No more than the batch still holds, in whole units of the line: with 10 pieces left and a unit
  // of 12, floor(10 / 12) is 0 and the line is dropped.
  line.quantity = Math.min(wanted, Math.floor(count.trans_inventory / baseUnitsIn(line.unitId, line)))
  if (line.quantity <= 0) return []
  // The units must be noted on the line before removeUnits takes them out of the stock entry.
  line.uniqueDetails = availableUnits(entry).slice(0, line.quantity)
  removeUnits(entry, line)
  // The batch's count, its stock entry and the item's total have to go down by the same amount, or
  // they would disagree after booking.
  count.trans_inventory = roundFinely(count.trans_inventory - inBaseUnits(line))
  entry.quantity = roundFinely(entry.quantity - inBaseUnits(line))
  inventory.quantity = roundFinely(inventory.quantity - inBaseUnits(line))
  return [line]
}

function paidPurchase(lines: PurchaseLine[], supplier: PersonDocument, index: number, mayOwe: boolean): OpenPurchase {
  const purchase: OpenPurchase = {
    ...newPurchase(),
    lines,
    supplier_id: supplier.person_id,
    bLocalTax: supplier.state_name === settings.ownersInfo.state
  }
  // Purchases 1, 9, 17 and so on. The discount must be set before amountsOf, as the payment has to
  // equal the discounted total.
  if (index % PURCHASES_FOR_ONE_WITH_DISCOUNT === 1)
    purchase.billDiscount = { method: 'onTotal', value: 2, bPercent: true }
  const { total } = amountsOf(purchase, settings)
  // A missing balance or limit becomes NaN, which makes the comparison false, so such a supplier
  // is paid at once.
  const isWithinLimit = Number(supplier.credit_balance) + total <= Number(supplier.credit_limit)
  const isOnCredit = mayOwe && isWithinLimit && index % PURCHASES_FOR_ONE_ON_CREDIT === 0
  // Both cycles have length three: indexes 1 and 2 give Cheque and Debit Card, while index 0 gives
  // credit, or Cash where credit is not possible.
  const payment_type = isOnCredit ? PURCHASE_ON_CREDIT : PAYMENT_TYPES[index % PAYMENT_TYPES.length]
  purchase.payments = [{ payment_type, payment_amount: total }]
  purchase.details.invoice_number = `${supplier.person_id}-${1001 + index}`
  if (payment_type === 'Cheque') purchase.details.checkNo = String(400_100 + index)
  return purchase
}
