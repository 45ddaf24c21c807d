import type { DatabaseName, DocumentsByDatabase, StoredDocument } from '../documents'
import { customerDocument } from './customers'
import { DAY_MS, historyDays } from './dates'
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
}

export const DEMO_SHOP: Required<Amounts> = {
  items: LISTED_ITEM_COUNT, customers: 60, suppliers: SUPPLIER_COUNT, employees: EMPLOYEE_COUNT, sales: 360
}

export interface GenerateOptions {
  /** How many of each the shop has already: numbers, names and codes go on after them. */
  after?: Amounts
  appType?: string
  /** The same moment gives the same documents. */
  now?: number
}

/**
 * Any number of items, people and sales, for shops that have the demonstration shop's master data.
 * They come in batches, since all at once might not fit into memory. Sales are of the new goods and to
 * the new customers; without new goods they are of the demonstration shop's, whose stock stays as it is.
 */
export async function* generate(
  amounts: Partial<Amounts>,
  { after = DEMO_SHOP, appType = 'retail', now = Date.now() }: GenerateOptions = {}
): AsyncGenerator<DocumentsByDatabase> {
  const today = new Date(now).setHours(0, 0, 0, 0)
  const { items = 0, customers = 0, suppliers = 0, employees = 0, sales = 0 } = amounts
  const stockedItem = (number: number) => itemDocuments(goods(number), today)
  const knownSince = today - historyDays(sales) * DAY_MS
  // Customers are numbered by the time they were created; the added number keeps two runs apart.
  const customer = (number: number) =>
    customerDocument(number, Math.floor(knownSince - ((number - after.customers) * CUSTOMERS_SINCE_DAYS * DAY_MS) / customers) + number)

  // Sales change stock and customers, so those that take part are made together with the sales.
  const sold = sales ? Math.min(items, MOST_ITEMS_SOLD) : 0
  const buyers = sales ? customers : 0
  if (sales) {
    yield* batches('maindb', tradedGoods({
      sales,
      after: after.sales ?? 0,
      today,
      goods: [...sold ? made(after.items, sold, stockedItem) : made(0, Math.min(after.items, MOST_ITEMS_SOLD), stockedItem)],
      areGoodsNew: sold > 0,
      customers: [...made(after.customers, buyers, customer)]
    }))
  }
  yield* batches('maindb', made(after.items + sold, items - sold, stockedItem))
  yield* batches('maindb', made(after.customers + buyers, customers - buyers, customer))
  yield* batches('maindb', made(after.suppliers, suppliers, supplierDocument))
  yield* batches('_users', made(after.employees, employees, number => employeeDocument(number, appType)))
}

function* made<Result>(after: number, amount: number, make: (number: number) => Result): Generator<Result> {
  for (let number = after + 1; number <= after + amount; number++) yield make(number)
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
