/** What sells best costs a till no more than what never sold, also after years. */
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { demoDocuments } from '../../store-server/demoData'
import { DAY_MS } from '../../store-server/demoData/dates'
import type { DocumentsByDatabase, InventoryDocument } from '../../store-server/documents'
import { bookMovement } from '../../store-server/items/stock'
import { startStoreServer, type StoreServer } from '../../store-server/storeServer'
import { tradeAt, type Trade } from '../harness/trade'
import type { Measurement } from './setup/bench'
import { median } from './setup/statistics'

/**
 * Numbers of two items in the demonstration shop, as used in `inventory_3` and `inventory_4`.
 */
const [BESTSELLER, NEVER_SOLD] = [3, 4]
/**
 * The figure's text below spells this number out and has to be changed along with it.
 */
const SALES = 20_000
/** Each sale changes the document. An earlier version of the store server remembered that many changes. */
const CHANGES = 1000
const ROUNDS = 40

const measure: Measurement = async () => {
  const folder = await mkdtemp(join(tmpdir(), 'bestseller-'))
  try {
    // This server only prepares the folder. It is closed before the measured one starts, which
    // thus finds a shop with a long past, as after a restart.
    const earlier = await startStoreServer({ folder, data: await demoShop() })
    await changeOften(earlier)
    await earlier.close()
    const server = await startStoreServer({ folder })
    try {
      return await compare(server)
    } finally {
      await server.close()
    }
  } finally {
    await rm(folder, { recursive: true })
  }
}

export default measure

async function demoShop(): Promise<DocumentsByDatabase> {
  const documents = await demoDocuments()
  const stockOf = (item: number) =>
    documents.maindb!.find(({ _id }) => _id === `inventory_${item}`) as InventoryDocument
  // Both items lose the sales that the demonstration gave them. Otherwise the second would have
  // sold after all, and the first would have more than `SALES`.
  for (const item of [BESTSELLER, NEVER_SOLD]) {
    const { transactions } = stockOf(item)
    for (const key in transactions) if (key.startsWith('sale')) delete transactions[key]
  }
  const sold = stockOf(BESTSELLER)
  const [stockKey] = Object.keys(sold.stock)
  const batch = { stockKey, batchId: '', skuName: '' }
  // The sales follow one another by a second, so 20,000 of them fill about five and a half hours,
  // 330 days ago.
  const start = Date.now() - 330 * DAY_MS
  for (let sale = 0; sale < SALES; sale++) {
    const booking = { time: start + sale * 1000, user: 'cashier', comment: `INV${sale}` }
    // Changes `sold` in place, which is the object inside `documents`, so nothing has to be put
    // back. The keys run from `sale_10000_1` to `sale_29999_1`; with five digits throughout, their
    // order as text is also the order of booking.
    bookMovement(sold, batch, { ...booking, key: `sale_${sale + 10_000}_1`, quantity: -1 })
  }
  return documents
}

async function changeOften({ databases: { maindb } }: StoreServer): Promise<void> {
  // Writes the document back unchanged, which still makes a new revision. One after another,
  // because each `put` needs the revision that the one before it left.
  for (let change = 0; change < CHANGES; change++)
    await maindb.put(await maindb.get<InventoryDocument>(`inventory_${BESTSELLER}`))
}

/** In turn, so that both meet the machine in the same state. */
async function compare(server: StoreServer) {
  const trade = await tradeAt(server)
  const costs = { [BESTSELLER]: [] as Cost[], [NEVER_SOLD]: [] as Cost[] }
  // Tidying in the background would count towards the sales measured, as the cost is taken from
  // the whole process.
  await untilTidy(server, trade)
  for (let round = 0; round < ROUNDS; round++)
    for (const item of [BESTSELLER, NEVER_SOLD]) costs[item].push(await costOfSale(trade, item))
  const typical = (item: number, of: keyof Cost) => median(costs[item].map(cost => cost[of]))
  const baseline = typical(NEVER_SOLD, 'time')
  return [
    {
      figure: 'A scan and a sale of what sold 20,000 times; of what never sold, processor time (ms)',
      value: typical(BESTSELLER, 'time'),
      baseline,
      limit: 1.3 * baseline
    },
    {
      figure: 'Written to disk by that sale (kB)',
      value: typical(BESTSELLER, 'written'),
      baseline: typical(NEVER_SOLD, 'written'),
      limit: 50
    }
  ]
}

/** The store server puts the data of an earlier version in order while it sells. */
async function untilTidy({ databases: { maindb } }: StoreServer, trade: Trade): Promise<void> {
  // Counts the revisions that the database still remembers for the document. The loop below sells
  // at least once and goes on until fewer than 1,000 are left.
  const revisions = async () => (await maindb.get(`inventory_${BESTSELLER}`, { revs_info: true }))._revs_info!.length
  do await costOfSale(trade, BESTSELLER)
  while ((await revisions()) >= CHANGES)
}

interface Cost {
  time: number
  written: number
}

/**
 * `fsWrite` counts blocks and not bytes: 100 of them are 100 * 512 / 1000 = 51.2 kB, already over
 * the limit of 50.
 */
const BLOCK_BYTES = 512

async function costOfSale(trade: Trade, item: number): Promise<Cost> {
  // Covers the whole process, so the store server's share and that of the trade which calls it are
  // both in it.
  const before = process.resourceUsage()
  await trade.sell({ lines: [{ item }] })
  const after = process.resourceUsage()
  // Node gives both times in microseconds; divided by 1000 they are milliseconds.
  const timeOf = (usage: NodeJS.ResourceUsage) => (usage.userCPUTime + usage.systemCPUTime) / 1000
  return {
    time: timeOf(after) - timeOf(before),
    written: ((after.fsWrite - before.fsWrite) * BLOCK_BYTES) / 1000
  }
}
