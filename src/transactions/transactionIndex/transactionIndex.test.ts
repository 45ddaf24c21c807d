import { expect, it, vi } from 'vitest'
import { transactionViews } from '../../../store-server/sales/storedSale/transactionViews'
import type { Services } from '../../core/services'
import { DAY_MS, MARCH_5, storedSale, storedSamples } from '../../../test/harness/storedTransactions'
import { deviceWith, openReplica } from '../../../test/harness/transactionsDevice'
import type { TransViewRow } from '../documents/parseTransDocs'
import type { KeyRange } from './indexedViews'

const replica = await openReplica([...transactionViews, ...storedSamples()])
const device = deviceWith(replica)

async function indexedRows(
  { transactionIndex }: Services,
  view: string,
  range: KeyRange,
  db = replica
): Promise<TransViewRow[]> {
  const [design, name] = view.split('/')
  const rows: TransViewRow[] = []
  for await (const page of transactionIndex.query(design, name, range, db)!) rows.push(...page)
  return rows
}

const views = transactionViews.flatMap(({ _id, views }) =>
  Object.keys(views).map(view => `${_id.replace('_design/', '')}/${view}`)
)

it.each(views)('answers %s as the database does', async view => {
  const { rows } = await replica.query(view)
  const indexed = await indexedRows(device, view, {})
  expect(rows.length).toBeGreaterThan(0)
  expect(indexed.map(({ id }) => id)).toEqual(rows.map(row => row.id as string))

  const kind = view.startsWith('all_sales_info') ? 'sale' : 'purchase'
  const [ofDatabase, ofIndex] = [rows, indexed].map(some => device.computeUtils.parseTransDocs(some, true, kind))
  expect(ofIndex).toMatchObject(ofDatabase)
})

it.each<[string, KeyRange, string[]]>([
  ['all_customer_time', { startkey: `12-${MARCH_5}`, endkey: `12-${MARCH_5 + DAY_MS}` }, ['sale_2']],
  ['all_sale_return_customer_time', { startkey: 1, endkey: 'z' }, ['saleReturn_1', 'saleReturn_2', 'saleReturn_3']],
  ['all_sale_time', { startkey: MARCH_5 + 3 * DAY_MS, endkey: 'z' }, ['sale_4', 'sale_5']],
  ['invoiceNumber_checkPoint', { key: '1_3' }, ['sale_3']]
])('finds in %s what stands between %j', async (view, range, ids) => {
  const indexed = await indexedRows(device, `all_sales_info/${view}`, range)
  const { rows } = await replica.query(`all_sales_info/${view}`, range)
  expect(indexed.map(({ id }) => id)).toEqual(ids)
  expect(rows.map(row => row.id as string)).toEqual(ids)
})

it('leaves other views and other databases to those who have them', async () => {
  const { query } = device.transactionIndex
  expect(query('transactions', 'allTransactions', {}, replica)).toBeUndefined()
  expect(query('all_sales_info', 'all_time', {}, await openReplica([]))).toBeUndefined()
})

it('keeps apart ids that are the same number, and finds those that are none', async () => {
  const ids = ['sale_007', 'sale_7', 'sale_x_1']
  const replica = await openReplica(ids.map(_id => ({ ...storedSale(7, {}), _id })))
  const rows = await indexedRows(deviceWith(replica), 'all_sales_info/all_time', {}, replica)
  expect(rows.map(({ id }) => id)).toEqual(ids)
})

it('finds damaged transactions, so that nobody counts without them', async () => {
  const replica = await openReplica([{ ...storedSale(1, { customer_id: 12, pending_amount: 5 }), payments: '[{' }])
  const { paymentsQuerySvc } = deviceWith(replica)
  await expect(paymentsQuerySvc.getPendingPaymentsByCustomer(12)).rejects.toThrow(SyntaxError)
})

it('follows the shop, and goes on after a restart where it had stopped', async () => {
  const sales = Array.from({ length: 2100 }, (_, index) => storedSale(index + 1, { sale_time: MARCH_5 + index }))
  const replica = await openReplica(sales)
  const idsOf = async (services: Services) =>
    (await indexedRows(services, 'all_sales_info/all_time', {}, replica)).map(({ id }) => id)
  const device = deviceWith(replica)
  expect(await idsOf(device)).toHaveLength(2100)

  const [first, second] = await Promise.all([replica.get('sale_1'), replica.get('sale_2')])
  await replica.bulkDocs([
    { ...first, _deleted: true },
    { ...second, deleted: '1' },
    storedSale(2101, { sale_time: MARCH_5 })
  ])
  const changes = vi.spyOn(replica, 'changes')
  for (const services of [device, deviceWith(replica)]) {
    const ids = await idsOf(services)
    expect([ids.length, ids[0]]).toEqual([2099, 'sale_2101'])
  }
  expect(changes.mock.calls.map(([options]) => options!.since).every(since => Number(since) >= 2000)).toBe(true)
})
