import { once, type EventEmitter } from 'node:events'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, it, onTestFinished, vi } from 'vitest'
import { PouchDB } from '../test/harness/pouchDb'
import { basicAuthorization } from './couchInterface'
import { startStoreServer, type StoreServer } from './storeServer'
import { send, signIn } from '../test/harness/testClient'

interface CouchRecord {
  Host: string
  Port: string
  UserName: string
  Password: string
}

let server: StoreServer
let couch: CouchRecord
beforeAll(async () => {
  server = await startStoreServer()
  couch = await couchOf(server)
})
afterAll(() => server.close())

async function couchOf(shop: StoreServer): Promise<CouchRecord> {
  const { body } = await send(shop, '', 'get', 'core/tendrikRestApis?appName=retail')
  return (body.serverConfig as { localCouch: CouchRecord }).localCouch
}

const open = (name: string, password = couch.Password) =>
  new PouchDB<{ name?: string }>(`http://${couch.Host}:${couch.Port}/${name}`, {
    skip_setup: true,
    auth: { username: couch.UserName, password }
  })

/** As phones keep their copies: one revision a document. */
const device = () =>
  new PouchDB<{ name?: string }>(`device-${Math.random()}`, { adapter: 'memory', revs_limit: 1, auto_compaction: true })

it('copies a database to a device, and every later change and deletion', async () => {
  const copy = device()
  const remote = open('tk_collection_retail_maindb')
  const { maindb } = server.databases
  await maindb.bulkDocs(Array.from({ length: 350 }, (_, number) => ({ _id: `many_${number}`, name: 'é'.repeat(99) })))
  const { rev } = await maindb.put({ _id: 'note_1' })
  await copy.replicate.from(remote)
  const all = (database: PouchDB.Database) => database.allDocs({ include_docs: true })
  expect(await all(copy)).toEqual(await all(maindb))
  expect(await all(remote)).toEqual(await all(maindb))

  const feed = copy.replicate.from(remote, { live: true })
  await maindb.remove('note_1', rev)
  await (
    await signIn(server)
  )('put', 'globalConfigs/updateUnit', { id: 1, name: 'Nos', description: 'Single pieces' })
  await expect.poll(() => copy.get('unit_1')).toMatchObject({ description: 'Single pieces' })
  await expect(copy.get('note_1')).rejects.toMatchObject({ reason: 'deleted' })
  feed.cancel()

  const again = await copy.replicate.from(remote)
  expect(again.docs_read).toBe(0)
  await copy.destroy()
})

it('lets the clients read but not write', async () => {
  const remote = open('tk_collection_retail_coredb')
  await expect(remote.put({ _id: 'mine' })).rejects.toMatchObject({ status: 403 })
  await expect(remote.bulkDocs([{ _id: 'mine' }])).rejects.toMatchObject({ status: 403 })
  await expect(remote.destroy()).rejects.toMatchObject({ status: 403 })
  await expect(server.databases.coredb.get('mine')).rejects.toMatchObject({ status: 404 })
  await expect(open('tk_collection_retail_coredb', 'wrong').get('stateCodes')).rejects.toMatchObject({ status: 401 })
})

it('gives a client what the database itself answers', async () => {
  const remote = open('tk_collection_retail_maindb')
  await server.databases.maindb.bulkDocs(['note_1', 'note_2', 'note_3'].map(_id => ({ _id, name: 'Ring' })))
  const reads: ((database: PouchDB.Database) => Promise<unknown>)[] = [
    database => database.allDocs({ startkey: 'note_', endkey: 'note_\uffff', include_docs: true, limit: 2, skip: 1 }),
    database => database.allDocs({ keys: ['unit_1', 'none', '5'], include_docs: true }),
    database => database.allDocs({ key: 'unit_1', inclusive_end: false }),
    database => database.query('all_sales_info/all_time', { startkey: [1], endkey: {}, limit: 5, descending: false }),
    database => database.query('all_sales_info/all_time', { keys: [1, 'a', null] }),
    database => database.get('unit_1', { revs: true, conflicts: true }),
    database => database.get('unit_1', { open_revs: 'all' }),
    async database => (await database.changes({ doc_ids: ['note_2'], include_docs: true })).results,
    async database => (await database.changes({ style: 'all_docs' })).results
  ]
  for (const read of reads) expect(await read(remote)).toEqual(await read(server.databases.maindb))
})

it('tells a waiting client of the change that it waits for', async () => {
  const ids: string[] = []
  const feed = open('tk_collection_retail_maindb').changes({ live: true, since: 'now', doc_ids: ['note_8'] })
  void feed.on('change', ({ id }) => ids.push(id))
  await new Promise(resolve => setTimeout(resolve, 200))
  await server.databases.maindb.bulkDocs([{ _id: 'note_7' }, { _id: 'note_8' }])
  await expect.poll(() => ids).toEqual(['note_8'])
  feed.cancel()
})

const ask = (address: string, body?: unknown, { Host, Port, UserName, Password } = couch) =>
  fetch(`http://${Host}:${Port}/tk_collection_retail_maindb/${address}`, {
    method: body ? 'POST' : 'GET',
    headers: {
      authorization: basicAuthorization({ name: UserName, password: Password }),
      'content-type': 'application/json'
    },
    body: JSON.stringify(body),
    signal: AbortSignal.timeout(4000)
  })

it('tells the next time of a change that is written while it answers', async () => {
  const { maindb } = server.databases
  const read = maindb.changes.bind(maindb)
  const changes = vi.spyOn(maindb, 'changes') as unknown as { mockImplementationOnce(read: object): void }
  changes.mockImplementationOnce(async (options: PouchDB.Core.ChangesOptions) => {
    const answer = await read(options)
    await maindb.put({ _id: 'note_9' })
    return answer
  })
  const { results, last_seq } = (await (await ask('_changes?since=now')).json()) as PouchDB.Core.ChangesResponse<object>
  expect(results).toEqual([])
  expect(await (await ask(`_changes?since=${last_seq}`)).json()).toMatchObject({ results: [{ id: 'note_9' }] })
})

it.each([
  ['unit_1?rev=9-abc&latest=true', undefined, 404],
  ['unit_1?open_revs=["9-abc"]&latest=true', undefined, 200],
  ['_bulk_get?latest=true', { docs: [{ id: 'unit_1', rev: '9-abc' }] }, 200],
  ['_bulk_get', { docs: [{ id: 'unit_1', rev: '9-abc' }], latest: true }, 200],
  ['_bulk_get', { docs: [] }, 200],
  ['_bulk_get', { docs: {} }, 400],
  ['_design/all_sales_info/_view/all_time', undefined, 200],
  ['_bulk_get', { docs: [{ id: 5 }] }, 400],
  ['_changes?feed=longpoll&since=now&doc_ids=5', undefined, 400],
  ['_changes?feed=longpoll&since=now&doc_ids[]=5', undefined, 400],
  ['_changes?feed=longpoll&since=now', { doc_ids: 5 }, 400],
  ['_changes?feed=longpoll&since=now&filter=_view&view=5', undefined, 400],
  ['_changes?feed=longpoll&since=now&filter=ui_data/constructor', undefined, 400],
  ['_changes?feed=longpoll&limit=1', undefined, 200],
  ['_changes?limit=0.5', undefined, 400],
  ['_changes?live=true', undefined, 200],
  ['_all_docs?descending=true', undefined, 400],
  ['_local/carts', undefined, 404],
  ['_local%2Fcarts', undefined, 400],
  ['_bulk_get', { docs: [{ id: '_local/carts' }] }, 400],
  ['%zz', undefined, 400],
  ['../secrets', undefined, 404],
  ['_design/none/_view/none', undefined, 404],
  ['_design/all_sales_info/_view/constructor', undefined, 404],
  ['unit_1/_all_docs', {}, 403]
])('answers %s %j with %i, and lives on', async (address, body, status) => {
  const reply = await ask(address, body)
  expect(reply.status).toBe(status)
  expect(reply.headers.get('cache-control')).toBe('no-store')
  expect(await reply.json()).toBeDefined()
})

it('takes no question of more than a megabyte', async () => {
  const docs = Array.from({ length: 20_000 }, () => ({ id: 'unit_1', rev: `1-${'a'.repeat(32)}` }))
  expect((await ask('_bulk_get', { docs: docs.slice(0, 10_000) })).status).toBe(200)
  expect((await ask('_bulk_get', { docs })).status).toBe(413)
})

it('closes while it is read, and while clients wait for changes', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'read-shop-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  const shop = await startStoreServer({ folder })
  const account = await couchOf(shop)
  const { maindb } = shop.databases
  await maindb.bulkDocs(Array.from({ length: 300 }, (_, number) => ({ _id: `sale_${number}` })))
  const addresses = ['_changes?feed=longpoll&since=now', '_design/all_sales_info/_view/all_time']
  const answers = Promise.allSettled(addresses.map(address => ask(address, undefined, account)))
  for (let batch = 0; batch < 3; batch++) await once(maindb as unknown as EventEmitter, 'indexing')
  await shop.close()
  expect(await answers).toMatchObject([{ status: 'rejected' }, { status: 'rejected' }])
})

it('serves no password, not even a hash of one', async () => {
  const call = await signIn(server)
  await call('post', 'employees', {
    name: 'anna',
    password: 'anna-secret',
    first_name: 'Anna',
    profile: 'cashierProfile'
  })
  await signIn(server, 'anna', 'anna-secret')

  for (const database of Object.values(server.databases)) {
    const text = JSON.stringify(await database.allDocs({ include_docs: true }))
    expect(text).not.toMatch(/anna-secret|"(password|hash|salt|derived_key)"/)
  }
  await expect(open('secrets').allDocs()).rejects.toMatchObject({ status: 404 })
})
