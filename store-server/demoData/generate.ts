import type { AppType } from '../appTypes'
import type { DatabaseName, DocumentsByDatabase, StoredDocument } from '../documents'
import { customerDocument } from './customers'
import { DAY_MS, historyDays, timesToday } from './dates'
import { EMPLOYEE_COUNT, employeeDocument } from './employees'
import { goods, LISTED_ITEM_COUNT } from './goods'
import { itemDocuments } from './itemDocuments'
import { SUPPLIER_COUNT, supplierDocument } from './suppliers'
import { tradedGoods } from './tradedGoods'

const CUSTOMERS_SINCE_DAYS = 400
const BATCH_SIZE = 1000
/** Sales are made of these; a shop sells few of its goods often. */
const MOST_ITEMS_SOLD = 1000

/** How many of each. */
export interface Amounts {
  items: number
  customers: number
  suppliers: number
  employees: number
  sales?: number
  /** On top of those, which end yesterday evening. */
  salesToday?: number
  purchases?: number
  /** Against those sales, and those purchases. */
  returns?: number
  purchaseReturns?: number
}

export const DEMO_SHOP: Required<Amounts> = {
  items: LISTED_ITEM_COUNT,
  customers: 60,
  suppliers: SUPPLIER_COUNT,
  employees: EMPLOYEE_COUNT,
  sales: 360,
  salesToday: 5,
  purchases: 42,
  returns: 12,
  purchaseReturns: 3
}

export interface GenerateOptions {
  /** How many of each the shop has already: numbers, names and codes go on after them. */
  after?: Amounts
  appType?: AppType
  /** The same moment gives the same documents. */
  now?: number
}

/**
 * Any number of items, people, sales and purchases, for shops that have the demonstration shop's master data.
 * They come in batches, since all at once might not fit into memory. Sales are of the new goods and to
 * the new customers; without new goods they are of the demonstration shop's, whose stock stays as it is.
 */
export async function* generate(
  amounts: Partial<Amounts>,
  { after = DEMO_SHOP, appType = 'retail', now = Date.now() }: GenerateOptions = {}
): AsyncGenerator<DocumentsByDatabase> {
  const { items = 0, customers = 0, suppliers = 0, employees = 0, sales = 0, purchases = 0 } = amounts
  const today = new Date(now).setHours(0, 0, 0, 0)
  const stockedItem = (number: number) => itemDocuments(goods(number), today)
  const customer = (number: number) =>
    customerDocument(
      number,
      createdLately(number, today) ?? createdAt(number, (number - after.customers) / customers, today, sales)
    )
  const newItems = numbered(after.items, items, stockedItem)
  const newCustomers = numbered(after.customers, customers, customer)
  const newSuppliers = numbered(after.suppliers, suppliers, supplierDocument)

  if (sales || purchases) {
    // Trade changes stock and debts, so those that take part are held back until all of it is made.
    const sold = taken(newItems, MOST_ITEMS_SOLD)
    yield* batches(
      'maindb',
      tradedGoods({
        sales,
        after: (after.sales ?? 0) + (after.salesToday ?? 0),
        todaysSales: timesToday(amounts.salesToday ?? 0, now),
        returns: amounts.returns ?? 0,
        afterReturns: after.returns ?? 0,
        today,
        goods: sold.length ? sold : [...numbered(0, Math.min(after.items, MOST_ITEMS_SOLD), stockedItem)],
        areGoodsNew: sold.length > 0,
        customers: [...newCustomers],
        purchases,
        afterPurchase: after.purchases ?? 0,
        purchaseReturns: amounts.purchaseReturns ?? 0,
        afterPurchaseReturns: after.purchaseReturns ?? 0,
        suppliers: [...(suppliers ? newSuppliers : numbered(0, after.suppliers, supplierDocument))],
        areSuppliersNew: suppliers > 0
      })
    )
  }
  yield* batches('maindb', newItems)
  yield* batches('maindb', newCustomers)
  yield* batches('maindb', newSuppliers)
  yield* batches(
    '_users',
    numbered(after.employees, employees, number => employeeDocument(number, appType))
  )
}

/** Customers are numbered by the time they were created: before the first sale. The added number keeps two runs apart. */
const createdAt = (number: number, share: number, today: number, sales: number) =>
  Math.floor(today - (historyDays(sales) + share * CUSTOMERS_SINCE_DAYS) * DAY_MS) + number

/** Customer to days ago: the demonstration shop has won these this week. */
const NEW_CUSTOMERS = new Map([
  [19, 4],
  [39, 2],
  [59, 1]
])

function createdLately(number: number, today: number): number | undefined {
  const daysAgo = NEW_CUSTOMERS.get(number)
  return daysAgo && today - (daysAgo - 0.5) * DAY_MS
}

function* numbered<Result>(after: number, amount: number, make: (number: number) => Result): Generator<Result, void> {
  for (let number = after + 1; number <= after + amount; number++) yield make(number)
}

/** The first ones; the others are still to come. */
function taken<Value>(values: Generator<Value, void>, most: number): Value[] {
  const first: Value[] = []
  for (let next = values.next(); !next.done; next = values.next()) {
    first.push(next.value)
    if (first.length === most) break
  }
  return first
}

async function* batches(
  database: DatabaseName,
  documents: Iterable<StoredDocument | StoredDocument[]> | AsyncIterable<StoredDocument>
): AsyncGenerator<DocumentsByDatabase> {
  let batch: StoredDocument[] = []
  for await (const made of documents) {
    batch.push(...[made].flat())
    if (batch.length < BATCH_SIZE) continue
    yield { [database]: batch }
    batch = []
  }
  if (batch.length) yield { [database]: batch }
}
