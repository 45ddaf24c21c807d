// @vitest-environment happy-dom
import { describe, expect, it, onTestFinished, vi } from 'vitest'
import { mountTemplate } from '../../test/harness/mountTemplate'
import { strikeCall } from '../../test/harness/networkFaults'
import { noteFault } from '../../test/harness/faults'
import { openScreen, serverForTests, signedInDevice } from '../../test/harness/openScreen'
import { startOfDay } from '../common/numbers/dates'
import type { Services } from '../core/services'
import { datesOfPreset } from '../transactions/datePresets'
import { paymentsText } from './builders/detailedRows'
import type { ReportsScreen } from './ReportsCntrlr'
import { shownReport } from './screen/shownReport'
import { deviceLayouts } from './table/deviceLayouts'
import { REPORTS } from './table/reportTable'

const shop = serverForTests({ plain: noteFault })
const openMenu = (options = {}) => openScreen<ReportsScreen>('app.detailedrep', { shop, ...options })
const lastWeek = (screen: ReportsScreen) =>
  screen.DateRange.find(({ date }) => Math.floor((Date.now() - +datesOfPreset(date).start_date) / 864e5) === 6)!.date

function run(screen: ReportsScreen, key: string, form = {}): Promise<void> {
  screen.openReportInputModal(key)
  return screen.getThisReport(Object.assign(screen.RepoStruct, { Range: lastWeek(screen) }, form))
}

it('gives the same figures for last week on the device and from the store server, and none is empty', async () => {
  const { screen, services } = await openMenu()
  const week = datesOfPreset(lastWeek(screen))
  for (const { runner, method, flags } of REPORTS.filter(
    ({ flags }) => flags.includes('lowInw') && !flags.includes('showCust')
  )) {
    const fromServer = await services.reportsServerApis[runner]({ ...week, emp: 'manager' })
    const { rows, labels } = shownReport(deviceLayouts['app.catsumrep'], fromServer)
    expect(rows.length + labels.length, runner).toBeGreaterThan(0)
    if (!method) continue
    const employee = flags.includes('showEmp') ? services.employeeDataSvc.getEmployeeByName('manager') : undefined
    expect(services.utilsSvc.clone(await services.reportDataSvc[method]({ ...week, employee })), runner).toEqual(
      fromServer
    )
  }
})

it("gives the same figures from the store server's database, which a device reads until it has its copy", async () => {
  const { screen, services } = await openMenu()
  const { APPCONFIG, reportDataSvc } = services
  const week = datesOfPreset(lastWeek(screen))
  const results = () =>
    Promise.all(
      (['PaymentSumRep', 'ItemSumRep', 'SaleDetRep', 'RecDetRep'] as const).map(name => reportDataSvc[name](week))
    )
  const ofReplica = await results()
  Object.assign(APPCONFIG, { bAccessRemoteReports: true })
  onTestFinished(() => void Object.assign(APPCONFIG, { bAccessRemoteReports: false }))
  expect(await results()).toEqual(ofReplica)
})

it("counts a restaurant's service charge once in every summary of last week, and in no taxable amount", async () => {
  const { screen, services } = await openMenu({ shop: { appType: 'restaurant', data: 'demo' } })
  const week = datesOfPreset(lastWeek(screen))
  const names = ['TaxSumRep', 'SaleSumRep', 'CatSumRep', 'EmpSumRep', 'ItemSumRep', 'PaymentSumRep'] as const
  const [taxes, days, ...others] = await Promise.all(names.map(name => services.reportDataSvc[name](week)))
  for (const { summary_data } of [taxes, ...others]) expect(summary_data.total).toBe(days.summary_data.total)
  const subtotal = days.data.reduce((sum, day) => sum + Number(day.subtotal), 0)
  expect(Number(taxes.data[0].subtotal) * 1.05).toBeCloseTo(subtotal, 1)
})

it.each([
  ['supplierReport', 'app.suprep', 'Suppliers Graphical Report'],
  ['supSumReport', 'app.suppliersumrep', 'Suppliers Summary Report'],
  ['discountDetReport', 'app.disdetailedrep', 'Detailed Discount Report']
] as const)('runs %s, which no menu offers, on the store server', async (key, state, title) => {
  const { screen, arrivedAt } = await openMenu()
  expect(screen.entries.map(({ text }) => text)).toEqual(['Sale', 'Purchases', 'Customers', 'Employees'])
  await run(screen, key)
  expect((await arrivedAt<ReportsScreen>(state)).report?.title).toBe(title)
})

it('counts typed days whole, also in a shop whose settings do not say so', async () => {
  const { screen, services, arrivedAt } = await openMenu()
  const { appState } = services
  appState.mergedConfigurationsData = { ...appState.mergedConfigurationsData, reportSettings: undefined }
  const yesterday = startOfDay(Date.now() - 864e5)
  await run(screen, 'salesDetReport', { rangeFormat: false, start_date: yesterday, end_date: yesterday })
  expect((await arrivedAt<ReportsScreen>('app.saledetailedrep')).report?.rows.length).toBeGreaterThan(0)
})

it('asks for the person before a report of one, and takes none along to the next report', async () => {
  const { screen, services, answer } = await openMenu()
  const view = await mountTemplate('Reports/menu', screen)
  await view.press('Employees')
  await view.sees('To complete: Employee')

  vi.spyOn(services.reportDataSvc, 'EmpDetRep').mockRejectedValue('Broken')
  await run(screen, 'employeeDetReport', { emp: screen.EmployeeList[0], customer: 12 })
  expect(await answer('Close')).toBe('Error\nBroken')
  const sales = vi.spyOn(services.reportDataSvc, 'SaleDetRep')
  await run(screen, 'salesDetReport')
  expect(Object.keys(sales.mock.calls[0][0]).filter(name => /emp|customer/i.test(name))).toEqual([])
})

it.each<[string, (services: Services) => unknown, string]>([
  ['Back', ({ GOBACK }) => GOBACK.softBack(), 'app.detailedrep'],
  ['leaving', ({ navHandler }) => navHandler.push('app.reports'), 'app.reports']
])('drops a result that comes after %s', async (_what, leave, state) => {
  const { screen, services } = await openMenu()
  let finish = () => {}
  const late = new Promise<never>(resolve => (finish = () => resolve({ summ_data: [] } as never)))
  const sales = vi.spyOn(services.reportDataSvc, 'SaleDetRep').mockReturnValue(late)
  const running = run(screen, 'salesDetReport')
  await vi.waitFor(() => expect(sales).toHaveBeenCalled())
  leave(services)
  await vi.waitFor(() => expect(screen.progress).toBeUndefined())
  finish()
  await running
  expect([services.appState.report, services.navHandler.getCurrentState()]).toEqual([undefined, state])
})

it('shows a result on its own screen only, and to nobody after the logout', async () => {
  const { screen, services, open, arrivedAt } = await openMenu()
  await run(screen, 'salesDetReport')
  expect((await arrivedAt<ReportsScreen>('app.saledetailedrep')).report?.rows.filter(row => row.bReject)).toHaveLength(
    1
  )
  const view = await mountTemplate('Reports/result', await open('app.catsumrep'))
  await view.sees('No report was run.')
  await view.press('Summary Reports')
  await arrivedAt('app.summaryrep')
  services.appEvents.emit('appLogOut')
  expect(services.appState.report).toBeUndefined()
})

it('says so when more came back than was sold, since no slice of a pie can be drawn then', async () => {
  const { screen, services, arrivedAt } = await openMenu()
  vi.spyOn(services.reportDataSvc, 'EmployeeRep').mockResolvedValue({ lab: ['Ada'], val: [-5] } as never)
  await run(screen, 'employeeReport')
  const view = await mountTemplate('Reports/result', await arrivedAt('app.repgraph'))
  await view.sees('There is nothing above 0 to draw.')
})

it('is closed to a cashier', async () => {
  const { screenRouter } = (await signedInDevice({ shop, user: 'cashier' })).services
  expect(
    REPORTS.filter(({ state, remoteState }) => screenRouter.canOpen(state) || screenRouter.canOpen(remoteState))
  ).toEqual([])
})

it('writes dates that begin with their year with slashes, quantities as whole numbers, and stock with its decimals', () => {
  const layout = deviceLayouts['app.salesumrep']
  const settings = { thousandsSeparator: { value: '.' }, decimalPoint: { value: ',' } }
  expect(shownReport(layout, { start: '2026-12-01', end: '19-12-2026' }).band).toBe('01/12/2026 - 19-12-2026')
  expect([2.5, -2.5, -0.2, 1234].map(quantity => layout.parts![0][1].text({ quantity }, settings))).toEqual([
    '3',
    '-3',
    '0',
    '1.234'
  ])
  const stock = deviceLayouts['app.inventorysum'].parts[0].find(({ title }) => title === 'Qty')!
  expect(stock.text({ quantity: 0.5 }, settings)).toBe('0,5')
})

it('writes taxes and payments with the decimal point of the shop', () => {
  const settings = { currencySymbol: { value: '₹' }, decimalPoint: { value: ',' } }
  const result = { overall_summary_data: { subtotal: '', tax: '', total: '', taxes: { CGST: 267.97 } } }
  expect(shownReport(deviceLayouts['app.saledetailedrep'], result, settings).totals[1].text).toBe('₹ 267,97')
  expect(paymentsText([{ payment_type: 'Cash', payment_amount: 12.345 }], settings)).toBe('Cash 12,345')
})

it('mails and exports from its menu', async () => {
  const saveText = vi.fn(async (_name: string, _text: string) => {})
  const { screen: menu, services, arrivedAt, answer } = await openMenu({ replaced: { fileSaver: { saveText } } })
  await run(menu, 'receivingsDetReport')
  const screen = await arrivedAt<ReportsScreen>('app.recdetailedrep')
  const view = await mountTemplate('Reports/reportsPopover', screen)
  await view.press('Export This Report')
  expect(await answer('Ok')).toContain('no rows')
  screen.data2Export = [{ total: 5 }]
  await view.press('Export This Report')
  expect(saveText.mock.calls).toEqual([[expect.stringContaining('Detailed Purchase Report_'), 'total\r\n"5"\r\n']])

  const send = vi.spyOn(services.commonServerApis, 'sendEmailApi')
  await view.press('Email This Report')
  await view.type('Enter Email Id', 'owner@example.com')
  await view.press('Set Email Id')
  await vi.waitFor(() => expect(screen.emailSuccessMessage).toBe('Email sent to owner@example.com'))
  expect(send.mock.calls[0][0]).toMatchObject({
    title: 'Purchase_Detailed_Report.csv',
    subject: 'Tendrik POS :Detailed Purchase Report',
    data: [{ total: 5 }]
  })
})

it('shows a stored purchase, and mails the sale on show when asked to', async () => {
  const { screen, services } = await openMenu()
  const view = await mountTemplate('Reports/menu', screen)
  await screen.reprintPurchase('receiving_1')
  await view.sees('Purchase Receipt')
  await view.sees('1001')
  screen.closeReceipt()

  const mailed = vi.spyOn(services.html2PdfSvc, 'html2Pdf').mockResolvedValue()
  await screen.rePrintThisSaleReceipt('sale_1')
  await view.sees('Sales Receipt')
  screen.print2pdf(true)
  await vi.waitFor(() => expect(mailed).toHaveBeenCalledOnce())
  expect(mailed.mock.calls[0][0]?.textContent).toContain('Imran Patil')
})

it('gets GST returns and keeps report files', async () => {
  const { gstr1, reportDataSvc, reportsDownloadServerApis: files, reportsServerApis } = (await openMenu()).services
  for (const answer of [gstr1.getGSTR1({}), gstr1.getGSTR2({})]) expect(await answer).toHaveProperty('data.0.percent')
  expect(await reportDataSvc.getGSTSummaryByHSN({})).toHaveProperty('data.0.item', expect.stringMatching(/^\d+$/))
  await expect(reportsServerApis.CustDetRep({})).rejects.toEqual({ message: 'Please choose a customer.' })

  for (const name of ['March', '../April']) await files.generateReport({ name })
  expect(await files.downloadReport({ name: 'March' })).toHaveProperty('csv', expect.stringContaining('"INV1"'))
  await files.deleteReport({ name: 'March' })
  expect(await files.getAllReports()).toMatchObject([{ name: '../April' }])
  await files.deleteAllReports()
  await expect(files.downloadReport({ name: '../April' })).rejects.toEqual({ message: 'There is no such report.' })
})

describe('the edit windows', () => {
  const own = serverForTests({ plain: noteFault })

  /** On a detailed report, with the last row that nothing builds on. */
  async function openEdit(key: string, state: 'app.saledetailedrep' | 'app.recdetailedrep') {
    const device = await openMenu({ shop: own })
    await run(device.screen, key, { Range: device.screen.DateRange.at(-1)!.date })
    const screen = await device.arrivedAt<ReportsScreen>(state)
    const isPlain = (row: object) => !/credit|Return_|RECR|"bRe(ject|turned)":true/i.test(JSON.stringify(row))
    const id = screen.report!.rows.findLast(isPlain)!.id as number
    return { ...device, screen, id, row: () => screen.report!.rows.find(row => row.id === id && isPlain(row)) }
  }

  it('change and delete a sale, and the report follows', async () => {
    const { screen, id, row, answer } = await openEdit('salesDetReport', 'app.saledetailedrep')
    await screen.openSalesEdit(id)
    const [{ person_id, first_name = '' }] = screen.customersList
    await screen.saveEditSales({ ...screen.salesInfo!, invoice_number: 'INV1' })
    expect(await answer('Close')).toContain('Another sale has the number INV1.')
    await screen.saveEditSales({ ...screen.salesInfo!, customer_id: person_id, employee_id: 'admin', comment: 'a;b' })
    expect(row()).toMatchObject({ comment: 'a,b', sale_id: `INV${id}` })
    expect(JSON.stringify(row())).toContain(screen.customersList[0].last_name ?? first_name)

    const opening = screen.openSalesEdit(id)
    expect([screen.modalSaleEdit.isShown, screen.salesInfo]).toEqual([true, undefined])
    await opening
    const deleting = screen.deleteSale(screen.salesInfo!)
    expect(await answer('Ok')).toContain('Its goods go back into stock')
    await deleting
    expect([row(), screen.modalSaleEdit.isShown]).toEqual([undefined, false])
  })

  it('show what is true after a lost answer', async () => {
    const { screen, services, id, row, answer } = await openEdit('salesDetReport', 'app.saledetailedrep')
    await screen.openSalesEdit(id)
    const changed = { ...screen.salesInfo!, comment: 'Late' }
    strikeCall(services.reportsServerApis, 'saveEditSalesApi', 'the request is lost')
    await screen.saveEditSales(changed)
    expect([await answer('Close'), screen.modalSaleEdit.isShown]).toEqual([
      expect.stringContaining('is not stored'),
      true
    ])

    vi.restoreAllMocks()
    strikeCall(services.reportsServerApis, 'saveEditSalesApi', 'the answer is lost')
    await screen.saveEditSales(changed)
    expect([await answer('Ok'), row()?.comment]).toEqual([expect.stringContaining('is stored'), 'Late'])

    await screen.openSalesEdit(id)
    strikeCall(services.reportsServerApis, 'deleteSalesApi', 'the answer is lost')
    const deleting = screen.deleteSale(screen.salesInfo!)
    expect(await answer('Ok')).toContain('Its goods go back into stock')
    await deleting
    expect([await answer('Close'), row()]).toEqual([expect.stringContaining('may be stored'), undefined])
  })

  it('keep what another device has changed in the header meanwhile', async () => {
    const { screen, services, id, row } = await openEdit('salesDetReport', 'app.saledetailedrep')
    await screen.openSalesEdit(id)
    const edited = { ...screen.salesInfo!, employee_id: 'cashier' }
    const { sale_time: sale_date, ...header } = screen.salesInfo!
    await services.reportsServerApis.saveEditSalesApi({ ...header, sale_date, comment: 'Theirs' })
    await screen.saveEditSales(edited)
    await screen.openSalesEdit(id)
    expect([row()?.comment, screen.salesInfo]).toMatchObject(['Theirs', { employee_id: 'cashier' }])
  })

  it('keep the customer of a sale on credit', async () => {
    const { screen, answer } = await openEdit('salesDetReport', 'app.saledetailedrep')
    await screen.openSalesEdit(
      screen.report!.rows.find(row => String(row.payment_type).includes('on credit'))!.id as number
    )
    await screen.saveEditSales({ ...screen.salesInfo!, customer_id: '' })
    expect(await answer('Close')).toContain("its customer can't change")
  })

  it('change a purchase, and ask before they delete it', async () => {
    const { screen, id, row, answer } = await openEdit('receivingsDetReport', 'app.recdetailedrep')
    const view = await mountTemplate('Reports/result', screen)
    await screen.openRecvEdit(id)
    await view.type('Invoice#', 'A-17')
    await view.press('Submit')
    await vi.waitFor(() => expect([row()?.invNo, screen.elementAddCall]).toEqual(['A-17', false]))

    await screen.openRecvEdit(id)
    await view.press('Delete')
    await answer('Ok')
    await vi.waitFor(() => expect(row()).toBeUndefined())
  })
})
