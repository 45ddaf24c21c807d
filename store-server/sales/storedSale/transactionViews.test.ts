import { afterAll, beforeAll, expect, it } from 'vitest'
import type { StoredDocument } from '../../documents'
import { startStoreServer, type StoreServer } from '../../storeServer'
import { joinFields, PURCHASE_HEADER, SALE_HEADER } from './transactionFields'

const LATER = '1970-01-01T00:00:00.900Z'

interface Transaction {
  time: number
  person?: number
  employee?: string
  pending?: number
  payments?: object[]
  bRejected?: boolean
}

const onCredit = (payment_type: string) => [{ payment_type, payment_amount: 50 }]
const paidLater = { payment_type: 'Cash', payment_amount: 20, dp: 'saleCredit', date: LATER }

const sale = (sale_id: number, { time, person, employee, pending, payments = [], bRejected }: Transaction) => ({
  _id: `sale_${sale_id}`,
  sale_id,
  sale_items: [],
  payments: JSON.stringify(payments),
  bRejected,
  sales_info: joinFields(SALE_HEADER, {
    sale_time: time,
    customer_id: person,
    employee_id: employee,
    pending_amount: pending,
    num: sale_id,
    invoiceCheckpoint: 1
  })
})
const purchase = (receiving_id: number, { time, person, pending, payments = [] }: Transaction) => ({
  _id: `receiving_${receiving_id}`,
  receiving_id,
  receiving_items: [],
  payments: JSON.stringify(payments),
  receivings_info: joinFields(PURCHASE_HEADER, { receiving_time: time, supplier_id: person, pending_amount: pending })
})
const asReturn = (
  type: string,
  {
    sales_info,
    receivings_info,
    time
  }: Partial<ReturnType<typeof sale> & ReturnType<typeof purchase>> & { time: number }
) => ({ _id: `${type}_${time}`, id: time, items: [], payments: '[]', info: sales_info ?? receivings_info })

const transactions = [
  sale(1, {
    time: 100,
    person: 7,
    employee: 'anna',
    pending: 50,
    payments: [...onCredit('Sale on credit'), paidLater]
  }),
  sale(2, { time: 200, employee: 'ravi' }),
  sale(3, {
    time: 300,
    person: 7,
    employee: 'anna',
    pending: 50,
    payments: onCredit('Sale on credit'),
    bRejected: true
  }),
  asReturn('saleReturn', { ...sale(0, { time: 400, person: 7, employee: 'ravi' }), time: 400 }),
  purchase(1, { time: 100, person: 9, pending: 50, payments: onCredit('Purchase On Credit') }),
  asReturn('receivingReturn', { ...purchase(0, { time: 200, person: 9 }), time: 200 })
] as StoredDocument[]

let server: StoreServer
beforeAll(async () => {
  server = await startStoreServer({ data: { maindb: transactions } })
})
afterAll(() => server.close())

it.each([
  ['all_sales_info/all_time', [100, 200, 300, 400]],
  ['all_sales_info/all_sale_time', [100, 200, 300]],
  ['all_sales_info/all_sale_return_time', [400]],
  ['all_sales_info/all_employee_time', ['anna-100', 'anna-300', 'ravi-200', 'ravi-400']],
  ['all_sales_info/all_sale_return_customer_time', ['7-400']],
  ['all_sales_info/all_sale_employee_customer_time', ['0-ravi-200', '7-anna-100', '7-anna-300']],
  ['all_sales_info/all_time_payments', [100, 200, 300, 400, Date.parse(LATER)]],
  ['all_sales_info/all_trans_with_salesOnCredit', [100, 300]],
  ['all_sales_info/invoiceNumber_checkPoint', ['1_1', '1_2', '1_3']],
  ['all_sales_info/all_customer_pending_payments', [7]],
  ['all_receivings_info/all_time', [100, 200]],
  ['all_receivings_info/all_recv_supplier_time', ['9-100']],
  ['all_receivings_info/all_recv_return_time', [200]],
  ['all_receivings_info/all_trans_with_purchaseOnCredit', [100]],
  ['all_receivings_info/all_supplier_pending_payments', [9]]
])('%s lists %j', async (view, keys) => {
  const { rows } = await server.databases.maindb.query(view)
  expect(rows.map(row => row.key as unknown)).toEqual(keys)
  for (const row of rows) expect(JSON.parse(row.value as string)).toHaveLength(6)
})

it('gives a later payment a row of its own, marked as credit', async () => {
  const { rows } = await server.databases.maindb.query('all_sales_info/all_time_payments', { key: Date.parse(LATER) })
  const [id, , lines, payments] = JSON.parse(rows[0].value as string) as [string, string, string, object[]]
  expect([JSON.parse(id), lines, payments]).toEqual([
    { sale_id: 1, bCredit: true },
    '[]',
    [{ payment_type: 'Cash', payment_amount: 20, date: LATER }]
  ])
})
