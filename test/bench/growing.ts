/** A shop in its second year, with its data on disk: how it opens, and how long a till waits while others read. */
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { demoDocuments } from '../../store-server/demoData'
import { startStoreServer, type StoreServer } from '../../store-server/storeServer'
import { storeProcess } from '../faults/storeProcess'
import { signIn, type Call } from '../harness/testClient'
import type { BenchRow, Measurement } from './setup/bench'
import { BIG_SHOP } from './setup/bigDevice'
import { bigShop } from './setup/bigShop'

const BETWEEN_SCANS_MS = 50

const measure: Measurement = async () => {
  const folder = await mkdtemp(join(tmpdir(), 'growing-'))
  try {
    const server = await startStoreServer({
      folder,
      data: { ...(await demoDocuments()), maindb: await bigShop(BIG_SHOP) }
    })
    await server.close()
    // A program of its own, as in a shop: in this one the memory of the other measurements would have to be tidied too.
    const store = storeProcess('retail', folder, server.port, server.couchPort)
    const start = performance.now()
    await store.start()
    const opening = performance.now() - start
    try {
      return [{ figure: 'A big shop opens (ms)', value: opening, limit: 10_000 }, ...(await whileOthersRead(server))]
    } finally {
      await store.kill()
    }
  } finally {
    await rm(folder, { recursive: true })
  }
}

export default measure

async function whileOthersRead(server: Pick<StoreServer, 'url'>): Promise<BenchRow[]> {
  const [till, office] = [await signIn(server), await signIn(server)]
  const { id } = (await office('post', 'globalConfigs/createCategory', { name: 'Unused' })).body
  const work: Record<string, Parameters<Call>> = {
    // First, since the shop has just opened and still reads the index that this needs.
    'the deletion of a category': ['delete', 'globalConfigs/deleteCategory', { id }],
    'today’s sales': ['get', 'sales/manageRestApi'],
    '"Place Orders"': ['get', 'reports/LowInventoryRestAPI'],
    '"Take Backup"': ['post', 'backUpAndRestore/takeBackUp', { reason: 'casual' }]
  }
  const rows: BenchRow[] = []
  for (const [name, call] of Object.entries(work)) {
    const { duration, slowest } = await scanDuring(till, office(...call))
    rows.push({ figure: `The slowest scan during ${name} (ms)`, value: slowest, limit: 200 })
    if (name === 'today’s sales') rows.push({ figure: 'Today’s sales (ms)', value: duration, limit: 1000 })
  }
  return rows
}

async function succeeded(call: ReturnType<Call>): Promise<void> {
  const { status, body } = await call
  if (status !== 200 || 'error' in body) throw new Error(JSON.stringify(body))
}

async function scanDuring(till: Call, work: ReturnType<Call>): Promise<{ duration: number; slowest: number }> {
  const start = performance.now()
  let duration = 0
  const done = succeeded(work).then(() => (duration = performance.now() - start))
  let slowest = 0
  while (!duration) {
    const scanned = performance.now()
    await succeeded(till('post', 'sales/additemRestApi', { item: 1, quantity: 1 }))
    slowest = Math.max(slowest, performance.now() - scanned)
    await Promise.race([done, wait(BETWEEN_SCANS_MS)])
  }
  return { duration, slowest }
}
