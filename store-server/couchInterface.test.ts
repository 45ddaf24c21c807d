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
