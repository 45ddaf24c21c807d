import { expect, it, vi } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'
import type { Services } from '../core/services'

function serverThat(answer: () => Promise<unknown>) {
  const request = vi.fn(answer)
  const services = createTestServices({ httpClient: { request } as unknown as Services['httpClient'] })
  services.configDataSvc.from = key => `/${key}`
  return { request, sales: services.salesServerApis }
}

const refusal = { message: 'The cart is empty.' }

it.each([
  ['a refusal in the server’s words', { status: 400, data: { error: refusal } }, refusal],
  [
    'a failure of the server by its status',
    { status: 500, data: { error: refusal } },
    'Error While calling completeSaleApi(HTTP status500)'
  ],
  ['no answer by status 0', undefined, 'Error While calling completeSaleApi(HTTP status0)']
])('tells %s', async (_what, response, told) => {
  const { sales } = serverThat(() => Promise.reject(Object.assign(new Error(), { response })))
  await expect(sales.completeSaleApi({})).rejects.toEqual(told)
})

it('forms each request as the server reads it', async () => {
  const { request, sales } = serverThat(async () => ({ data: { results: ['note'] } }))
  await sales.addCustomer2SaleApi({})
  await sales.deletePayment4SalesApi({ payment_id: 'Sale on credit' })
  await sales.deleteSaleByIdApi(7)
  expect(await sales.getNotesApi()).toEqual(['note'])
  expect(request.mock.calls.slice(0, 3)).toEqual([
    [{ method: 'POST', url: '/sales/addCustomer2SaleRestApi', data: {} }],
    [{ method: 'GET', url: '/sales/delete_paymentRestApi', params: { payment_id: 'Sale on credit' }, writes: true }],
    [{ method: 'DELETE', url: '/sales/deleteSale', data: { sale_id: 7 } }]
  ])
})
