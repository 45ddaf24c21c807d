/**
 * The order in which a new device gets a shop, so that it can sell long before it has everything:
 * master data, items together with their stock, customers, and the past last.
 */
import type { Database } from '../../platform/localDatabases'
import { ALL_IDS, readRange } from './readDocuments'
import type { StoredDocument } from './storedDocument'

type Pages = AsyncGenerator<StoredDocument[]>

const STOCK = 'inventory_'
const ITEMS = 'item_'
/** Beginnings of ids: "sale" takes in the returns. */
const LAST = ['customer_', 'receiving', 'sale']

/** Big writes take a quarter less processor time. The first ones are small: somebody waits for the first items. */
const FIRST_WRITE_DOCUMENTS = 100
const LARGEST_WRITE_DOCUMENTS = 800

/** Each page is for one write. The next is fetched while one is written. */
export async function* pagesOfFirstCopy(database: Database): Pages {
  const pages = pagesInOrder(database)
  let next = gather(pages, FIRST_WRITE_DOCUMENTS)
  for (let documents = await next; documents.length; documents = await next) {
    next = gather(pages, Math.min(documents.length + FIRST_WRITE_DOCUMENTS, LARGEST_WRITE_DOCUMENTS))
    // Its failure is thrown when its turn comes, not before.
    next.catch(() => {})
    yield documents
  }
}

async function gather(pages: Pages, atLeast: number): Promise<StoredDocument[]> {
  const documents: StoredDocument[] = []
  while (documents.length < atLeast) {
    const page = await pages.next()
    if (page.done) break
    documents.push(...page.value)
  }
  return documents
}

async function* pagesInOrder(database: Database): Pages {
  const between = (startkey: string, endkey: string) =>
    readRange(database, { startkey, endkey }, { attachments: true, inclusive_end: false })
  const beginningWith = (prefix: string) => between(prefix, prefix + ALL_IDS.endkey)

  let start = ALL_IDS.startkey
  for (const prefix of [STOCK, ITEMS, ...LAST].sort()) {
    yield* between(start, prefix)
    start = prefix + ALL_IDS.endkey
  }
  yield* between(start, ALL_IDS.endkey)
  yield* sideBySide(beginningWith(STOCK), beginningWith(ITEMS))
  for (const prefix of LAST) yield* beginningWith(prefix)
}

/** Each item has one document of its stock, under the same number: their pages match. */
async function* sideBySide(one: Pages, other: Pages): Pages {
  for (;;) {
    const pages = (await Promise.all([one.next(), other.next()])).flatMap(page => (page.done ? [] : [page.value]))
    if (!pages.length) return
    // In one write: an item is never there without its stock.
    yield pages.flat()
  }
}
