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

export async function* pagesOfFirstCopy(database: Database): Pages {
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
