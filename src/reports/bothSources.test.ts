/**
 * Figures come from the device's copy, or from the shop's own database while that copy is behind. The copy gives whole
 * documents, and the shop's database the rows of its views.
 */
import dayjs from 'dayjs'
import { beforeAll, expect, it, vi } from 'vitest'
import { noteFault } from '../../test/harness/faults'
import { serverForTests, signedInDevice } from '../../test/harness/openScreen'
import { HONEST_ANNA, SALT, SMALL_SHOP, TEA } from '../../test/harness/testShop'
import { signIn } from '../../test/harness/testClient'
import { SUPPLIER, tradeAt, type Trade } from '../../test/harness/trade'
import type { Services } from '../core/services'

const PIECE = 1
const [SALE_CREDIT, PURCHASE_CREDIT] = ['Sale on credit', 'Purchase On Credit']
const paid = (payment_amount: number, payment_type = 'Cash') => ({ payment_type, payment_amount })
const LAST_MONTH = dayjs().subtract(1, 'month').valueOf()
const oneOfLine = (line: number) => [{ line, quantity: 1, unitId: PIECE }]

const shop = serverForTests({ ...SMALL_SHOP, plain: noteFault })
let services: Services

/** Returns on credit, in cash and with change; paid debts; changed and rejected bills. */
async function tradeForAWhile({ buy, done, sell }: Trade): Promise<void> {
  const giveBack = (module: string, parentId: number, total: number, payments: object[]) =>
    done('post', `${module}/completeReturn`, { parentId, items: oneOfLine(1), total, payments, comment: 'Torn' })
  const goods = [
    { item: TEA, quantity: 3 },
    { item: SALT, quantity: 2 }
  ]
  const sold = () => goods.map(line => ({ ...line }))
  await sell({ lines: sold(), person: HONEST_ANNA, credit: 200, time: LAST_MONTH })
  for (const credit of [100, 0, 30]) await sell({ lines: sold(), person: HONEST_ANNA, credit })
  await sell({ lines: sold(), discount: { value: 10, bPercent: true } })
  await giveBack('sales', 1, 118, [paid(118, SALE_CREDIT)])
  await giveBack('sales', 2, 118, [paid(60, SALE_CREDIT), paid(100)])
  await giveBack('sales', 5, 106.2, [paid(500)])
  const settled = { customerId: HONEST_ANNA, payments: { Cash: 50 }, pendingTransactions: [{ sale_id: 1 }] }
  await done('post', 'sales/makeCustomerCreditPayment', settled)
  await done('put', 'sales/initSalesEdit', { saleId: 3 })
  await done('post', 'sales/additemRestApi', { item: SALT })
  await done('post', 'sales/add_paymentRestApi', paidIn(100))
  await done('post', 'sales/completeSaleRestApi', { saleIdToEdit: 3 })

  for (const credit of [150, 0] as const) await buy({ lines: [{ item: TEA, quantity: 5 }], person: SUPPLIER, credit })
  await giveBack('receivings', 1, 50, [paid(50, PURCHASE_CREDIT)])
  const debt = { supplierId: SUPPLIER, payments: { Cheque: 20 }, pendingTransactions: [{ receiving_id: 1 }] }
  await done('post', 'receivings/makeCreditPaymentForSupplierApi', debt)
  await done('put', 'receivings/initEditPurchase', { receivingId: 2 })
  await done('put', 'receivings/additem2ReceivingsRestApi', { item: SALT })
  await done('post', 'receivings/add_paymentRestApi', paidIn(100))
  await done('put', 'receivings/completeReceiveRestApi', { purchaseIdToEdit: 2 })
}

const paidIn = (amount_tendered: number) => ({ payment_type: 'Cash', amount_tendered })

beforeAll(async () => {
  const { server } = shop
  const credit = { allow_credit: 'Allow', credit_limit: 10_000, credit_balance: 0 }
  await server.databases.maindb.put({ _id: `supplier_${SUPPLIER}`, person_id: SUPPLIER, first_name: 'Sam', ...credit })
  await tradeForAWhile(await tradeAt(server))
  await (
    await signIn(server)
  )('put', 'sales/rejectSale', { saleId: 4 })
  services = (await signedInDevice({ shop, isShared: true })).services
  return () => services.appLifetime.stop()
})

type Figures = (services: Services) => Promise<unknown> | undefined

const REPORTS = [
  ...(['SaleRep', 'CatGraphRep', 'CustomerRep', 'EmployeeRep', 'DiscountRep', 'ItemRep'] as const),
  ...(['PaymentRep', 'TaxRep', 'SaleSumRep', 'CatSumRep', 'CustSumRep', 'EmpSumRep', 'DisSumRep'] as const),
  ...(['ItemSumRep', 'PaymentSumRep', 'TaxSumRep', 'PurTaxSumRep', 'SaleDetRep', 'RecDetRep'] as const),
  ...(['salesHistory', 'InventorySumRep'] as const)
]

const FIGURES: Record<string, Figures> = {
  ...Object.fromEntries(REPORTS.map((name): [string, Figures] => [name, one => one.reportDataSvc[name]({})])),
  EmpDetRep: ({ reportDataSvc }) => reportDataSvc.EmpDetRep({ employee: { name: 'admin' } }),
  CustDetRep: ({ reportDataSvc }) => reportDataSvc.CustDetRep({ selectedCustomer: HONEST_ANNA }),
  'outstanding sales': ({ reportDataSvc }) => reportDataSvc.OutStandingDetRep({}, 'customer'),
  'outstanding purchases': ({ reportDataSvc }) => reportDataSvc.OutStandingDetRep({}, 'supplier'),
  'what all customers owe': ({ paymentsQuerySvc }) => paymentsQuerySvc.getAllPendingPayments(),
  'what all suppliers are owed': ({ paymentsQuerySvc }) => paymentsQuerySvc.getAllSupplierPendingPayments(),
  'what one customer owes': ({ paymentsQuerySvc }) => paymentsQuerySvc.getPendingPaymentsByCustomer(HONEST_ANNA),
  'what one supplier is owed': ({ paymentsQuerySvc }) => paymentsQuerySvc.getPendingPaymentsForSupplier(SUPPLIER)
}

async function read(source: 'getThisLocalPouchDB' | 'getThisRemotePouchDB', figures: Figures): Promise<object> {
  const { tendrikPouchSvc } = services
  vi.spyOn(tendrikPouchSvc, 'getThisDBForReports').mockImplementation(async name => tendrikPouchSvc[source](name))
  const result = await figures(services)
  return result instanceof Map ? [...(result as Map<unknown, unknown>)] : (result as object)
}

it.each(Object.entries(FIGURES))('gives the same for %s', async (_name, figures) => {
  const ofRows = await read('getThisRemotePouchDB', figures)
  expect(await read('getThisLocalPouchDB', figures)).toMatchObject(ofRows)
})

it('comes to the balance that the store server keeps for each person', async () => {
  const { getAllPendingPayments, getAllSupplierPendingPayments } = services.paymentsQuerySvc
  const balanceOf = async (id: string) =>
    (await shop.server.databases.maindb.get<{ credit_balance: number }>(id)).credit_balance
  // Anna came with an old debt of 100.
  expect((await getAllPendingPayments()).get(HONEST_ANNA)?.pendingAmount).toBe(
    (await balanceOf(`customer_${HONEST_ANNA}`)) - 100
  )
  expect((await getAllSupplierPendingPayments()).get(SUPPLIER)?.pendingAmount).toBe(
    await balanceOf(`supplier_${SUPPLIER}`)
  )
})

it.each(['getThisLocalPouchDB', 'getThisRemotePouchDB'] as const)(
  'counts what is paid for an old debt on the day of the payment (%s)',
  async source => {
    const report = await read(source, one => one.reportDataSvc.PaymentSumRep({ end_date: LAST_MONTH }))
    expect(report).toMatchObject({
      data: [
        { payment: 'Sale on credit', amount: 200 },
        { payment: 'Cash', amount: 194 }
      ]
    })
  }
)
