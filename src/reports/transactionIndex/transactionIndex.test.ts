/*
 * Holds the transaction index against the database's own views: both are asked the same question
 * over the same documents and have to give the same ids in the same order. The first tests share
 * one replica with the views and sample transactions, and compare whole views, then key ranges.
 * The last one fills a replica of its own, changes it and asks again, from the same device and
 * from a fresh one.
 */
import { expect, it, vi } from 'vitest'
import { transactionViews } from '../../../store-server/sales/storedSale/transactionViews'
import type { Services } from '../../app/services'
import { DAY_MS, MARCH_5, storedSale, storedSamples } from '../storedSamples'
import { deviceWith, openReplica } from '../testDevice'
import type { KeyRange } from './indexedViews'

/**
 * The design documents are stored beside the samples, so that the database can answer the views
 * too.
 */
const replica = await openReplica([...transactionViews, ...storedSamples()])
const { pouchQuerySvc, transactionIndex } = deviceWith(replica)

/**
 * Pairs of design and view name. Queries take the design without its '_design/' prefix.
 */
const views = transactionViews.flatMap(({ _id, views }) => Object.keys(views).map(view => [_id.replace('_design/', ''), view] as const))

it.each(views)('answers %s/%s as the database does', async (design, view) => {
  const { computeUtils } = deviceWith(replica)
  const kind = design === 'all_sales_info' ? 'sale' : 'purchase'
  const rows = await pouchQuerySvc.queryDocsByViewName(design, view, {}, replica)
  const indexed = (await transactionIndex.query(design, view, {}, replica))!
  // Two empty answers would agree and prove nothing.
  expect(rows.length).toBeGreaterThan(0)
  expect(indexed.map(({ id }) => id)).toEqual(rows.map(row => row.id as string))

  const [ofDatabase, ofIndex] = [rows, indexed].map(some => computeUtils.parseTransDocs(some, true, kind))
  // The index's result may carry more properties than the database's, but none may be missing or
  // different.
  expect(ofIndex).toMatchObject(ofDatabase)
})

// In the database's key order numbers come before strings, so an end key of 'z' leaves a range of
// numeric times open at the top.
it.each<[string, KeyRange, string[]]>([
  ['all_customer_time', { startkey: `12-${MARCH_5}`, endkey: `12-${MARCH_5 + DAY_MS}` }, ['sale_2']],
  ['all_sale_return_customer_time', { startkey: 1, endkey: 'z' }, ['saleReturn_1', 'saleReturn_2', 'saleReturn_3']],
  ['all_sale_time', { startkey: MARCH_5 + 3 * DAY_MS, endkey: 'z' }, ['sale_4', 'sale_5']],
  ['invoiceNumber_checkPoint', { key: '1_3' }, ['sale_3']]
])('finds in %s what stands between %j', async (view, range, ids) => {
  // Both answers are compared with ids written out above, so a mistake common to both would show.
  const [indexed, rows] = [await transactionIndex.query('all_sales_info', view, range, replica), await replica.query(`all_sales_info/${view}`, range)]
  expect(indexed!.map(({ id }) => id)).toEqual(ids)
  expect(rows.rows.map(row => row.id as string)).toEqual(ids)
})

// Undefined means that the index does not answer this question; an empty list would mean that
// nothing was found.
it('leaves other views and other databases to those who have them', async () => {
  expect(await transactionIndex.query('transactions', 'allTransactions', {}, replica)).toBeUndefined()
  expect(await transactionIndex.query('all_sales_info', 'all_time', {}, await openReplica([]))).toBeUndefined()
})

it('follows the shop, and goes on after a restart where it had stopped', async () => {
  const sales = Array.from({ length: 2100 }, (_, index) => storedSale(index + 1, { sale_time: MARCH_5 + index }))
  // The additional sale has payments that are not valid JSON. It has to be logged once and left
  // out: 2101 documents, 2100 ids.
  const replica = await openReplica([...sales, { ...storedSale(5000, {}), payments: '[{' }])
  const idsOf = async ({ transactionIndex }: Services) => (await transactionIndex.query('all_sales_info', 'all_time', {}, replica))!.map(({ id }) => id)
  const device = deviceWith(replica)
  const logged = vi.spyOn(device.loggerSvc, 'error').mockReturnValue()
  expect(await idsOf(device)).toHaveLength(2100)
  expect(logged).toHaveBeenCalledOnce()

  const [first, second] = await Promise.all([replica.get('sale_1'), replica.get('sale_2')])
  // One sale is deleted, one is marked as deleted and one is added, so 2100 - 2 + 1 = 2099 remain.
  // The new sale has the time of the deleted first one and so comes first.
  await replica.bulkDocs([{ ...first, _deleted: true }, { ...second, deleted: '1' }, storedSale(2101, { sale_time: MARCH_5 })])
  const changes = vi.spyOn(replica, 'changes')
  // The second device is new on the same replica, which stands for a restart.
  for (const services of [device, deviceWith(replica)]) {
    const ids = await idsOf(services)
    expect([ids.length, ids[0]]).toEqual([2099, 'sale_2101'])
  }
  // Reading from the start again would show a `since` below 2000.
  expect(changes.mock.calls.map(([options]) => options!.since).every(since => Number(since) >= 2000)).toBe(true)
})
