// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { SettingsDocument } from '../../store-server/settings/defaultSettings'
import type { StoreServerOptions } from '../../store-server/storeServer'
import { noteFault } from '../../test/harness/faults'
import { HONEST_ANNA, SALT } from '../../test/harness/testShop'
import { mountTemplate } from '../../test/harness/mountTemplate'
import { holdReplica, strikeCall } from '../../test/harness/networkFaults'
import { signedInDevice, type TestDevice } from '../../test/harness/openScreen'
import { DAY_MS } from '../../test/harness/storedTransactions'
import { smallTrade, SUPPLIER, type Trade } from '../../test/harness/trade'
import type { CreditReportScreen } from './creditReceivableReportCntrlr'
import type { PaymentScreen } from './paymentControllers'
import type { PaymentsControllerCommonSvc } from './paymentsControllerCommonSvc'

/**
 * Both are replaced before each test. The helpers below read them when they are called, so they
 * work on the shop and device of the running test.
 */
let shop: Trade
let device: TestDevice

/** Anna owes 100.10, due today, and 200.20 of yesterday. The shop owes its supplier 30. */
beforeEach(() => openShop())

/**
 * The trade is booked before the device signs in. The two sales get the ids 1 and 2 and the
 * purchase the id 1, on which the helpers below rely. `options` come last in the spread and can
 * thus override `plain`.
 */
async function openShop(options?: StoreServerOptions): Promise<void> {
  shop = await smallTrade({ plain: noteFault, ...options })
  const lines = [{ item: SALT, quantity: 15 }]
  // 15 pieces cost 300, so this bill is partly paid at once and 100.10 stays on credit. The
  // report's total of 600 comes from this bill and the next.
  await shop.sell({ lines, person: HONEST_ANNA, credit: 100.1, time: Date.now() - 30 * DAY_MS })
  await shop.sell({ lines, person: HONEST_ANNA, credit: 200.2, time: Date.now() - DAY_MS })
  await shop.buy({ lines: [{ item: SALT, quantity: 3 }], person: SUPPLIER, credit: 'all' })
  device = await signedInDevice({ shop: { server: shop.server, options: {} } })
}

/**
 * Anna's balance contains 100 that belongs to none of these bills. It is taken off, so that 0
 * means that all bills are paid.
 */
const debt = async () => Number((await shop.document(`customer_${HONEST_ANNA}`)).credit_balance) - 100

/**
 * Goes straight to the store server, past the device under test, whose screen still shows the old
 * debt. The default amount pays both bills.
 */
const payAtOtherTill = (Cash = 300.3) =>
  shop.done('post', 'sales/makeCustomerCreditPayment', {
    customerId: HONEST_ANNA,
    payments: { Cash },
    pendingTransactions: [{ sale_id: 1 }, { sale_id: 2 }]
  })

const paySupplierAtOtherTill = (Cash: number) =>
  shop.done('post', 'receivings/makeCreditPaymentForSupplierApi', {
    supplierId: SUPPLIER,
    payments: { Cash },
    pendingTransactions: [{ receiving_id: 1 }]
  })

const duesOfAnna = () => duesAfter(kit => kit.setCustomerDetails(HONEST_ANNA, { first_name: 'Anna', last_name: 'Rao' }))
const duesOfSupplier = () => duesAfter(kit => kit.setSupplierDetails(SUPPLIER, { first_name: 'Sam' }))

/**
 * Also ends when the dues could not be read, since `duesFailure` is set then. A test of that
 * failure would otherwise wait until it times out.
 */
async function duesAfter(pick: (kit: PaymentsControllerCommonSvc) => void): Promise<PaymentScreen> {
  await device.open('app.payments')
  pick(device.services.paymentsControllerCommonSvc)
  const screen = await device.open<PaymentScreen>('app.paymentsView')
  await vi.waitUntil(() => screen.paymentResp.name ?? screen.duesFailure)
  return screen
}

/**
 * The money is taken on another screen object than the bills, so tests must go on with the one
 * returned here.
 */
async function cartOf(view: PaymentScreen): Promise<PaymentScreen> {
  view.makePayment()
  return device.arrivedAt('app.creditPayments')
}

describe('a credit payment', () => {
  it('pays all bills to the cent, once, and then forgets them', async () => {
    const screen = await cartOf(await duesOfAnna())
    const print = vi.spyOn(device.services.printHelperSvc, 'printCreditReceipt')
    screen.setPrintOfSale(true)
    screen.acceptPayment('Cash', 300.3)
    // Two calls at once stand for a double press. Booked twice, the debt would fall to -300.30,
    // and there would be two receipts.
    await Promise.all([screen.gotToCreditPayments('Thanks', true), screen.gotToCreditPayments('Thanks', true)])

    expect(await debt()).toBe(0)
    expect(print.mock.calls).toMatchObject([
      [{ customer: { first_name: 'Anna' }, balanceCredit: 300.3, currentCreditAmt: 0 }]
    ])
    // The stored payment has cleared the chosen person, so the screen of the bills has nothing to
    // show and sends the user on to choose again.
    device.services.navHandler.pop()
    expect(await device.answer('Close')).toContain('Please choose a customer or a supplier')
    await device.arrivedAt('app.payments')
  })

  // 40 is paid on the ticked bill of 200.20, but the receipt counts from the whole debt: 300.30 -
  // 40 = 260.30.
  it('pays only the ticked bill; ticks survive Back, and the receipt names the whole debt', async () => {
    let view = await duesOfAnna()
    view.onpaymentSelectionTypeChange('Select Transaction Manually')
    // Choosing by hand starts with no bill ticked, so nothing is to be paid until one is added.
    expect(view.payingAmount).toBe(0)
    // The bills are in the order of time, so index 1 is yesterday's, with 200.20 due.
    view.Add2payingAmount(view.paymentResp.pendingTransactions![1], true)
    await cartOf(view)
    device.services.navHandler.pop()
    view = await device.arrivedAt('app.paymentsView')
    expect(view.payingAmount).toBe(200.2)

    const screen = await cartOf(view)
    // One cent above the ticked bill, though well below the whole debt: the limit is what is
    // ticked. The amount is accepted here and refused at checkout.
    screen.acceptPayment('Cash', 200.21)
    await screen.gotToCreditPayments('Thanks', false)
    expect(await device.answer('Close')).toContain('Payment more then credit amount is not allowed')
    screen.deletePayment('Cash')
    // With a cap the refusal comes at once, and no row is added. The 40 below is therefore the
    // whole payment.
    screen.acceptPayment('Cash', 60, undefined, 50)
    expect(await device.answer('Ok')).toContain("WARNING\nDon't Enter More than  RS50")
    screen.acceptPayment('Cash', 40)
    await screen.gotToCreditPayments('Thanks', false)
    expect(screen.creditPaymentData).toMatchObject({ balanceCredit: 300.3, paidAmount: 40, currentCreditAmt: 260.3 })
    expect((await shop.document('sale_2')).payments).toContain('saleCredit')
  })

  // The debts are 310.296 and 310.304, and both are shown as 310.30. Paying that is 0.004 too much
  // in the first case and 0.004 too little in the second, and either must settle the debt.
  it.each([9.996, 10.004])(
    'pays a debt of %s as it is read, in a shop that has given up its third decimal',
    async price => {
      const setDecimals = async (decimalDigits: number) => {
        const settings = await shop.done<SettingsDocument>('get', 'applicationSettings/getApplicationSettings')
        settings.numberFormat.decimalDigits = decimalDigits
        await shop.done('put', 'applicationSettings/updateApplicationSettings', settings)
      }
      // The sale has to be booked while three decimals are in force. The shop goes back to two
      // only afterwards, which leaves a bill finer than its money.
      await setDecimals(3)
      await shop.sell({ lines: [{ item: SALT, price }], person: HONEST_ANNA, credit: 'all' })
      await setDecimals(2)
      // The device reads the dues from its own copy, so the new sale must have arrived there
      // first.
      await device.caughtUp()
      const screen = await cartOf(await duesOfAnna())
      expect(screen.payingAmount).toBe(310.3)
      screen.acceptPayment('Cash', 310.3)
      await screen.gotToCreditPayments('Thanks', false)
      expect([screen.creditPaymentData.currentCreditAmt, await debt()]).toEqual([0, 0])
      await device.caughtUp()
      // No bill may stay pending over the remaining 0.004.
      expect(await device.services.paymentsQuerySvc.getPendingPaymentsByCustomer(HONEST_ANNA)).toEqual({})
    }
  )

  it('begins with a way in which money moves, also where most is sold on credit', async () => {
    // This type is not among the ways to pay off a debt, so the screen falls back to the first one
    // that is.
    device.services.appState.ConfigurationsData!.defaultPaymantTerms = { defaultPayTerm: 'Sale on credit' }
    expect((await cartOf(await duesOfAnna())).payment_type).toBe('Cash')
  })

  it('asks before Back drops money that was entered', async () => {
    const screen = await cartOf(await duesOfAnna())
    screen.acceptPayment('Cash', 100)
    // Cancel keeps both the screen and the 100 entered, which the checkout below then books.
    device.services.GOBACK.softBack()
    expect(await device.answer('Cancel')).toContain('Rs 100.00 is not checked out')
    expect(device.services.appState.currentState).toBe('app.creditPayments')
    await screen.gotToCreditPayments('Thanks', false)
    // No question about the money this time: after the payment is stored no person is chosen, and
    // the next message is the one of the empty screen.
    device.services.GOBACK.softBack()
    expect(await device.answer('Close')).toContain('Please choose a customer or a supplier')
  })

  // Half of the debt is paid elsewhere after this screen was opened: 150.15 of 300.30, or 15 of
  // 30. The full amount entered here is then more than what is owed.
  it.each([
    { kind: 'customer', owed: 300.3, payHalf: () => payAtOtherTill(150.15) },
    { kind: 'supplier', owed: 30, payHalf: () => paySupplierAtOtherTill(15) }
  ])('acts on the debt as it is now, with a $kind too', async ({ kind, owed, payHalf }) => {
    const screen = await cartOf(await (kind === 'customer' ? duesOfAnna() : duesOfSupplier()))
    await payHalf()
    screen.acceptPayment('Cash', owed)
    await screen.gotToCreditPayments('Thanks', false)
    expect(await device.answer('Close')).toContain(`${device.services.displayFilters.money(owed / 2)} is owed now`)
    // The refusal leaves the entered money as it was and corrects only the amount to pay. The
    // empty `creditPaymentData` shows that no receipt was made.
    expect(screen).toMatchObject({ totalPaidAmount: owed, payingAmount: owed / 2, creditPaymentData: {} })

    screen.deletePayment('Cash')
    screen.acceptPayment('Cash', owed / 2)
    await screen.gotToCreditPayments('Thanks', false)
    expect(screen.creditPaymentData).toMatchObject({ balanceCredit: owed / 2, currentCreditAmt: 0 })
  })

  // The first try leaves a doubt whether the payment is stored. The second must still look at the
  // debt afresh and not simply send the same amount again.
  it('acts on the debt as it is now after a try that never arrived, too', async () => {
    const screen = await cartOf(await duesOfAnna())
    strikeCall(device.services.paymentsServerApis, 'completeCustomerCreditPaymentApi', 'the request is lost')
    screen.acceptPayment('Cash', 300.3)
    await screen.gotToCreditPayments('Thanks', false)
    expect(await device.answer('Close')).toContain('may be stored')
    // Five pieces at 20 go back against the credit of the first bill: 300.30 - 100 = 200.30 is
    // left to pay.
    await shop.done('post', 'sales/completeReturn', {
      parentId: 1,
      items: [{ line: 1, quantity: 5, unitId: 1 }],
      total: 100,
      payments: [{ payment_type: 'Sale on credit', payment_amount: 100 }],
      comment: 'Torn'
    })
    await screen.gotToCreditPayments('Thanks', false)
    expect(await device.answer('Close')).toContain(`${device.services.displayFilters.money(200.3)} is owed now`)
  })

  // The two parts make up the debt exactly: 150.15 + 150.15 = 300.30. The receipt must say 0,
  // although this screen was opened when all of it was still owed.
  it('names what is still owed when two tills take a part each', async () => {
    const screen = await cartOf(await duesOfAnna())
    await payAtOtherTill(150.15)
    screen.acceptPayment('Cash', 150.15)
    await screen.gotToCreditPayments('Thanks', false)
    expect([screen.creditPaymentData.currentCreditAmt, await debt()]).toEqual([0, 0])
  })

  it('is found when the answer is lost, also after another sale on credit', async () => {
    const screen = await cartOf(await duesOfAnna())
    // This credit of 20 is booked after the screen was opened, so the balance changes by more than
    // the payment. The 50 must be recognised all the same.
    await shop.sell({ lines: [{ item: SALT, quantity: 15 }], person: HONEST_ANNA, credit: 20 })
    strikeCall(device.services.paymentsServerApis, 'completeCustomerCreditPaymentApi', 'the answer is lost')
    screen.acceptPayment('Cash', 50)
    await screen.gotToCreditPayments('Thanks', false)
    expect(await device.answer('Ok')).toContain('The payment is stored')
    expect(screen.creditPaymentData.paidAmount).toBe(50)
  })

  // With call keys the refusal is certain and the message ends there. Without them the equal
  // payment of the other till could be this one, so the user is told of the doubt.
  it.each([
    [true, /^ERROR\nThese bills are paid.$/],
    [false, /^ERROR\nThese bills are paid.\nThe payment may be stored: an equal one was booked just now/]
  ])('is refused when another till was faster, without a receipt (call keys: %s)', async (knowsCallKeys, told) => {
    // Replaces the shop and device that `beforeEach` has opened. The explicit `undefined`
    // overrides the default of `plain`.
    if (knowsCallKeys) await openShop({ plain: undefined })
    const screen = await cartOf(await duesOfAnna())
    const { paymentsServerApis: server } = device.services
    // Kept before the spy takes its place, so that the mock can pass the request on to the real
    // call.
    const send = server.completeCustomerCreditPaymentApi
    vi.spyOn(server, 'completeCustomerCreditPaymentApi').mockImplementationOnce(async request => {
      // The other till pays after this device has checked the debt and before its request arrives.
      // A payment made earlier would be noticed by that check already.
      await payAtOtherTill()
      return send(request)
    })
    screen.acceptPayment('Cash', 300.3)
    await screen.gotToCreditPayments('Thanks', false)
    expect(await device.answer('Close')).toMatch(told)
    // The money was not taken here, so there must be nothing that could be printed as a receipt.
    expect(screen.creditPaymentData).toEqual({})
  })

  // One checkout of 70 reaches the server three times, and 210 fits into the debt of 300.30, so
  // none of the three is refused. The user has to learn of the surplus.
  it('tells how often a part payment may have been repeated, and who owes the difference then', async () => {
    const screen = await cartOf(await duesOfAnna())
    holdReplica(device.services)
    const { paymentsServerApis: server } = device.services
    const send = server.completeCustomerCreditPaymentApi
    vi.spyOn(server, 'completeCustomerCreditPaymentApi').mockImplementationOnce(async request => {
      await send(request)
      await send(request)
      return send(request)
    })
    screen.acceptPayment('Cash', 70)
    await screen.gotToCreditPayments('Thanks', false)
    expect(await device.answer('Ok')).toMatch(/70.00 is in the books 3 times.*\n.*Anna.* owes that much more/)
  })

  // The amount, person and bills are the same as those of the other till. Taken for its own, that
  // payment would be reported as stored here, although this till's 300.30 was not booked.
  it('does not take the same payment of another till for its own', async () => {
    const screen = await cartOf(await duesOfAnna())
    await payAtOtherTill()
    await device.caughtUp()
    screen.acceptPayment('Cash', 300.3)
    await screen.gotToCreditPayments('Thanks', false)
    expect(await device.answer('Close')).toContain('Rs 0.00 is owed now')
  })

  it('on a phone reads the dues without the store server, and Back leads to the picker', async () => {
    const { appState, GOBACK, navHandler, pickers, tendrikPouchSvc } = device.services
    appState.clientType = 'MobileApp'
    // Without a remote database the dues can come only from the copy on the device.
    vi.spyOn(tendrikPouchSvc, 'getThisRemotePouchDB').mockReturnValue(undefined)
    expect((await duesOfAnna()).payingAmount).toBe(300.3)
    GOBACK.softBack()
    await device.arrivedAt('app.customers')
    expect(pickers.current('app.customers')?.text).toBe('Add to Payment')
    // Back from the picker ends on the payments home and not on the bills, because
    // `leadBackToPicker` leaves for that home before it opens the picker.
    navHandler.pop()
    await device.arrivedAt('app.payments')
  })

  it('does not take dues that can’t be read for none, and is dropped at logout', async () => {
    // Only the first read fails, so that "Try again" can succeed.
    vi.spyOn(device.services.paymentsQuerySvc, 'getPendingPaymentsByCustomer').mockRejectedValueOnce(new Error('Down'))
    const screen = await duesOfAnna()
    const view = await mountTemplate('Payments/paymentsView', screen)
    await view.sees('could not be read')
    await view.press('Try again')
    await view.sees('Customer: Anna Rao')
    // The payment is shared by the screens, so the logout empties it also for a screen that is
    // still open.
    device.services.appEvents.emit('appLogOut')
    expect([screen.currentView, screen.payingAmount]).toEqual([undefined, 0])
  })
})

describe('the report', () => {
  let screen: CreditReportScreen
  beforeEach(async () => {
    screen = await device.open('app.creditReceivableReportByDate')
    // The title is empty until the first report has been read, so it serves as the sign that the
    // dues are there.
    await vi.waitUntil(() => screen.reportTitle)
  })

  // Sets the filter and the search together, so that a search from an earlier call doesn't narrow
  // the next count.
  function shown(filter: string, creditSearch = ''): number {
    screen.setCreditsSelectionFiltervalue(filter)
    screen.creditSearchObj.creditSearch = creditSearch
    return screen.shownDetails.length
  }

  it('filters by what is due, and searches at any depth', () => {
    // The bill that is due today counts as overdue, hence 100.10. Yesterday's 200.20 is neither
    // overdue nor due soon and appears only in the total.
    expect(screen.shownDetails).toMatchObject([{ total: 600, overDueDateAmt: 100.1, nearDueDateAmt: 0 }])
    expect([shown('Crossed due Date'), shown('Near due Date')]).toEqual([1, 0])
    // The item's name and the phone lie deep inside the dues and are found. The name of a field is
    // not a value, so searching for it finds nothing.
    expect([shown('All', 'SALT'), shown('All', '9800000001'), shown('All', 'sale_items')]).toEqual([1, 1, 0])
  })

  it('selects bills by whole days, and keeps what it shows when the dues can’t be read', async () => {
    // The extra millisecond puts this moment after the sale of yesterday. Start and end are the
    // same moment, so the bill is found only if both are widened to whole days.
    const yesterday = new Date(Date.now() - DAY_MS + 1)
    await screen.getCreditReportByDate({ start_date: yesterday, end_date: yesterday }, 'Customer')
    const day = device.services.displayFilters.date(yesterday)
    vi.spyOn(device.services.paymentsQuerySvc, 'getAllPendingPayments').mockRejectedValue(new Error('Down'))
    // This period is two months long and would hold both bills. That 200.20 and the old title are
    // still there shows that the failed read has changed nothing.
    await screen.getCreditReportByDate(screen.creditRpt, 'Customer')
    expect(await device.answer('Close')).toContain('could not be read')
    expect(screen).toMatchObject({ reportTitle: `From ${day} To ${day}`, shownDetails: [{ pendingAmount: 200.2 }] })
  })

  it('reminds by SMS of what is pending, where SMS is on', async () => {
    const { appState, commonServerApis } = device.services
    const sms = vi.spyOn(commonServerApis, 'sendSMS')
    const { enableSMS } = appState.mergedConfigurationsData!
    // Ticked once for both attempts: the refused one leaves the row ticked.
    screen.m_checkThisRow(screen.shownDetails[0])
    appState.mergedConfigurationsData = {
      ...appState.mergedConfigurationsData,
      enableSMS: { ...enableSMS, value: false }
    }
    await screen.sendCreditNotification('SMS')
    expect(await device.answer('Close')).toContain('SMS not enabled')

    appState.mergedConfigurationsData = {
      ...appState.mergedConfigurationsData,
      enableSMS: { ...enableSMS, value: true }
    }
    await screen.sendCreditNotification('SMS')
    // The window has a title and no text, because no phone number was missing.
    expect(await device.answer('Close')).toBe('1 sms sent')
    // The two bills together, 100.10 + 200.20, with two decimals and the currency, and then the
    // date on which the last one is due.
    const Msg = expect.stringMatching(/^Dear Anna, Please pay due bill of Rs. 300.30 INR before \w+ \d/) as string
    // One call in all, so the attempt with SMS switched off has sent nothing.
    expect(sms.mock.calls).toEqual([[{ To: '9800000001,', Msg, type: 'payments', Type: 'TRANS' }]])
  })

  it("follows a change of the customer's terms, and keeps the name of one who is deleted", async () => {
    const { customerDataSvc, paymentsQuerySvc } = device.services
    // Writes to the shop's database directly. The stored document is read first and spread, so
    // that its revision and its other fields are kept.
    const change = async (fields: object) =>
      shop.server.databases.maindb.put({ ...(await shop.document(`customer_${HONEST_ANNA}`)), ...fields })
    const anna = async () => (await paymentsQuerySvc.getAllPendingPayments()).get(HONEST_ANNA)!.customer

    await change({ first_name: 'Annie', payment_terms: 'weeks', by_weeks: 6 })
    // The report takes the terms from the device's own copy of the customer, so the test waits
    // until the change has arrived there.
    await vi.waitUntil(() => customerDataSvc.getCustomerById(HONEST_ANNA)?.first_name === 'Annie')
    // Six weeks are turned into days: 6 * 7 = 42.
    expect(await anna()).toMatchObject({ first_name: 'Annie', dueDate: { periodValue: 42 } })

    await change({ deleted: '1' })
    // From here on the customer can't be looked up on the device any more, yet the bills still
    // need a name and a due date.
    await vi.waitUntil(() => !customerDataSvc.getCustomerById(HONEST_ANNA))
    expect(await anna()).toMatchObject({ first_name: 'Annie', dueDate: { periodValue: 42 } })
  })

  it('reminds by e-mail those who have an address', async () => {
    const mail = vi.spyOn(device.services.commonServerApis, 'sendEmailApi')
    const [anna] = screen.shownDetails
    screen.m_checkThisRow(anna)
    // The same dues with an address added. One row ends in a message and the other in a mail,
    // which shows that the first doesn't hold up the second.
    screen.m_checkThisRow({ ...anna, customer: { ...anna.customer!, email: 'anna@example.com' } })
    await screen.sendCreditNotification('email')
    expect(await device.answer('Close')).toBe('Error\nEmail id of Anna Rao is not available')
    expect(mail.mock.calls).toMatchObject([
      [{ email: 'anna@example.com', data: { customer: 'Anna Rao', isCredit: true, total: 600 } }]
    ])
  })

  it('lists the bills of one person, and mails a bill on show again', async () => {
    const view = await mountTemplate('Payments/creditReceivableReport', screen)
    screen.showCreditDetails(screen.shownDetails[0])
    await view.sees('Credit Transactions')
    // The window lists the bills in the order of time, the older one first.
    expect(view.texts('.bill-row strong').join()).toMatch(/100\.10,.*200\.20/)
    screen.YTI()
    expect(await device.answer('Close')).toBe('Message\ncomming soon... :)')

    // Nothing is drawn; it is enough to see that a PDF is asked for.
    const pdf = vi.spyOn(device.services.html2PdfSvc, 'html2Pdf').mockResolvedValue()
    // Puts the sale on show, from which `print2pdf` takes its bill. It has to be awaited first.
    await screen.rePrintThisSaleReceipt('sale_1')
    screen.print2pdf(true)
    // `print2pdf` returns nothing to wait for, so the call is polled.
    await vi.waitFor(() => expect(pdf).toHaveBeenCalledOnce())
  })
})
