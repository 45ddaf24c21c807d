/*
 * Checks the report service against a few stored sales, purchases and returns whose totals can be
 * worked out by hand. One replica is filled before the tests and shared by them, with people and
 * taxes answered by spies, so a test that changes the configuration has to restore it. The tests
 * go from chart series and summary tables to detailed lists and rows for files. Those at the end
 * open replicas of their own, for data that would upset the shared totals.
 */
import { beforeAll, describe, expect, it, onTestFinished, vi } from 'vitest'
import {
  DAY_MS,
  flat,
  MARCH_5,
  storedPurchase,
  storedPurchaseReturn,
  storedSale,
  storedSaleReturn,
  TEA,
  TEA_BOUGHT
} from '../../test/harness/storedTransactions'
import { deviceWith, openReplica } from '../../test/harness/transactionsDevice'
import type { Services } from '../core/services'
import { PURCHASE_LINE, SALE_LINE } from '../transactions/documents/fieldOrders'
import type { DetailedReportResult, ReportTotals } from './builders/reportRecords'
import type { ReportDataSvc } from './reportDataSvc'

const gst = (Total: number) => ({ CGST: Total / 2, SGST: Total / 2, Total })
/**
 * A pack sells at 100 with 18% tax and costs 70, so two come to 200, 36 of tax, 236 in total and
 * 140 of cost.
 */
const tea = (count: number) => ({
  quantity: count,
  subtotal: 100 * count,
  total: 118 * count,
  taxes: gst(18 * count),
  cost: 70 * count
})
/**
 * Holds the same amounts under the names that documents use and those that lines use. The profit
 * of 30 a pack makes 60 for two, while the first sale below stores 55, so a total shows which of
 * the two was added up.
 */
const teaLine = (count: number) =>
  flat(SALE_LINE, {
    ...TEA,
    ...tea(count),
    quantity_purchased: count,
    subTotal: 100 * count,
    profit: 30 * count,
    discount_percent: 10
  })
/** Without taxes, and with names that plain records trip over. */
const oddLine = flat(SALE_LINE, {
  name: 'constructor',
  category: '2024',
  quantity_purchased: 1.5,
  subTotal: 99.2,
  total: 99.2,
  cost: 50,
  profit: 40,
  discount_percent: 12.5
})
/**
 * A pack is bought at 70 with 12.60 of tax, which is 18%, and so for 82.60.
 */
const bought = (count: number) => ({
  supplier_id: 7,
  supplier: 'Hill Farms',
  quantity: count,
  subtotal: 70 * count,
  taxes: gst(12.6 * count)
})
const boughtLine = (count: number) =>
  flat(PURCHASE_LINE, {
    ...TEA_BOUGHT,
    ...bought(count),
    quantity_purchased: count,
    subTotal: 70 * count,
    total: 82.6 * count
  })
const anna = { customer_id: 12, customer: 'Anna Rao' }
const cash = (payment_amount: number, more = {}) => ({ payment_type: 'Cash', payment_amount, ...more })

const DOCUMENTS = [
  storedSale(
    1,
    {
      ...tea(2),
      sale_time: MARCH_5,
      profit: 55,
      employee_id: 'admin',
      wcInfo: { name: 'Ravi' },
      discount: 4,
      taxDetailed: { 18: { taxable: 200, CGST: 18 } }
    },
    { lines: [teaLine(2)], payments: [cash(300, { returnAmt: 64 })], mods: [1] }
  ),
  storedSale(
    2,
    {
      ...anna,
      sale_time: MARCH_5 + 1,
      employee_id: '1001',
      quantity: 1.5,
      subtotal: 99.2,
      total: 99.2,
      round_off_method: 'upward',
      cost: 50,
      profit: 49.2,
      deliveryCharge: 5
    },
    {
      lines: [oddLine],
      payments: [
        { payment_type: 'Sale on credit', payment_amount: '100' as never },
        cash(20, { dp: 'saleCredit', date: MARCH_5 + 2 * DAY_MS })
      ]
    }
  ),
  storedSale(
    3,
    { ...anna, ...tea(2), sale_time: MARCH_5 + 2, employee_id: 'admin' },
    { lines: [teaLine(2)], payments: [cash(236)], bRejected: true }
  ),
  storedSaleReturn(
    1,
    { ...anna, ...tea(1), time: MARCH_5 + DAY_MS, profit: 30, employee_id: 'admin', deliveryCharge: 2 },
    { lines: [teaLine(1)], payments: [cash(118)] }
  ),
  storedPurchase(
    1,
    { ...bought(10), receiving_time: MARCH_5, total: 825.6, round_off_method: 'upward', checkNo: '77' },
    {
      lines: [boughtLine(10)],
      payments: [
        { payment_type: 'Cheque', payment_amount: 26 },
        { payment_type: 'Purchase On Credit', payment_amount: 800 }
      ]
    }
  ),
  storedPurchaseReturn(1, { ...bought(1), time: MARCH_5 + DAY_MS, total: 82.6 }, { lines: [boughtLine(1)] }),
  { _id: 'customer_12', credit_balance: 80.004 }
]

/**
 * The second person's number is a time. Her record has no other, and the list of visitors further
 * down has to find her within a period.
 */
const CUSTOMERS = [
  { person_id: 12, first_name: 'Anna', last_name: 'Rao', company_name: 'Acme' },
  { person_id: MARCH_5, first_name: 'Meera', spreadMedium: 'newsPaper', otpVerified: true, visitors: '2' }
]

let services: Services
let reports: ReportDataSvc

beforeAll(async () => {
  services = deviceWith(await openReplica(DOCUMENTS))
  services.appState.mergedConfigurationsData = {
    numberFormat: { decimalDigits: 2 },
    reportSettings: { inputRandeMthd: 'byDate' },
    invoiceDefaultCheckpoint: { prefix: 'INV', sReturnPrefix: 'SR', recPrefix: 'PUR' }
  }
  const { AppSettingDataSvc, customerDataSvc, employeeDataSvc } = services
  vi.spyOn(customerDataSvc, 'getAllCustomers').mockReturnValue(CUSTOMERS as never)
  vi.spyOn(customerDataSvc, 'getCustomerById').mockImplementation(
    id => CUSTOMERS.find(one => one.person_id === id) as never
  )
  // Only "admin" has a name. The employee 1001 is unknown, so reports show the bare number.
  vi.spyOn(employeeDataSvc, 'getEmployeeByName').mockImplementation(name =>
    name === 'admin' ? ({ first_name: 'Ada', last_name: 'Min' } as never) : undefined
  )
  // No stored sale has VAT, so its column must show 0. The tax named "total" must not overwrite
  // the total of a row, which stays 236 for the first sale.
  vi.spyOn(AppSettingDataSvc, 'getAllTaxes').mockReturnValue([
    { name: 'GST' },
    { name: 'VAT' },
    { name: 'total' }
  ] as never)
  reports = services.reportDataSvc
})

/** Subtotal, tax, total, cost and profit. */
const line = ({ subtotal, tax, total, cost, profit }: ReportTotals) =>
  [subtotal, tax, total, cost, profit].join(' ').trim()
/**
 * Detailed reports keep their rows under one of two names. In the summary reports `summary_data`
 * holds the totals instead, so this doesn't suit them.
 */
const rowsOf = ({ summ_data, summary_data }: DetailedReportResult) => summ_data ?? summary_data!

// The profits differ by source: 79.20 is subtotal less cost, 199.20 - 120, while 70.00 adds up the
// lines, 60 + 40 - 30. Cash is 300 less 64 of change, plus 20, less 118 paid back, which makes
// 138. The total of 224.20 for taxes is 217.20 with the delivery charges of 5 and 2. One sale and
// one return at 10% cancel out to a count of 0.
it.each([
  ['SaleRep', 'all', '2026-03-05=336 2026-03-06=-118', '199.20 18.00 218.00 120.00 79.20'],
  ['CatGraphRep', 'all', '2024=99.2 Drinks=118', '199.20 18.00 217.20 120.00 70.00'],
  ['CustomerRep', 'all', 'Acme=-18', '-0.80 -18.00 -18.00 -20.00 19.20'],
  ['EmployeeRep', 'all', '1001=100 Ada Min=118', '199.20 18.00 218.00 120.00 79.20'],
  ['DiscountRep', 'all', '10%=0 12.5%=1', '199.20 18.00 217.20 120.00 70.00'],
  ['ItemRep', 'all', 'Green tea, 250 g=118 constructor=99.2', '199.20 18.00 217.20 120.00 70.00'],
  ['TaxRep', 'all', 'CGST-9%=9 SGST-9%=9', '199.20 18.00 224.20 120.00 79.20'],
  ['PaymentRep', 'all', 'Cash=138 Sale on credit=100', '199.20 18.00 217.20 120.00 79.20'],
  ['PaymentRep', 'sales', 'Cash=256 Sale on credit=100', '299.20 36.00 335.20 190.00 109.20'],
  ['PaymentRep', 'returns', 'Cash=118', '100.00 18.00 118.00 70.00 30.00']
] as const)('%s of %s', async (report, sale_type, series, totals) => {
  const { lab, val, summary_data } = await reports[report]({ sale_type })
  expect(lab.map((label, place) => `${label}=${val[place]}`).join(' ')).toBe(series)
  expect(line(summary_data)).toBe(totals)
})

// Here 74.20 is a third profit, that stored with the documents: 55 + 49.20 - 30. A period that
// ends before it starts gives no rows and zeros, not an error. The first row of the tax table
// totals 111: 100 of subtotal, 9 of tax and the 2 of delivery from the return.
it.each([
  [
    'SaleSumRep',
    {},
    [
      { date: '2026-03-05', quantity: 3.5, total: 336, profit: 104.2 },
      { total: -118, deliveryCharge: 2 }
    ],
    '199.20 18.00 218.00 120.00 74.20'
  ],
  ['SaleSumRep', { sale_type: 'returns' }, [{ total: 118 }], '100.00 18.00 118.00 70.00 30.00'],
  ['SaleSumRep', { start_date: MARCH_5 + DAY_MS, end_date: MARCH_5 }, [], '0.00 0.00 0.00 0.00 0.00'],
  [
    'CatSumRep',
    {},
    [
      { category: '2024', quantity: 1.5 },
      { category: 'Drinks', tax: 18 }
    ],
    '199.20 18.00 217.20 120.00 70.00'
  ],
  ['CustSumRep', { sale_type: 'sales' }, [{ customer: 'Acme', total: 100 }], '99.20 0.00 100.00 50.00 49.20'],
  ['EmpSumRep', {}, [{ employee: '1001' }, { employee: 'Ada Min', profit: 25 }], '199.20 18.00 218.00 120.00 74.20'],
  ['DisSumRep', { sale_type: 'returns' }, [{ discount: '10%', count: 1 }], '100.00 18.00 118.00 70.00 30.00'],
  [
    'ItemSumRep',
    {},
    [
      { quantity: 1, taxP: 18, taxes: { CGST: 9, IGST: 0, Total: 18 } },
      { item: 'constructor', tax: 0 }
    ],
    '199.20 18.00 217.20 120.00 79.20'
  ],
  [
    'ItemSumRep',
    { start_date: MARCH_5 + DAY_MS, groupBy: 'hsn' },
    [{ item: '0902', quantity: -1, taxP: 18 }],
    '-100.00 -18.00 -118.00 -70.00 -30.00'
  ],
  ['ItemSumRep', { sale_type: 'purchases' }, [{ quantity: 10, profit: 0 }], '700.00 126.00 826.00 0.00 0.00'],
  [
    'PaymentSumRep',
    {},
    [{ payment: 'Cash', quantity: 3, amount: 138 }, { amount: 100 }],
    '199.20 18.00 217.20 120.00 79.20'
  ],
  [
    'TaxSumRep',
    {},
    [{ percent: 'CGST-9%', subtotal: 100, tax: 9, total: 111 }, { quantity: 1 }],
    '199.20 18.00 224.20 120.00 70.00'
  ],
  ['PurTaxSumRep', {}, [{ quantity: 9, subtotal: 630, total: 686.7 }, { tax: 56.7 }], '630.00 113.40 743.40 0.00 0.00']
] as const)('%s of %j', async (report, parameters, rows, totals) => {
  const { data, summary_data } = await reports[report](parameters)
  expect(data).toMatchObject(rows)
  expect(line(summary_data)).toBe(totals)
})

// With no decimals in the shop's format, 299.20 would become 299 if the present setting were used
// for bills stored under the old one.
it('counts an old bill in its own decimals after the shop has given them up', async () => {
  const format = services.appState.mergedConfigurationsData!.numberFormat!
  // Registered before the change, so that the shared configuration is restored even when the
  // expectation fails.
  onTestFinished(() => void (format.decimalDigits = 2))
  format.decimalDigits = 0
  expect((await reports.SaleSumRep({ sale_type: 'sales' })).data).toMatchObject([{ subtotal: 299.2, cost: 190 }])
})

describe('row by row', () => {
  // The rejected sale would add 236 to the total of 218. The return shows "---" as its profit, yet
  // its 30 is taken off in the 74.20.
  it('lists a rejected sale without counting it, and counts the profit that a return does not show', async () => {
    const result = await reports.SaleDetRep({ start_date: MARCH_5 })
    expect(result.summ_data).toMatchObject([
      {
        sale_id: 'INV1',
        customer: 'Ravi',
        quantity: '2',
        payment_type: 'Cash 300',
        bReturned: true,
        CGST: 18,
        VAT: 0,
        total: 236
      },
      { quantity: '1.50', total: 100, tax: 0 },
      { bReject: true, total: 236 },
      { sale_id: 'SR1', _id: 'saleReturn_1', total: 118, profit: '---' }
    ])
    expect(line(result.overall_summary_data)).toBe('199.20 18.00 218.00 120.00 74.20')
    expect(result).toMatchObject({
      subtitle: '2026-03-05-',
      overall_summary_data: { totalDiscount: '4.00', taxes: { CGST: 9, CESS: 0, Total: 18 } },
      taxPercentFilter: { 18: [{ CGST: 18, 'Sale Id': 'INV1', Date: '2026-03-05', 'Sub Total': 200 }] }
    })
  })

  // The purchase is stored with 825.60 and rounded upward to 826; less the return of 82.60 that
  // leaves 743.40. The employee's list has two rows, without the rejected sale, and a profit of 55
  // - 30 = 25. A customer who isn't known gets a plain title and an empty report.
  it.each([
    [
      'RecDetRep',
      {},
      'Detailed Receivings Report',
      [{ recId: 'REC 1', total: 825.6, tot: 826 }, { recId: 'RECR 1' }],
      '630.00 113.40 743.40'
    ],
    [
      'EmpDetRep',
      { employee: { name: 'admin', first_name: 'Ada' } },
      'Ada Report',
      [{ cust: 'Ravi' }, { saleId: 'SR1', profit: 30 }],
      '100.00 18.00 118.00 70.00 25.00'
    ],
    [
      'CustDetRep',
      { selectedCustomer: 12, start_date: new Date(1976, 0, 1) },
      'Acme Anna Rao Report',
      [{ tot: 100 }, { tot: 118 }],
      '-0.80 -18.00 -18.00 -20.00 19.20'
    ],
    ['CustDetRep', { selectedCustomer: 13 }, 'Report', [], '0.00 0.00 0.00 0.00 0.00']
  ] as const)('%s of %j', async (report, parameters, title, rows, totals) => {
    const result = (await reports[report](parameters)) as DetailedReportResult
    expect([result.title, rowsOf(result), line(result.overall_summary_data)]).toMatchObject([title, rows, totals])
  })

  // The rejection is the text itself and not an Error, so `toBe` compares it directly.
  it("refuses a customer's report without a customer", () =>
    expect(reports.CustDetRep({})).rejects.toBe('Please choose a customer.'))

  // Both bounds are the same midnight, so the visitor is found only if the end is moved to the end
  // of that day. The stored "2" must come out as a number and the flag as "YES".
  it('lists the visitors of the whole last day', async () => {
    const morning = new Date(2026, 2, 5)
    expect(
      await reports.CustDetRep({ sale_type: 'otpVerified', start_date: morning, end_date: morning })
    ).toMatchObject([
      { name: 'Meera', otpVerified: 'YES', visitors: 2, spreadMedium: 'Newspaper', end_date: '2026-03-05' }
    ])
  })

  // The stored totals aren't used: 10% off 200 leaves 180, and 18% tax on that makes 212.40, where
  // the document has 236. The third entry is already the return, so the rejected sale is left out.
  // The numbers have prefixes other than the configured ones.
  it('works out the history from the lines', async () => {
    const [sale, , back] = await reports.salesHistory({})
    expect(sale).toMatchObject({
      sale_id: 'POS 1',
      employee: 'Ada Min',
      customer: '',
      sub: '180.00',
      discount: '20.00',
      total: '212.40'
    })
    expect(back).toMatchObject({ sale_id: 'POSR 1', customer: 'Anna Rao', quantity: '1' })
  })

  // Type 1 stands for sales and 2 for returns; without a type both come. The rejected sale is in
  // none of the lists.
  it.each([
    [{}, ['INV1', 'INV2', 'POSR 1']],
    [{ type: 1 }, ['INV1', 'INV2']],
    [{ docType: 'receiving', type: 2 }, ['RECR 1']]
  ])('lists the transactions of %j', async (query, numbers) => {
    expect((await services.saleRecvHelper.getTransDetails(query)).map(({ num }) => num)).toEqual(numbers)
  })
})

describe('for files', () => {
  // Of the 100 on credit 20 has been paid, so 80 is due, and the customer's stored balance of
  // 80.004 is rounded to 80. The first payment shares the row of the sale; a further one gets its
  // own row with an empty id and a date in another format.
  it('gives what is due on a sale, a row for each payment', async () => {
    const rows = rowsOf(await reports.OutStandingDetRep({}, 'customer')!)
    expect(rows[0].payment_type).toBe('Sale on credit:100( Date:2026-03-05 )Cash:20( Date:2026-03-07 )')
    expect(reports.formatOutstandCustomerReport(rows)).toMatchObject([
      {
        'Sale Id': 'INV2',
        'Sale On Credit': 100,
        'Due Amount': 80,
        'Total Receivable Amount': 80,
        'Payment Date': '2026-03-05'
      },
      { 'Sale Id': '', 'Payment Amount': 20, 'Payment Date': '07-03-2026' }
    ])
    // An unknown kind gives undefined at once, not a promise, so a caller has to check before
    // waiting for it.
    expect(reports.OutStandingDetRep({}, 'other')).toBeUndefined()
  })

  // No record of supplier 7 is stored, so the payable amount falls back to 0. The 800 due is the
  // part bought on credit; the cheque of 26 covers the rest of 826.
  it('gives what is due on a purchase, also of a supplier who is gone', async () => {
    const rows = rowsOf(await reports.OutStandingDetRep({}, 'supplier')!)
    expect(rows[0].payment_type).toContain('Cheque:26( Date:2026-03-05 )(Cheque No :77)')
    expect(reports.formatOutstandSupplierReport(rows)[0]).toMatchObject({
      'Purchase ID': 'PUR1',
      'Amount Due': 800,
      'Total Payable Amount': 0
    })
  })

  it('flattens the rows of purchases and sales', async () => {
    const [purchase] = reports.formatReceivingsExportData(rowsOf(await reports.RecDetRep({})))
    expect(purchase).toMatchObject({
      supplier: 'Hill Farms',
      total: 826,
      payments: 'Cheque - 26,Purchase On Credit - 800'
    })
    // The two lists belong together by place: the field `sub` leaves the row and its value comes
    // back at the end as `subtotal`.
    const [sale] = reports.formatSalesExportData(rowsOf(await reports.SaleDetRep({})), ['sub'], ['subtotal'])
    expect([sale.taxes, Object.entries(sale).at(-1)]).toEqual(['CGST - 18,SGST - 18,Total - 36', ['subtotal', 200]])
    expect(['sub', 'tax', 'details', 'tot'].filter(name => name in purchase || name in sale)).toEqual([])
  })

  // A phone with two units fills two rows, with its name only on the first. An IMEI number that a
  // unit lacks shows as "---", while an item without units keeps one row with empty fields.
  it('gives each numbered unit a row', () => {
    const units = [
      { serialnumber: 'S1', imeiNumbers: ['1', '2'] },
      { serialnumber: 'S2', imeiNumbers: [] }
    ]
    expect(
      reports.uniqueDetailsData([
        { name: 'Phone', uniqueDetails: units },
        { name: 'Tea', uniqueDetails: [] }
      ])
    ).toMatchObject([
      { name: 'Phone', 'Serial No': 'S1', IMEI2: '2', IMEI3: '---' },
      { name: '', 'Serial No': 'S2' },
      { name: 'Tea', 'Serial No': '', IMEI1: '' }
    ])
  })
})

// A lookup by the beginning of the name "till" would also find "till-1" and list its sale of 236.
it("keeps an employee's sales apart from those of a name that begins alike", async () => {
  const documents = ['till', 'till-1'].map((employee_id, place) =>
    storedSale(place + 1, { ...tea(place + 1), sale_time: MARCH_5, employee_id }, {})
  )
  const { reportDataSvc } = deviceWith(await openReplica(documents))
  const allTime = { start_date: new Date(1976, 0, 1), employee: { name: 'till' } }
  expect(rowsOf(await reportDataSvc.EmpDetRep(allTime))).toMatchObject([{ total: 118 }])
})

// The user name now belongs to someone employed since just after the first sale. That sale stays
// with the name stored in it. The other two go to the present employee, even the one with a
// misspelt name, which makes 2 + 3 = 5 packs and two rows in the detailed list.
it('counts nothing for a new employee of what was sold by one who had the same user name', async () => {
  const sale = (id: number, employee: string, sale_time: number) =>
    storedSale(id, { ...tea(id), employee_id: 'till', employee, sale_time }, {})
  const documents = [sale(1, 'Ravi Old', MARCH_5), sale(2, 'Rvai New', MARCH_5 + 2), sale(3, 'Ravi New', MARCH_5 + 3)]
  const { employeeDataSvc, reportDataSvc } = deviceWith(await openReplica(documents))
  const present = { name: 'till', first_name: 'Ravi', last_name: 'New', since: MARCH_5 + 1 }
  vi.spyOn(employeeDataSvc, 'getEmployeeByName').mockReturnValue(present as never)
  const allTime = { start_date: new Date(1976, 0, 1) }
  expect((await reportDataSvc.EmpSumRep(allTime)).data).toMatchObject([
    { employee: 'Ravi Old', quantity: 1 },
    { employee: 'Ravi New', quantity: 5 }
  ])
  expect(rowsOf(await reportDataSvc.EmpDetRep({ ...allTime, employee: present }))).toHaveLength(2)
})

// An aborted run rejects with the very reason given to the signal, so a caller can tell it from a
// failure. Payments that are no valid JSON end the whole report with a message; the sale isn't
// silently skipped.
it('ends a run that nobody waits for, and tells of a damaged sale', async () => {
  await expect(reports.SaleSumRep({}, { signal: AbortSignal.abort('left') })).rejects.toBe('left')
  const damaged = deviceWith(await openReplica([{ ...DOCUMENTS[0], payments: '{' }]))
  await expect(damaged.reportDataSvc.SaleSumRep({})).rejects.toBe('Please check input From/To/Type')
})
