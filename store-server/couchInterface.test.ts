import { afterAll, beforeAll, expect, it } from 'vitest'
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
  const { body } = await send(server, '', 'get', 'core/tendrikRestApis?appName=retail')
  couch = (body.serverConfig as { localCouch: CouchRecord }).localCouch
})
afterAll(() => server.close())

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
  const { rev } = await server.databases.maindb.put({ _id: 'note_1' })
  await copy.replicate.from(remote)
  expect(await copy.get('unit_1')).toMatchObject({ name: 'Nos' })

  const feed = copy.replicate.from(remote, { live: true })
  await server.databases.maindb.remove('note_1', rev)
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
    database => database.allDocs({ key: '5', descending: true, inclusive_end: false }),
    database => database.query('all_sales_info/all_time', { startkey: [1], endkey: {}, limit: 5, descending: false }),
    database => database.query('all_sales_info/all_time', { keys: [1, 'a', null] }),
    database => database.get('unit_1', { revs: true, conflicts: true }),
    database => database.get('unit_1', { open_revs: 'all' }),
    async database => (await database.changes({ doc_ids: ['note_2'], include_docs: true })).results,
    async database => (await database.changes({ filter: 'ui_data/ui_data' })).results.map(({ id }) => id),
    async database => (await database.changes({ filter: '_view', view: 'all_sales_info/all_time' })).results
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

const ask = (address: string, body?: unknown) =>
  fetch(`http://${couch.Host}:${couch.Port}/tk_collection_retail_maindb/${address}`, {
    method: body ? 'POST' : 'GET',
    headers: {
      authorization: basicAuthorization({ name: couch.UserName, password: couch.Password }),
      'content-type': 'application/json'
    },
    body: JSON.stringify(body),
    signal: AbortSignal.timeout(4000)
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
  ['_changes?feed=longpoll&since=now&view=5', undefined, 400],
  ['_changes?feed=longpoll&since=now&filter=ui_data/constructor', undefined, 400],
  ['_changes?limit=0.5', undefined, 400],
  ['_changes?live=true', undefined, 200],
  ['unit_1/_all_docs', {}, 403]
])('answers %s %j with %i, and lives on', async (address, body, status) => {
  expect((await ask(address, body)).status).toBe(status)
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
