import { describe, expect, it, vi } from 'vitest'
import { fakeMarketplace } from '../../test/harness/fakeMarketplace'
import { folderShell } from '../../test/harness/folderShell'
import { serverForTests, signedInDevice } from '../../test/harness/openScreen'
import type { Services } from '../core/services'

const shop = serverForTests()
const FOLDERS = { ROOT: 'shop.v2/', INFO: 'info/', 'PENDING SYNC': 'pending/', 'NOT REGISTERED': 'new/' }

async function shopAtMarket(replaced?: Partial<Services>) {
  const [market, device] = await Promise.all([fakeMarketplace(), signedInDevice({ shop, replaced })])
  const settings = device.services.appState.mergedConfigurationsData!
  device.services.appState.setType = 'retail'
  settings.customerApp = { ...market.settings, bFetchNickNameFromServer: true, sQuorvInvoiceSyncPath: FOLDERS }
  return { ...device, ...device.services.quorvCommonSvc, market, settings }
}

const DAY = new Date(2024, 2, 5, 13, 30)
const PO = { purchaseOrderId: 'po_1' }

it('sends each call in the envelope, to the path that the settings name', async () => {
  const { market, services } = await shopAtMarket()
  const { APPCONFIG, quorvCommonSvc, quorvPaymentSvc: pay, quorvScanSvc: scan, purchaseOrderSvc: orders } = services
  const { clientId, serverSerialNumber } = APPCONFIG
  const request = { quorvNumber: '123456', amount: 250, orderId: '7' }
  const wholeDay = { startDate: +new Date(2024, 2, 5), endDate: +new Date(2024, 2, 6) - 1 }
  const table: [() => Promise<unknown>, string, object][] = [
    [() => quorvCommonSvc.isShopRunning(), 'isShopRunning', {}],
    [() => quorvCommonSvc.suspendShop(), 'suspendShop', {}],
    [() => quorvCommonSvc.resumeShop(), 'resumeShop', {}],
    [() => pay.initPayment(request), 'initPaymentSeller', request],
    [() => pay.getPaymentInfo('123456', 'p'), 'getPaymentInfo', { quorvNumber: '123456', paymentId: 'p' }],
    [() => pay.getPaymentInfoOfOrder('123456', '7'), 'getPaymentForOrder', { quorvNumber: '123456', orderId: '7' }],
    [() => pay.cancelPayment('p'), 'cancelPaymentSeller', { paymentId: 'p' }],
    [() => scan.addScannable({ orderId: '7' }), 'addScannableSeller', { orderId: '7', clientId }],
    [() => scan.deleteScannable('s'), 'deleteScannableSeller', { scannableDocId: 's' }],
    [() => orders.getAllPurchaseOrders({ startDate: DAY, endDate: DAY }), 'getAllPurchaseOrders', wholeDay],
    [() => orders.getPurchaseOrderDetails('po_1'), 'getPurchaseOrderDetails', PO],
    [() => orders.updateStatus('po_1', 'sent'), 'updatePurchaseOrderStatus', { ...PO, status: 'sent' }],
    [
      () => orders.setPurchaseOrderStatusAndReference('po_1', 'done', 'sale_9'),
      'setPurchaseOrderStatusAndReference',
      { ...PO, status: 'done', transactionId: 'sale_9' }
    ],
    [() => orders.clearPurchaseOrderStatusAndReference('po_1'), 'clearPurchaseOrderStatusAndReference', PO],
    [() => orders.addCommentToPurchaseOrder('po_1', 'Late'), 'addCommentToPurchaseOrder', { ...PO, message: 'Late' }]
  ]
  for (const [call] of table) expect(await call()).toEqual({ data: true })
  const id = `retail_${serverSerialNumber}`
  const device = { id, token: id, version: '0.0.2', clientId }
  expect(market.calls).toEqual(table.map(([, name, param]) => ({ name, param, device })))
})

it.each([
  [{ error: 'Shop is closed' }, 'Shop is closed'],
  [{ error: { message: 'No such shop' } }, 'No such shop'],
  [{ error: { error: {} } }, 'Connection Error'],
  [{ error: 7 }, 'Unknown Error'],
  [{ error: 'Shop is closed', status: 10000 }, 'Please update your App'],
  [500, 'Connection Error'],
  [200, 'Connection Error']
])('the reply %j reads "%s"', async (reply, text) => {
  const { answer, isShopRunning, market, services, showErrorPopup } = await shopAtMarket()
  market.answer('isShopRunning', reply)
  await isShopRunning().catch(showErrorPopup)
  expect(await answer('Okay')).toBe(`Error\n${text}`)
  expect(services.popups.open.map(({ title }) => title)).toEqual(
    text.includes('update') ? ['Outdated Application'] : []
  )
})

it('sends nothing that lacks a number, an amount, an id, the serial number or an address', async () => {
  const { answer, hardReset, isInMaintenance, isShopRunning, market, services, settings } = await shopAtMarket()
  const { quorvPaymentSvc, quorvScanSvc } = services
  await expect(quorvPaymentSvc.initPayment({ quorvNumber: '1', amount: 0, orderId: '' })).rejects.toBe('Missing Param')
  await expect(quorvScanSvc.addScannable({ bRequestPay: true })).rejects.toBe('Missing Param')
  await expect(quorvPaymentSvc.cancelPayment('')).rejects.toBe('Missing Param')
  expect(await answer('Okay')).toContain('Payment Id Not Given')

  services.APPCONFIG.serverSerialNumber = ''
  expect([await hardReset(), isInMaintenance()]).toEqual([false, false])
  expect(await answer('Okay')).toContain('Failed to Do Reset for Quorvane Market')
  expect(await answer('Okay')).toContain('Invalid Server Address')
  delete settings.customerApp
  await expect(isShopRunning()).rejects.toBe('This shop is not set up for the marketplace.')
  expect(market.calls).toEqual([])
})

it('looks nicknames up for numbers of 6 or 10 characters, for invoices for any, and never fails', async () => {
  const { getNickNameOfQuorvUser: nickName, market, services, settings } = await shopAtMarket()
  market.answer('getNickName', { data: 'Mia' })
  expect(await Promise.all(['12345', 123456, '1234567', '1234567890'].map(nickName))).toEqual(['', 'Mia', '', 'Mia'])
  expect(await services.quorvSalesSvc.getNickNameOfQuorvUser('12')).toBe('Mia')
  market.answer('getNickName', 500)
  expect(await nickName('123456')).toBe('')
  settings.customerApp!.bFetchNickNameFromServer = false
  await nickName('123456')
  expect(market.calls).toHaveLength(4)
})

it('a hard reset sends no mailbox password, shows no wait, and notes its time', async () => {
  const { answer, hardReset, isInMaintenance, market, services, settings } = await shopAtMarket()
  settings.ownersInfo!.emailPassword = 'secret'
  settings.terminals = { Back: { ownersInfo: { emailPassword: 'secret', company: 'Back room' } } }
  const save = vi.spyOn(services.settingsDataSvc, 'updateSettings').mockRejectedValue({ message: 'No right' })
  const bar = vi.spyOn(services.loadingOverlay, 'show')
  const reset = hardReset()
  expect([isInMaintenance(), await reset, isInMaintenance()]).toEqual([true, true, false])
  expect(JSON.stringify(market.calls)).toContain('Back room')
  expect(JSON.stringify(market.calls)).not.toContain('secret')
  expect(bar).not.toHaveBeenCalled()
  expect(save.mock.lastCall?.[0].customerApp?.lastUpdatedTime).toBeGreaterThan(Date.now() - 60_000)
  expect(await answer('Okay')).toBe('Updating Last Time Failed\nNo right')
})

it('reads an order’s row by its positions, and what was paid for it', async () => {
  const { purchaseOrderSvc, quorvPaymentSvc } = (await shopAtMarket()).services
  const record = (paid: unknown) =>
    purchaseOrderSvc.getPurchaseOrderDocForSaleScreenByViewElement({ id: 'po_1', value: [...'abcdefghijkl', paid] })
  expect(record(250)).toEqual({
    ...{ _id: 'po_1', idWithoutPrefix: 'a', customerId: 'c', customerName: 'g', mode: 'h', quorvNumber: 'k' },
    quorvPaymentInfo: { status: 'SUCCESS', amount: 250 }
  })
  expect([250, 0, ''].map(paid => quorvPaymentSvc.getPaidAmountFromOrderDoc(record(paid)))).toEqual([250, 0, 0])
  expect(quorvPaymentSvc.getPaidAmountFromPayDoc({ status: 'success', amount: 5 })).toBe(0)
  expect(() => quorvPaymentSvc.getPaidAmountFromOrderDoc()).toThrow('Invalid doc')
})

describe('invoices', () => {
  async function withPending(times: number[]) {
    const { desktopShell: files } = folderShell()
    const device = await shopAtMarket({ desktopShell: files })
    const sync = device.services.quorvSaleSync
    await files.makeFolder('shop.v2/RETAIL/pending')
    for (const time of times) {
      const path = sync.getPathofUnMappedPdf(`${time}.pdf`)
      await files.writeFile(path, `PDF ${time}`)
      await sync.createInfoFile({ path, total: time })
      await sync.saveToPendingFolder(path)
    }
    return { ...device, files, sync }
  }

  it('go five at a time, past one that can’t be read; only those sent and accepted are deleted', async () => {
    const { files, market, sync } = await withPending([1, 2, 3, 4, 5, 6, 7])
    await files.deleteFile(sync.getInfoFilePathByPdfPath('x/1.pdf'))
    market.answer('updatePdfInvoice', { data: [2, '6', '7', '../new/3'] })
    await sync.syncPendingsToCloud()
    const sent = market.calls[0].param.invoiceDocs as { invoiceId: string }[]
    expect(sent.map(({ invoiceId }) => invoiceId)).toEqual([...'23456'])
    expect(sent[0]).toMatchObject({
      invoiceInfo: { invoiceNumber: '2', time: '2', total: 2 },
      type: 'sale',
      media: { data: btoa('PDF 2'), type: 'pdf' }
    })
    expect(await sync.getAllPendings()).toEqual(['1.pdf', '3.pdf', '4.pdf', '5.pdf', '7.pdf'])
    expect(await sync.getUnMappedSales()).toHaveLength(7)

    market.answer('updatePdfInvoice', 500)
    await sync.syncPendingsToCloud()
    expect(await sync.getAllPendings()).toHaveLength(5)
  })

  it('are kept under their local date', async () => {
    const time = +new Date(2019, 2, 7, 0, 5)
    const { sync } = await withPending([time])
    await sync.saveInvoiceHistory(sync.getPendingPdfPathByEpoch(time))
    expect(await sync.getFilesFromFolder('shop.v2/RETAIL/2019-Mar-07')).toEqual([`${time}.pdf`])
  })

  it('a folder that can’t be written leads to the settings', async () => {
    const { answer, arrivedAt, services } = await shopAtMarket()
    void services.quorvSaleSync
    expect(await answer('Close')).toContain('File Permission Issue\nPlease try this to fix:')
    await arrivedAt('app.storeConfig')
  })
})

it.each<[string, (services: Services) => unknown, string[]]>([
  ['a shop that sends invoices', () => {}, []],
  ['one that sends none', ({ appState }) => (appState.mergedConfigurationsData!.customerApp = {}), ['Connect Sales']],
  ['a far server', ({ APPCONFIG }) => Object.assign(APPCONFIG, { bLocalServer: false }), ['Connect Sales']],
  ['a CRM server', ({ appState }) => (appState.setType = 'crm'), ['Market Status']],
  ['the CRM edition', ({ appState }) => (appState.appType = 'crm'), ['Pending Sales']]
])('the dashboard entries of %s', async (_what, setUp, hidden) => {
  const { getDashBoardModules, services, settings } = await shopAtMarket()
  settings.customerApp!.bEnableQuorvInvoices = true
  setUp(services)
  expect(getDashBoardModules().flatMap(({ isShown, name }) => (isShown ? [] : name))).toEqual(hidden)
})
