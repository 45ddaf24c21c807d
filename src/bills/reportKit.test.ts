/*
 * Runs the report kit against a test store server, through one signed-in device that all tests
 * share. Before each test the kit is installed on a new, empty screen, so ticks and receipts start
 * afresh, while the cart, the books, `appState` and the open popups carry over. A test therefore
 * has to close the popups it causes and empty the cart it fills. Expected values are read from the
 * screen, from spies on the services, or straight from the server's database.
 */
import { reactive } from 'vue'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import type { CustomerDocument, InventoryDocument } from '../../store-server/documents'
import { noteFault } from '../../test/harness/faults'
import { HONEST_ANNA, SMALL_SHOP, TEA } from '../../test/harness/testShop'
import { serverForTests, signedInDevice } from '../../test/harness/openScreen'
import type { Services } from '../core/services'
import type { ReportMailer } from './emailReport'
import type { ReportKitScreen } from './reportKit'

const shop = serverForTests({ ...SMALL_SHOP, plain: noteFault })
let services: Services
let screen: ReportKitScreen
/**
 * One object for all tests: each installation overwrites its `emailReport` with one bound to the
 * new screen.
 */
const mailer = {} as ReportMailer

beforeAll(async () => {
  services = (await signedInDevice({ shop, isShared: true })).services
})
afterAll(() => services.appLifetime.stop())
beforeEach(() => {
  screen = reactive({} as ReportKitScreen)
  services.reportDataSvc.reportCommonFunction(screen, mailer)
})

/**
 * Takes the popup that was opened first and gives its title and text as one string. With none open
 * it throws, which fails the test.
 */
function answerPopup(button = 'Close'): string {
  const [popup] = services.popups.open
  popup.choose(button)
  return `${popup.title}: ${popup.text as string}`
}

/**
 * One tea costs 118, so the default 200 in cash gives 82 change.
 */
async function sellTea(payment_type = 'Cash', amount_tendered = 200) {
  await services.salesServerApis.addItem2CartApi({ item: TEA })
  await services.salesServerApis.addCustomer2SaleApi({ customer_id: HONEST_ANNA })
  return services.salesServerApis.quickSaleApi({ payment_type, amount_tendered, bQuickOrder: true })
}

it('shows a stored sale as its checkout did, and leaves the open cart alone', async () => {
  const { sale_id, num, total, cart, amount_change, transaction_time, employee } = await sellTea()
  // This tea stays in the open cart while the stored sale is on show; the total of 118 further
  // down proves that it is still there, and alone.
  await services.salesServerApis.addItem2CartApi({ item: TEA })
  await screen.rePrintThisSaleReceipt(`sale_${sale_id}`)
  expect(amount_change).toBe(82)
  expect(screen.serverSalesDataClone.salesData).toMatchObject({
    num,
    total,
    cart,
    amount_change,
    transaction_time,
    employee
  })
  expect(services.modalViews.modals.map(({ template }) => template)).toEqual(['Common/receipt'])

  screen.closeReceipt()
  expect(services.modalViews.modals).toEqual([])
  expect(await services.salesServerApis.getSalesApi()).toMatchObject({ total: 118 })
  // The cart outlives the test: without this, the next `sellTea` would sell this tea as well.
  await services.salesServerApis.cancelSalesApi()

  await screen.rePrintThisSaleReceipt('sale_999')
  expect(answerPopup()).toBe('Error: There is no such sale.')
})

it('prints one copy of each selected sale, then forgets the selection', async () => {
  const print = vi.spyOn(services.printHelperSvc, 'print')
  // Newest first, so that the prints can be seen to follow the order of the rows and not that of
  // the sale numbers.
  const ids = [(await sellTea()).sale_id, (await sellTea()).sale_id].reverse()
  screen.rData = ids.map(id => ({ _id: `sale_${id}`, sale_id: `INV${id}` }))
  // The first row is ticked by itself before all are selected. If selecting all did not empty the
  // list first, this sale would be printed twice.
  screen.checkThisRow(true, 'INV', 0, screen.rData[0], 'sales')
  screen.checkThisRow(true, undefined, 0, undefined, 'sales', true)
  await screen.multipleReprint()
  expect(print.mock.calls).toMatchObject(ids.map(sale_id => [{ sale_id, print_after_sale: 1 }, 1]))
  expect(screen).toMatchObject({ saleIdsArray: [], selectAll: false })
})

it('rejects a sale once, giving back its stock and its credit', async () => {
  // Stock and credit as the server's own database holds them, past any copy on the device.
  const booked = async () => [
    (await shop.server.databases.maindb.get<InventoryDocument>(`inventory_${TEA}`)).quantity,
    (await shop.server.databases.maindb.get<CustomerDocument>(`customer_${HONEST_ANNA}`)).credit_balance
  ]
  // Counted before the sale, so equality at the end means that sale and rejection cancel out
  // exactly; giving back twice would show.
  const before = await booked()
  const saleId = `sale_${(await sellTea('Sale on credit', 118)).sale_id}`
  // Both calls start before either has an answer, like a double click, and only one popup may
  // result. The later call, on its own, must be refused.
  await Promise.all([screen.rejectThisSaleTrasaction({ saleId }), screen.rejectThisSaleTrasaction({ saleId })])
  expect(services.popups.open).toHaveLength(1)
  expect(answerPopup()).toBe('Success: The sale was rejected.')
  await screen.rejectThisSaleTrasaction({ saleId })
  expect(answerPopup()).toMatch(/^Error: This sale was rejected/)
  expect(await booked()).toEqual(before)
})

it('hands a sale to the sales screen, until the kit is installed again', async () => {
  // The mocked `push` keeps the router where it is; only the request to navigate is checked.
  const push = vi.spyOn(services.navHandler, 'push').mockReturnValue()
  // The last argument is the text 'false', which is truthy in JavaScript, yet `isHomeDelivery`
  // must come out as the boolean false.
  await screen.editSalesTransaction(4, 9, 'INV', 1, 'false')
  expect(push).toHaveBeenCalledWith('app.sales')
  expect(services.appState).toMatchObject({
    editSales: true,
    isHomeDelivery: false,
    editSalesInfo: { sale_id: 4, num: 9 }
  })
  // Installing on another, empty screen is enough to end the edit, because the flag lives in the
  // shared `appState`.
  services.reportKit.reportCommonFunction({})
  expect(services.appState.editSales).toBe(false)
})

// Each row holds the ticked ids, the title, the question and what `onYes` receives. With no ticks
// the caller's own id, place and message are used. INV2 is ticked twice, and the second tick takes
// it out again, leaving two sales. "RECR 5" splits into the kind "RECR" and the number 5, giving
// `receivingReturn_5`; its name is the place, 3, hence "id3".
it.each([
  [[], 'Delete Sale', 'Really?', [['own'], 7]],
  [['INV1'], 'Delete Sale', 'Confirm delete INV1', [['sale_INV1'], { sale_INV1: 'INV1' }]],
  [
    ['INV1', 'INV2', 'INV3', 'INV2'],
    'Delete Sale',
    'Confirm delete 2 sales',
    [['sale_INV1', 'sale_INV3'], expect.anything()]
  ],
  [['RECR 5'], 'Delete Purchase', 'Confirm delete purchase id3', [['receivingReturn_5'], { receivingReturn_5: 3 }]]
])('after ticking %j, asks about the selection', async (ticked, title, question, given) => {
  const type = title === 'Delete Sale' ? 'sales' : 'purchases'
  for (const id of ticked) screen.checkThisRow(true, id, 3, { _id: `sale_${id}`, sale_id: id }, type)
  const onYes = vi.fn()
  // Not awaited yet: the promise settles only once the popup is answered, so awaiting it here
  // would hang.
  const asked = screen.showActionConfirmationPopup('own', 7, 'Really?', title, onYes)
  expect(answerPopup('Ok')).toBe(`${title}: ${question}`)
  await asked
  expect(onYes.mock.calls).toEqual([given])
})

describe('a report by mail', () => {
  const mail = { email: 'owner@example.com', data: [], title: 'Sales' }

  it('says that it went out', async () => {
    expect(await mailer.emailReport(mail)).toBe(true)
    expect(screen.emailSuccessMessage).toBe('Email sent to owner@example.com')
  })

  // An empty address is refused before any call, whereas "nobody" passes that check and gets its
  // reason from the call itself. The third case is an answer that lists a refused address. In the
  // fourth the message is JSON text, from which the inner "Bad login" has to be dug out.
  it.each([
    ['', undefined, 'Unable to send email as destination email address is not provided'],
    ['nobody', undefined, 'The e-mail address is missing.'],
    ['a@b.c', () => Promise.resolve({ data: { rejected: ['a@b.c'] } }), 'The mail server refused a@b.c'],
    ['a@b.c', () => Promise.reject({ error: { message: '{"error":{"message":"Bad login"}}' } }), 'Bad login']
  ])('to %j tells why it did not', async (email, mailServer, reason) => {
    // Replaces a single call; the cases without a `mailServer` use the real one.
    if (mailServer) vi.spyOn(services.commonServerApis, 'sendEmailApi').mockImplementationOnce(mailServer as never)
    expect(await mailer.emailReport({ ...mail, email })).toBe(false)
    expect(answerPopup()).toBe(`Error: ${reason}`)
  })
})
