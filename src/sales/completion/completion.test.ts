import { reactive } from 'vue'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { noteFault } from '../../../test/harness/faults'
import { SALT, SMALL_SHOP, TEA } from '../../../test/harness/testShop'
import type { Services } from '../../core/services'
import { emptySale, type StoredSale } from '../../cart/serverSale'
import { serverForTests, signedInDevice } from '../../../test/harness/openScreen'
import { SalesCntrlr, type SalesScreen } from '../SalesCntrlr'

const shop = serverForTests({ ...SMALL_SHOP, plain: noteFault })
let services: Services
let screen: SalesScreen

/** What the device did, in order. */
const steps: string[] = []
const print = vi.fn()
const printKot = vi.fn()

beforeAll(async () => {
  const replaced = { printHelperSvc: { print, printKot } as unknown as Services['printHelperSvc'] }
  services = (await signedInDevice({ shop, isShared: true, replaced })).services
  vi.spyOn(services.salesDataSvc.custTempInfoObj, 'resetCusttempInfo').mockImplementation(
    () => void steps.push('customer forgotten')
  )
  vi.spyOn(services.receiptCommon, 'receiptCommonFunc').mockImplementation(
    () => void steps.push(`receipt of ${screen.receiptSale?.total}`)
  )
})
afterAll(() => services.appLifetime.stop())

beforeEach(async () => {
  Object.assign(services.appState.mergedConfigurationsData!, {
    easyProcess: { value: true },
    kotPrinter: { printKOTByDefault: true, printerName: 'Kitchen' }
  })
  screen = reactive({} as SalesScreen)
  SalesCntrlr(screen, services)
  await screen.clearCartB4Enter()
  for (const id of [TEA, SALT]) await screen.addItem2CartExpiryCheck(services.itemDataSvc.getItemByItemId(id)!)
  steps.length = 0
  print.mockReset().mockImplementation(() => void steps.push('printed'))
  printKot.mockReset().mockImplementation((_ticket, printer: string) => void steps.push(`order for ${printer}`))
  for (const popup of [...services.popups.open]) popup.choose(popup.buttons[0].text)
})

const sale = () => screen.serverSalesDataClone.salesData
const popups = () => services.popups.open.map(({ title, text }) => `${title}: ${text as string}`)
const inCart = async () => {
  const answer = await services.salesServerApis.getSalesApi()
  return typeof answer === 'object' && answer.cart.length
}
const quickPay = async () => {
  const confirmed = vi.spyOn(screen, 'quickPayConfirmed').mockClear()
  screen.doQuickSale(screen.paymntAmt.value)
  await confirmed.mock.results[0].value
}

describe('after a sale', () => {
  it('makes room for the next customer, then shows the receipt, prints it and sends the kitchen its order', async () => {
    await quickPay()
    expect(steps).toEqual(['customer forgotten', 'receipt of 138', 'printed', 'order for Kitchen'])
    expect(screen).toMatchObject({ bReceiptOpen: true, recipteDataAfterSales: { total: 138 } })
    expect(printKot.mock.calls[0][0]).toMatchObject({
      kotInfo: { kot_items: [{ name: 'Tea' }, { name: 'Salt; fine' }] },
      order_no: screen.recipteDataAfterSales!.sale_id
    })
    expect(await inCart()).toBe(0)
  })

  it('tells a step that failed apart from the sale, and does the others', async () => {
    print.mockImplementation(() => {
      throw new Error('No paper')
    })
    await quickPay()
    expect(steps).toEqual(['customer forgotten', 'receipt of 138', 'order for Kitchen'])
    expect(popups()).toEqual([expect.stringMatching(/^Sale stored: The sale is stored.*\n.*printing the receipt/)])
    expect(await inCart()).toBe(0)
  })

  it('shows a manufacturer’s customer one line for the pieces of an item, and packs each', async () => {
    services.appState.mergedConfigurationsData!.ownersInfo = { manufacturer: true }
    const [tea] = sale().cart
    const red = {
      ...tea,
      line: 1,
      skuName: 'Red',
      quantity: 2,
      totalWithTax: 0.1,
      itemTaxList: [{ name: 'GST', percent: 18, Amt: 0.2 }]
    }
    const cart = [
      red,
      { ...red, line: 2, skuName: '', discount: 5 },
      { ...red, line: 3, skuName: 'Blue', totalWithTax: 0.2 }
    ]
    const stored: Partial<StoredSale> = { ...emptySale(), cart, sale_id: 7 }
    await screen.afterCompleteSale(stored as StoredSale)
    expect(screen.receiptSale?.cart).toMatchObject([
      { line: 1, quantity: 4, totalWithTax: 0.3, skuName: '', itemTaxList: [{ Amt: 0.4 }] },
      { line: 2, quantity: 2, discount: 5 }
    ])
    expect(screen.varInfo).toMatchObject({ sale_id: 7, totalQty: 4, data: [{ skuName: 'Red' }, { skuName: 'Blue' }] })
    expect(screen.receiptData_backup?.salesData.cart).toHaveLength(3)
    delete services.appState.mergedConfigurationsData!.ownersInfo
  })
})

describe('checkout', () => {
  const completeSale = () => vi.spyOn(services.salesServerApis, 'completeSaleApi')

  it('leaves the cart as it was when the store server refuses, and can be tried again', async () => {
    screen.confirmCompleteSale()
    await vi.waitUntil(() => popups().length)
    expect(popups()).toEqual(['Error: The payments do not cover the bill: 138 is still due.'])
    expect(sale().cart).toHaveLength(2)
    expect(steps).toEqual([])

    await screen.callAddPaymentApi({ payment_type: 'Cash', amount_tendered: 200 })
    screen.confirmCompleteSale()
    await vi.waitUntil(() => screen.bReceiptOpen)
    expect(screen.recipteDataAfterSales).toMatchObject({ amount_change: 62 })
  })

  it('sends an interstate sale only with the state it goes to', async () => {
    const sent = completeSale().mockResolvedValue('refused' as never)
    await screen.changeDispatchAddress(false)
    screen.confirmCompleteSale()
    expect(popups()).toEqual([expect.stringContaining('Error:Interstate sale')])
    expect(sent).not.toHaveBeenCalled()
    services.appState.sales_address = { state_name: 'Kerala' }
    screen.confirmCompleteSale()
    await vi.waitUntil(() => sent.mock.calls.length)
    expect(sent.mock.calls[0][0]).toMatchObject({ state_name: 'Kerala', calledFromTakeaway: true })
    sent.mockRestore()
  })

  it.each<[string, () => unknown, object, string[]]>([
    [
      'a customer without a record',
      () => screen.setInvoiceCustomerName('Ravi'),
      { wcInfo: { name: 'Ravi', phone_number: '' } },
      ['saleIdToEdit', 'bServerPush']
    ],
    ['a customer of the directory', () => (sale().customer_id = 11), {}, ['wcInfo']],
    [
      'that no receipt is wanted, also after a step back',
      () => {
        sale().print_after_sale = false
        void screen.setPrintOfSale()
        SalesCntrlr((screen = reactive({} as SalesScreen)), services)
      },
      { print_after_sale: false },
      []
    ],
    [
      'the stored sale that is being changed',
      () =>
        Object.assign(services.appState, {
          sale_id: 5,
          editSalesInfo: { sale_id: 5, num: 2, prefix: 'INV', invoiceCheckpoint: 1 }
        }),
      { saleIdToEdit: 5, num: 2, prefix: 'INV', invoiceCheckpoint: 1 },
      []
    ]
  ])('names %s', async (_who, enter, fields, absent) => {
    const sent = completeSale().mockResolvedValue('refused' as never)
    enter()
    await screen.completeSale()
    const [request] = sent.mock.calls[0]
    expect(request).toMatchObject(fields)
    for (const field of absent) expect(request).not.toHaveProperty(field)
    Object.assign(services.appState, { sale_id: null, editSalesInfo: {} })
    sent.mockRestore()
  })
})
