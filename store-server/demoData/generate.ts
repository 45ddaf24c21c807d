import type { DatabaseName, DocumentsByDatabase, StoredDocument } from '../documents'
import { customerDocument } from './customers'
import { EMPLOYEE_COUNT, employeeDocument } from './employees'
import { goods, LISTED_ITEM_COUNT } from './goods'
import { itemDocuments } from './itemDocuments'
import { SUPPLIER_COUNT, supplierDocument } from './suppliers'

const DAY_MS = 24 * 60 * 60 * 1000
const CUSTOMERS_SINCE_DAYS = 400
const BATCH_SIZE = 1000

/** How many of each. */
export interface Amounts {
  items: number
  customers: number
  suppliers: number
  employees: number
}

export const DEMO_SHOP: Amounts = { items: LISTED_ITEM_COUNT, customers: 60, suppliers: SUPPLIER_COUNT, employees: EMPLOYEE_COUNT }

export interface GenerateOptions {
  /** How many of each the shop has already: numbers, names and codes go on after them. */
  after?: Amounts
  appType?: string
  /** The same moment gives the same documents. */
  now?: number
}

/**
 * Any number of items, people and sales, for shops that have the demonstration shop's master data.
 * They come in batches, since all at once wouldn't fit into memory.
 */
export function* generate(
  amounts: Partial<Amounts>,
  { after = DEMO_SHOP, appType = 'retail', now = Date.now() }: GenerateOptions = {}
): Generator<DocumentsByDatabase> {
  const today = new Date(now).setHours(0, 0, 0, 0)
  const made = <Result>(kind: keyof Amounts, make: (number: number) => Result) => numbered(after[kind], amounts[kind] ?? 0, make)
  const customerEveryMs = (CUSTOMERS_SINCE_DAYS * DAY_MS) / (amounts.customers || 1)
  // Customers are numbered by the time they were created; the added number keeps two runs apart.
  const createdAt = (number: number) => Math.floor(now - (number - after.customers) * customerEveryMs) + number

  yield* batches('maindb', made('items', number => itemDocuments(goods(number), today)))
  yield* batches('maindb', made('customers', number => [customerDocument(number, createdAt(number))]))
  yield* batches('maindb', made('suppliers', number => [supplierDocument(number)]))
  yield* batches('_users', made('employees', number => [employeeDocument(number, appType)]))
}

function* numbered<Result>(after: number, amount: number, make: (number: number) => Result): Generator<Result> {
  for (let number = after + 1; number <= after + amount; number++) yield make(number)
}

function* batches(database: DatabaseName, groups: Iterable<StoredDocument[]>): Generator<DocumentsByDatabase> {
  let batch: StoredDocument[] = []
  for (const group of groups) {
    batch.push(...group)
    if (batch.length < BATCH_SIZE) continue
    yield { [database]: batch }
    batch = []
  }
  if (batch.length) yield { [database]: batch }
}
