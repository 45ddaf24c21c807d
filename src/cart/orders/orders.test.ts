import { expect, it, vi } from 'vitest'
import { documentFeed } from '../../../test/harness/documentFeed'
import { createTestServices } from '../../../test/harness/testServices'

function feeding() {
  const { endBatch, hand, pouchPreChangesHelper } = documentFeed()
  const feed = (_id: string, fields: object = {}) => (hand({ _id, _rev: '1', ...fields }), endBatch())
  return { feed, services: createTestServices({ pouchPreChangesHelper }) }
}

it.each([
  ['homeDeliveryDataSvc', 'hd', 'completed'],
  ['salesOrderDataSvc', 'so', 'cancelled'],
  ['salesQuotationDataSvc', 'sq', 'C2SO']
] as const)('%s keeps the open documents in the order of their arrival', (name, type, orderStatus) => {
  const { feed, services } = feeding()
  const list = services[name]
  const hook = vi.fn()
  list.registerForRenderApply(type, hook)
  feed(`${type}_9`, { orderStatus })
  for (const id of [1, 2, 3, 4]) feed(`${type}_${id}`)
  feed(`${type}_1`, { orderStatus })
  feed(`${type}_2`, { deleted: '1' })
  feed(`${type}_3`, { orderStatus: 'packed' })
  list.unregisterRenderApply(type)
  feed(`${type}_1`)
  expect(list.getAllDocs()).toMatchObject([3, 4, 1].map((id, $index) => ({ _id: `${type}_${id}`, $index })))
  expect([list.getDocById(2), list.getDocById(3)?.orderStatus]).toEqual([undefined, 'packed'])
  expect(hook).toHaveBeenCalledTimes(8)
})

it('sales orders are filtered between two moments, and handed out as copies', () => {
  const { feed, services } = feeding()
  const orders = services.salesOrderDataSvc
  for (const dlvDate of [10, 20, 30]) feed(`so_${dlvDate}`, { sales_info: { dlvDate } })
  feed('so_40')
  orders.getAllDocs()[1].sales_info!.dlvDate = 0
  expect(orders.getFilteredSO(10, 30)).toMatchObject([{ sales_info: { dlvDate: 20, dlvDateObj: 20 } }])
})
