// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { mountTemplate } from '../../../test/harness/mountTemplate'
import { openScreen, serverForTests } from '../../../test/harness/openScreen'
import type { CartScreen } from './salesCartKit'

const shop = serverForTests()

/** The sales screen with a packet of tea in its cart. */
async function selling() {
  const { screen, services } = await openScreen<CartScreen>('app.sales', { shop })
  const tea = services.itemDataSvc.fullItemsCollection.find(({ name }) => name === 'Green Tea, 25 bags')!
  await screen.addItem2CartExpiryCheck(tea)
  const total = screen.serverSalesDataClone.salesData.total
  return { screen, services, total }
}

it('the last sale is printed once more, and mailed once with a manufacturer’s package details', async () => {
  const { screen, services, total } = await selling()
  const view = await mountTemplate('Sales/Sales', screen)
  const print = vi.spyOn(services.printHelperSvc, 'print')
  const printDetails = vi.spyOn(services.printHelperSvc, 'printPackageDetails')
  const html2Pdf = vi.spyOn(services.html2PdfSvc, 'html2Pdf')
  screen.tenderedAmt = total
  await screen.quickPayConfirmed?.()
  await view.sees('Invoice Total:')

  screen.reprintReceipt()
  expect(print.mock.lastCall).toMatchObject([{ total, print_after_sale: 1, bRePrint: true }, 1])
  screen.varInfo = { data: [{ name: 'Phone', serialnumber: 'SN-7', quantity: 1 }], totalQty: 1 }
  screen.reprintPackageDetails(screen.varInfo)
  expect(printDetails).toHaveBeenCalledWith(screen.varInfo)

  screen.print2pdf()
  screen.print2pdf()
  screen.varInfo = undefined
  screen.print2pdf(true)
  await vi.waitUntil(() => html2Pdf.mock.lastCall?.[2] === false)
  expect(html2Pdf.mock.calls.map(([receipt, type, , details]) => [receipt?.id, type, details?.textContent])).toEqual([
    ['receipt_wrapper', 'sales', expect.stringContaining('SN-7')],
    ['receipt_wrapper', 'sales', undefined]
  ])
})

it('a filling is printed and its form emptied, but only once the sale is stored', async () => {
  const { screen, services, total } = await selling()
  const print = vi.spyOn(services.printHelperSvc, 'printFuelReceipt')
  const form = { billNo: 5, name: 'Diesel' }
  await screen.quickPayForfuel(form, total)
  expect([print.mock.calls, form]).toEqual([[], { billNo: 5, name: 'Diesel' }])

  await screen.callAddPaymentApi({ payment_type: 'Cash', amount_tendered: total })
  await screen.quickPayForfuel(form, total)
  expect([print.mock.calls, form]).toEqual([[[{ billNo: 5, name: 'Diesel' }]], {}])
  expect(screen).toMatchObject({ bReceiptOpen: true, fuelData: { billNo: 5 } })
})

it('the KOT receipt lists the cart, prints by the phone, and empties the sale when it closes', async () => {
  const { screen, services } = await selling()
  const printPage = vi.spyOn(services.phoneDevice, 'printPage').mockResolvedValue()
  const view = await mountTemplate('Sales/Sales', screen)
  const { salesData } = screen.serverSalesDataClone
  salesData.cart = salesData.cart.map(line => ({ ...line, skuName: 'Large' }))
  screen.createKotReceiptModalInstance()
  await view.sees('Total Quantity')
  expect(view.texts('.ticket')[0]).toMatch(
    /^Table No: N.A. \d\d\/\d\d\/\d{4} \d+:\d\d[AP]M Order No: Employee: \w+ Item qty Green Tea, 25 bags \(Large\) 1 Total Quantity 1$/
  )
  await view.press('confirm')
  expect(printPage).toHaveBeenCalledOnce()
  await view.press('Close')
  expect(screen.serverSalesDataClone.salesData.cart).toEqual([])
})

it.each([
  ['Common/invoice', 'closeInvoice'],
  ['Common/homeDeliveryreceipt', 'closehomeDeliveryReceipt']
])('%s shows the screen’s sale until it has faded out', async (template, closer) => {
  const { screen, total } = await selling()
  const close = vi.fn(screen.clearSalesTxnData)
  const view = await mountTemplate(template, Object.assign(screen, { [closer]: close, homeDeliveryTotal: total }))
  await view.press('Close')
  expect(close).toHaveBeenCalledOnce()
  expect(view.text()).toMatch(
    new RegExp(`Sales Invoice.*Green Tea, 25 bags.*CGST tax 2.5% :.*Sales Total: \\D*${total}`)
  )
})
