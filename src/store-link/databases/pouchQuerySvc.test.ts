import { beforeAll, expect, it } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { Database } from '../../platform/localDatabases'

const { localDatabases, pouchQuerySvc } = createTestServices()
let db: Database

beforeAll(async () => {
  db = localDatabases.open('queries')
  const ids = ['customer_3', 'customer_7', 'customer_zeta', 'customers_1', 'org.couchdb.user:cashier1', 'admin_retail']
  await db.bulkDocs(ids.map(_id => ({ _id, size: _id.length })))
})

it.each([
  ['ids of a type', () => pouchQuerySvc.getBulkData('customer_', [7, 3, 99], db), ['3', '7']],
  [
    'whole ids, also of users',
    () => pouchQuerySvc.getBulkData('', ['org.couchdb.user:cashier1', 'admin_retail'], db),
    ['cashier1', 'retail']
  ],
  ['a type, whatever its keys look like', () => pouchQuerySvc.queryAllDocsByType(db, 'customer'), ['3', '7', 'zeta']],
  [
    'a range',
    () => pouchQuerySvc.queryAllDocsByType(db, 'customer', { startkey: 'customer_4', endkey: 'customer_8' }),
    ['7']
  ]
])('reads the documents of %s', async (_what, read, keys) => {
  expect(Object.keys(await read()).sort()).toEqual(keys)
})

it('answers one row an id, in the order asked', async () => {
  const rows = await pouchQuerySvc.getBulkRows('customer_', [7, 99, 3], db)
  expect(rows.map(row => row.key)).toEqual(['customer_7', 'customer_99', 'customer_3'])
})

it('asks for a long list in parts that the store server takes', async () => {
  const sizes: number[] = []
  const server = {
    async allDocs({ keys }: { keys: string[] }) {
      sizes.push(JSON.stringify({ keys }).length)
      return { rows: keys.map(key => ({ key })) }
    }
  } as unknown as Database
  const ids = Array.from({ length: 60_000 }, (_, id) => 100_000 + id)
  const rows = await pouchQuerySvc.getBulkRows('receivingReturn_', ids, server)
  expect(rows.map(row => row.key)).toEqual(ids.map(id => `receivingReturn_${id}`))
  expect(Math.max(...sizes)).toBeLessThan(1_000_000)
})

it('finds and counts by fields', async () => {
  const selector = { size: 10 }
  expect(await pouchQuerySvc.queryDocs(db, { selector, fields: ['_id'] })).toEqual([
    { _id: 'customer_3' },
    { _id: 'customer_7' }
  ])
  expect(await pouchQuerySvc.getCount(db, selector)).toBe(2)
})

it("rejects with the database's own error", async () => {
  await expect(pouchQuerySvc.queryDocById('customer_99', db)).rejects.toMatchObject({ status: 404 })
})

it('finds all that match unless a limit is given, whole without a list of fields, and deletes rows', async () => {
  const notes = localDatabases.open('manyNotes')
  await notes.bulkDocs(Array.from({ length: 40 }, (_, number) => ({ _id: `note_${number}`, isOld: true })))
  const selector = { isOld: true }
  expect(await pouchQuerySvc.getCount(notes, selector)).toBe(40)
  expect(await pouchQuerySvc.queryDocs(notes, { selector, fields: [], limit: 1 })).toMatchObject([selector])

  await pouchQuerySvc.deleteDocs(notes, (await pouchQuerySvc.queryAllRowsByType(notes, 'note')).slice(10))
  expect(await pouchQuerySvc.getCount(notes, selector)).toBe(10)
})
