/*
 * Checks how report queries become a view with a key range, and what a replica filled with samples
 * then gives back. The first three tests call `salesView` and `purchasesView` alone, without a
 * database. The next two go through the query services, where the order of calls matters: the
 * sales service keeps `isDetailRep` between calls, and a list call clears `OutStanding` on the
 * query it was given. The last two check plain text work, a sale packed into one line and the
 * numbers shown to people.
 */
import { expect, it, vi } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'
import { flatSaleRow } from './flatSaleRow'
import { DAY_MS, MARCH_5, storedSamples } from '../../test/harness/storedTransactions'
import { deviceWith, openReplica } from '../../test/harness/transactionsDevice'
import { purchasesView, salesView, type PurchaseQuery, type SalesQuery } from './viewChoice'

const T = MARCH_5

// Without a start the range begins at 1, and without an end it closes at 'z', which lies behind
// all times because numbers sort before texts. Filters make the key a text: customer 12 and
// "cashier" put '12-cashier-' before the time, and 'z' sorts after its digits. Empty texts count
// as no filter.
it.each<[SalesQuery, string, number | string, number | string]>([
  [{ sale_type: 'all' }, 'all_time', 1, 'z'],
  [{ start_date: '', end_date: T }, 'all_time', 1, T],
  [{ sale_type: 'sales', employee: { name: '' }, selectedCustomer: '' }, 'all_sale_time', 1, 'z'],
  [
    { sale_type: 'Returns', employee: { name: 'cashier' }, selectedCustomer: 12, start_date: T },
    'all_sale_return_employee_customer_time',
    `12-cashier-${T}`,
    '12-cashier-z'
  ],
  [{ sale_type: 'sales', OutStanding: true, start_date: String(T) }, 'all_trans_with_salesOnCredit', T, 'z']
])('asks for the sales of %j in %s', (query, view, startkey, endkey) => {
  expect(salesView(query)).toEqual({ view, range: { startkey, endkey } })
})

// Supplier 0 counts as none, so the view has no supplier part and the range starts at a plain 1.
it.each<[PurchaseQuery, string, number | string]>([
  [{ sale_type: 'purchases', selectedSupplier: 7, start_date: T }, 'all_recv_supplier_time', `7-${T}`],
  [{ sale_type: 'purchase returns', selectedSupplier: 0 }, 'all_recv_return_time', 1],
  [{ sale_type: 'requisitions' }, 'all_time', 1],
  [{ OutStanding: true }, 'all_trans_with_purchaseOnCredit', 1]
])('asks for the purchases of %j in %s', (query, view, startkey) => {
  expect(purchasesView(query)).toMatchObject({ view, range: { startkey } })
})

it('covers whole days in shops that report by dates', () => {
  const settings = { reportSettings: { inputRandeMthd: 'byDate' } }
  // From local midnight to the last ms before the next one, as both bounds are widened to the
  // edges of their days.
  const day = { startkey: new Date(2026, 2, 5).getTime(), endkey: new Date(2026, 2, 6).getTime() - 1 }
  expect(salesView({ start_date: '2026-03-05', end_date: new Date(T) }, settings).range).toEqual(day)
})

it('gives sales and purchases of a period, and those with credit once', async () => {
  const { recQuerySvc, salesQuerySvc } = deviceWith(await openReplica(storedSamples()))
  const query: SalesQuery = { selectedCustomer: 12, start_date: T, end_date: T + 4 * DAY_MS }
  const idsOf = async (query: SalesQuery, bCreditPayment?: boolean) =>
    (await salesQuerySvc.getSalesDetails(query, bCreditPayment)).map(doc => doc._id)

  expect(await idsOf(query)).toEqual(['sale_2', 'sale_3', 'sale_5'])
  expect(await idsOf({ ...query, isDetailRep: true })).toEqual(['sale_2', 'sale_3', 'sale_4', 'sale_5'])
  // Keys here are run and invoice, so '1_4' is invoice 4 of run 1. `isDetailRep` is still true
  // from the call before.
  expect(await salesQuerySvc.getViewDocs({ key: '1_4' }, 'invoiceNumber_checkPoint')).toHaveLength(1)
  expect(await salesQuerySvc.queryDocById('sale_1')).toMatchObject({
    sale_id: 1,
    sales_info: { wcInfo: { name: 'Ravi' } }
  })
  // Only a later payment falls this late; its record has no `_id`.
  expect(await idsOf({ start_date: T + 9 * DAY_MS }, true)).toEqual([undefined])

  const outstanding: SalesQuery = { OutStanding: true }
  // Both calls must share one object: the first picks the credit view and then clears
  // `OutStanding`, so the second lists all sales, 6 instead of 5.
  expect([await idsOf(outstanding), await idsOf(outstanding)].map(ids => ids.length)).toEqual([5, 6])
  expect(await recQuerySvc.getReceivingsDetails({ selectedSupplier: 7 })).toHaveLength(2)
})

it('tells in words that sales can’t be read, and why purchases can’t', async () => {
  const replica = await openReplica([])
  const { loggerSvc, recQuerySvc, salesQuerySvc } = deviceWith(replica)
  const logged = vi.spyOn(loggerSvc, 'error').mockReturnValue()
  // The index reads the replica through `changes`, so this failure reaches both services.
  vi.spyOn(replica, 'changes').mockRejectedValue(new Error('disk'))
  // Sales reject with a bare text, hence `toBe`; purchases pass on the Error itself, hence
  // `toThrow`.
  await expect(salesQuerySvc.getSalesDetails({})).rejects.toBe('Please check input From/To/Type')
  await expect(recQuerySvc.getReceivingsDetails({})).rejects.toThrow('disk')
  expect(logged).toHaveBeenCalledWith('Sales Query::Query Failure')
})

it('reads the short form of sales', () => {
  const head = 'INV;9;sale_15;1;100;anna;12;;2;200;0;236;140;60;5.5;TRUE;0;1;'
  const row = {
    _id: 'sale_15',
    id: 15,
    sale_id: 'INV9',
    total: '236',
    deliveryCharge: 5.5,
    bHomeDelivery: true,
    bRejected: false,
    bReturned: true,
    taxDetailed: {}
  }
  // A tax named twice is added up: CGST 18 and 1 give 19, while taxes not named are 0.
  expect(flatSaleRow(`${head};CGST;18;SGST;18;CGST;1;;payments;Cash;200;;Card;36`)).toMatchObject({
    ...row,
    taxes: { CGST: 19, SGST: 18, IGST: 0, CESS: 0 },
    payments: [
      { payment_type: 'Cash', payment_amount: '200' },
      { payment_type: 'Card', payment_amount: '36' }
    ]
  })
  // With `true` the parents' ids and totals stand before the taxes, and the payments are JSON, so
  // amounts stay numbers.
  expect(
    flatSaleRow(`${head};[3];;IGST;36;payments;[{"payment_type":"Cash","payment_amount":236}]`, true)
  ).toMatchObject({
    ...row,
    parentIds: [3],
    parentTotals: [],
    taxes: { IGST: 36 },
    payments: [{ payment_type: 'Cash', payment_amount: 236 }]
  })
})

it('names transactions as people know them', () => {
  const { appState, reportCommon } = createTestServices()
  const { checkIfReturnPrefix, checkIfReturnTrans, getPurchaseId, getSaleId } = reportCommon
  // A `num` of 0 falls back to `sale_id`; without a `sale_id` it is a return.
  expect([
    getSaleId({ num: 0, sale_id: 15 }, 'INV'),
    getSaleId({ num: 9, sale_id: 15 }, 'INV'),
    getSaleId({ id: 4 }, 'INV', 'SR')
  ]).toEqual(['INV15', 'INV9', 'SR4'])
  expect([
    getPurchaseId({ receiving_id: 3 }, 'PUR', 'PR'),
    getPurchaseId({ id: 3 }, 'PUR', 'PR'),
    getPurchaseId({ id: 3 })
  ]).toEqual(['PUR3', 'PR3', '3'])

  expect([
    checkIfReturnPrefix('POSR'),
    checkIfReturnPrefix('SR'),
    checkIfReturnTrans('POSR4'),
    checkIfReturnTrans('SR4')
  ]).toEqual([true, false, true, false])
  // The empty prefix must be dropped, since every number contains an empty text and INV4 would
  // pass as a return.
  appState.mergedConfigurationsData = {
    invoiceCheckpointValue: [{ sReturnPrefix: '' }, { sReturnPrefix: 'SR' }] as never
  }
  expect([checkIfReturnPrefix('SR'), checkIfReturnTrans('SR4'), checkIfReturnTrans('INV4')]).toEqual([
    true,
    true,
    false
  ])
})
