/** The item catalogue of a big shop, filled without a database. */
import { createServices } from '../../../../src/app/services'
import type { ListedItem } from '../../../../src/catalogue/itemRecords'
import { slicedQueue } from '../../../../src/store-link/databases/changeFeeds/slicedQueue'
import type { StoredDocument } from '../../../../src/store-link/databases/storedDocument'
import { generate } from '../../../../store-server/demoData'
import { documentFeed } from '../../../harness/documentFeed'
import { measured, type Measured } from './measures'

/** About what arrives between two notices to the screens. */
const BATCH_SIZE = 2000
const SEARCHES = 1000
/** The best of these counts: other programs may hold up one of them. */
const RUNS = 3

const { pouchPreChangesHelper, hand, endBatch } = documentFeed()
const { itemDataSvc } = createServices({ pouchPreChangesHelper })

export async function fillCatalogue(items: number): Promise<Measured> {
  const documents: StoredDocument[] = []
  for await (const { maindb = [] } of generate({ items })) documents.push(...maindb)
  // As the feed reads them: type by type, stock before items.
  documents.sort((one, other) => (one._id < other._id ? -1 : 1))
  return measured(() => arrivalOf(documents))
}

function arrivalOf(documents: StoredDocument[]): Promise<void> {
  return new Promise(resolve => {
    let waiting = documents.length
    const queue = slicedQueue<StoredDocument>(document => {
      hand(document)
      waiting--
      if (waiting % BATCH_SIZE === 0) endBatch()
      if (waiting === 0) resolve()
    })
    queue.push(documents)
  })
}

/** The longest search, and the longest of a filter that looks for the same. */
export function searchCatalogue(): { search: number; filter: number } {
  const texts = mixedTexts()
  return {
    search: longest(texts, searchStr => itemDataSvc.findByAll({ searchStr })),
    filter: longest(texts, plainFilter)
  }
}

function mixedTexts(): string[] {
  const items = itemDataSvc.fullItemsCollection
  return Array.from({ length: SEARCHES }, (_, number) => {
    const { name, item_number = '', uniqueItemCode = '' } = items[(number * 7919) % items.length]
    const words = name.split(' ')
    const kinds = [
      name,
      name.slice(0, 3),
      words[0],
      `${words[0]} ${words.at(-1)}`,
      item_number,
      item_number.slice(-5),
      uniqueItemCode,
      'a',
      'a e',
      `none ${number}`
    ]
    return kinds[number % kinds.length]
  })
}

export function longest(texts: string[], find: (text: string) => unknown): number {
  let worst = 0
  for (const text of texts) {
    let best = Infinity
    // Once a text has been quicker than the worst, further runs can't change the result.
    for (let run = 0; run < RUNS && best > worst; run++)
      best = Math.min(
        best,
        timeOf(() => find(text))
      )
    worst = Math.max(worst, best)
  }
  return worst
}

function timeOf(work: () => unknown): number {
  const start = performance.now()
  work()
  return performance.now() - start
}

function plainFilter(typed: string): ListedItem[] {
  const text = typed.toLowerCase()
  const holds = (value?: string) => value !== undefined && value.toLowerCase().includes(text)
  return itemDataSvc.fullItemsCollection.filter(
    ({ name, item_number, uniqueItemCode, batches }) =>
      holds(name) ||
      uniqueItemCode === typed ||
      holds(item_number) ||
      Object.values(batches).some(({ barcode }) => holds(barcode))
  )
}
