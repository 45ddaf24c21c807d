/*
 * Drives the customers screen as a user would, from typing and saving to deleting and picking for
 * a sale, against a store server made for tests. One signed-in device and one server serve all the
 * tests, so what one test stores is still there for the next, and the last test picks a guest whom
 * the list test has stored. Each opened screen runs in an effect scope that is stopped after the
 * test. Saved customers come back to the device with a delay, which is why the tests poll the list
 * instead of reading it once.
 */
import { effectScope, reactive, type EffectScope } from 'vue'
import { afterAll, afterEach, beforeAll, describe, expect, it, vi } from 'vitest'
import { noteFault } from '../../test/harness/faults'
import { HONEST_ANNA, SMALL_SHOP } from '../../test/harness/testShop'
import { serverForTests, signedInDevice, type TestDevice } from '../../test/harness/openScreen'
import { installCustomer } from '../cart/salesControllerCommonSvc/customer'
import type { CartScreen } from '../cart/salesControllerCommonSvc/salesCartKit'
import type { AppState } from '../core/appState'
import type { Services } from '../core/services'
import type { CustomerDocument } from './customerRecords'
import { CustomersCntrlr, type CustomersScreen } from './CustomersCntrlr'

const shop = serverForTests({ ...SMALL_SHOP, plain: noteFault })
let device: TestDevice
let services: Services
let visit: EffectScope

beforeAll(async () => {
  device = await signedInDevice({ shop, isShared: true })
  services = device.services
})
afterAll(() => services.appLifetime.stop())
afterEach(() => {
  visit.stop()
  // A test has to answer each pop-up it causes; one that is left over fails here, even if the test
  // itself checked nothing about it.
  expect(services.popups.open).toEqual([])
})

const anna = () => services.customerDataSvc.getCustomerById(HONEST_ANNA)!

function openScreen(app: Partial<AppState> = {}): CustomersScreen {
  // The app state is shared between tests, so the payment type is reset before the wishes of this
  // test are laid over it.
  Object.assign(services.appState, { g_paymentType: undefined }, app)
  const screen = reactive({} as CustomersScreen)
  visit = effectScope()
  // What the controller sets up reactively inside the scope ends with `visit.stop()`.
  visit.run(() => CustomersCntrlr(screen, services))
  return screen
}

/** Whatever was asked or told last; it is closed by the button. */
function popup(button = 'Close'): unknown {
  // The text is read from the newest pop-up before the button closes it.
  const { text, choose } = services.popups.open.at(-1)!
  choose(button)
  return text
}

const names = (screen: CustomersScreen) => screen.customersList().map(({ first_name }) => first_name)

/**
 * It also returns when saving was refused. The form is then still open, and the tests of refusals
 * look at it through the returned screen.
 */
async function createCustomer(typed: string, fields = {}): Promise<CustomersScreen> {
  const screen = openScreen()
  await screen.openModal(typed)
  Object.assign(screen.ElementStruct!, fields)
  await screen.doAction()
  return screen
}

describe('the form of a customer', () => {
  // The kind of text decides which field it fills: two words become a capitalised first and last
  // name, and "98450 11111" becomes a phone number without its space while the name stays empty.
  it.each([
    ['ravi nair', { first_name: 'Ravi', last_name: 'Nair', gender: '0', tags: [] }],
    ['98450 11111', { phone_number: '9845011111', first_name: '' }],
    ['ravi@example.com', { email: 'ravi@example.com', first_name: '' }],
    ['', { first_name: '', phone_number: '' }]
  ])('begins with what was typed: "%s"', async (typed, fields) => {
    const screen = openScreen()
    await screen.openModal(typed)
    expect(screen.ElementStruct).toMatchObject(fields)
  })

  it('does not begin with the phone number of the last new customer, whom the search still shows', async () => {
    const screen = await createCustomer('asha', { phone_number: '9845000002' })
    await expect.poll(() => names(screen)).toEqual(['Asha'])
    // After a creation the controller searches for the new customer's phone number, so `search`
    // holds 9845000002 here although nobody typed it.
    await screen.openModal(screen.search)
    expect(screen.ElementStruct).toMatchObject({ first_name: '', phone_number: '' })
  })

  it('creates a customer whom the list then shows, changes and deletes the customer', async () => {
    const screen = await createCustomer('ravi nair', { phone_number: '0984500001' })
    // The quotes inside the text come from `finish`, which turns the message into JSON before
    // showing it. An undefined `ElementStruct` means that the form has closed.
    expect([screen.ElementStruct, screen.resultMessage]).toEqual([undefined, '"Customer successfully created"'])
    await expect.poll(() => names(screen)).toEqual(['Ravi'])

    await screen.showCustomerDetails(screen.customersList()[0])
    await screen.showEditScreen(true)
    Object.assign(screen.ElementStruct!, { last_name: 'Menon', birth_date: new Date(1990, 4, 14) })
    // The tag is typed but not added by hand. Saving has to take it along without the trailing
    // space and empty the field, as is checked after reopening.
    screen.tempTag.value = 'Regular '
    await screen.doAction()
    await expect.poll(() => screen.customersList()[0].last_name).toBe('Menon')

    await screen.showCustomerDetails(screen.customersList()[0])
    expect(new Date(screen.ElementStruct!.birth_date!)).toEqual(new Date(1990, 4, 14))
    expect([screen.ElementStruct!.tags, screen.tempTag.value]).toEqual([['Regular'], ''])
    // The promise settles only after the question is answered, so awaiting it before pressing the
    // button would hang the test.
    const deleted = screen.showconfirm()
    popup('Ok')
    await deleted
    await expect.poll(() => names(screen)).toEqual([])
  })

  it('keeps what another device has changed while the form was open', async () => {
    const screen = await createCustomer('lata pai', { phone_number: '9845040000' })
    await expect.poll(() => names(screen)).toEqual(['Lata'])
    const [lata] = screen.customersList()
    // Reads from the server's own database, past anything the device holds.
    const stored = () => shop.server.databases.maindb.get<CustomerDocument>(lata._id)
    await screen.showCustomerDetails(lata)
    await screen.showEditScreen(true)
    await services.customersServerApis.updateCustomerApi({ ...(await stored()), phone_number: '9845040001' })
    const { getCustomerById } = services.customerDataSvc
    // The device must have heard of the new number before the form is saved; the form itself was
    // filled with 9845040000.
    await expect.poll(() => getCustomerById(lata.person_id)?.phone_number).toBe('9845040001')
    screen.ElementStruct!.credit_limit = 700
    await screen.doAction()
    // Only the credit limit was changed in the form, so the older phone number it was opened with
    // must not overwrite the newer one.
    expect(await stored()).toMatchObject({ phone_number: '9845040001', credit_limit: 700 })
  })

  it('sends dates in the one form that every store server takes, in whatever form they are stored', async () => {
    const { maindb } = shop.server.databases
    const stored = () => maindb.get<CustomerDocument>(anna()._id)
    // The stored document is spread in because PouchDB refuses to replace a document without its
    // current revision.
    await maindb.put({ ...(await stored()), birth_date: '1990-05-14' })
    const screen = openScreen()
    await screen.showCustomerDetails(anna())
    await screen.showEditScreen(true)
    screen.ElementStruct!.occupation = 'Teacher'
    await screen.doAction()
    // This is local midnight, so the text depends on the time zone: at five and a half hours ahead
    // of UTC it reads 1990-05-13T18:30:00.000Z. Only the occupation was edited, yet the birthday
    // is sent in this form.
    const birthday = new Date(1990, 4, 14).toISOString()
    expect(await stored()).toMatchObject({ occupation: 'Teacher', birth_date: birthday })
  })

  it.each([
    [{ gstin_number: '29ABC' }, 'GSTIN should be exactly 15 letters'],
    [{ email: 'ravi@' }, 'email format is not correct'],
    [{ first_name: '' }, 'Please enter the name of the customer.']
  ])('stays open with %o, and says why', async (fields, reason) => {
    const screen = await createCustomer('ravi', fields)
    expect(popup()).toBe(reason)
    // The refused values are still in the form, so that they can be corrected there.
    expect(screen.ElementStruct).toMatchObject(fields)
  })

  it('lets no two customers have one number of the marketplace', async () => {
    // No name is typed. As the wait below shows, the nickname serves as the first name and the
    // marketplace number as the phone number.
    await createCustomer('', { quorvId: '123456', nickName: 'Zed' })
    await vi.waitUntil(() =>
      services.customerDataSvc
        .getAllCustomers()
        .some(({ first_name, phone_number }) => first_name === 'Zed' && phone_number === '123456')
    )
    await createCustomer('second', { quorvId: '123456' })
    expect(popup()).toBe('Customer with Quorv Number 123456 already exists.')
  })

  it('keeps a customer who owes something', async () => {
    const screen = openScreen()
    await screen.showCustomerDetails(anna())
    // With a debt in the form the refusal comes at once, without a question to answer first.
    await screen.showconfirm()
    expect(popup()).toBe('This customer is having credit balance')

    // As the form was before another till sold on credit.
    screen.ElementStruct!.credit_balance = 0
    // The form now says that nothing is owed, so the question does appear. After "Ok" the debt is
    // found all the same, and the empty list of calls proves that no deletion was sent.
    const send = vi.spyOn(services.customersServerApis, 'deleteCustomerApi')
    const deletion = screen.showconfirm()
    popup('Ok')
    await deletion
    expect([popup(), send.mock.calls]).toEqual(['This customer is having credit balance', []])
  })

  it('notes a phone number as verified only while it is the one that got the code', async () => {
    const screen = openScreen()
    const verify = async (otp: string) => {
      screen.customerOtp!.otp = otp
      await screen.verifyCustomerOtp()
      return screen.customerOtp!.otpVerified
    }
    await screen.openModal('98450 20123')
    screen.ElementStruct!.first_name = 'Tara'
    screen.openModalCustOtp()
    await vi.waitUntil(() => screen.customerOtp!.otpSent)
    // The code is compared as text: "123" fails where "0123" is right, so the leading zero counts.
    expect([await verify('123'), screen.customerOtp!.smsErrMsg]).toEqual([false, 'This is not the code that was sent.'])
    expect(await verify('0123')).toBe(true)
    screen.closeModalCustOtp()

    // A record that merely carries the same number does not count as verified.
    expect(screen.isPhoneVerified({ phone_number: '9845020123' })).toBe(false)
    await screen.doAction()
    await expect.poll(() => screen.customersList()[0]).toMatchObject({ first_name: 'Tara', otpVerified: true })
    await screen.showCustomerDetails(screen.customersList()[0])
    await screen.showEditScreen(true)
    screen.ElementStruct!.phone_number = '9845020124'
    await screen.doAction()
    // The search still holds the old number from the creation, which no longer fits the customer,
    // so the name is searched instead.
    screen.showAllCustomer('tara')
    await expect.poll(() => screen.customersList()[0]).toMatchObject({ phone_number: '9845020124', otpVerified: false })
  })

  it('greets new customers by SMS where the shop wants that, and says only that it went out', async () => {
    const send = vi.spyOn(services.commonServerApis, 'sendSMS')
    const enableSMS = {
      value: true,
      smsAfterAddingCustomer: true,
      smsMessageAfterAddingCustomer: 'Welcome CUSTOMER! Dear CUSTOMER, …'
    }
    Object.assign((services.appState.mergedConfigurationsData ??= {}), { enableSMS })
    // The number has nine digits, and no greeting goes out; the next one has ten.
    await createCustomer('short', { phone_number: '984503000' })
    expect(send).not.toHaveBeenCalled()
    await createCustomer('uma', { phone_number: '9845030000' })
    // Both places of CUSTOMER in the message are filled in, not just the first.
    expect(send.mock.calls[0][0]).toMatchObject({ To: '9845030000', Msg: 'Welcome Uma! Dear Uma, …', bWelcome: true })
    await vi.waitUntil(() => services.popups.open.length)
    expect(popup('Ok')).toBe('Welcome SMS sent to customer.')

    let answer = (_reply: Awaited<ReturnType<typeof send>>) => {}
    // The reply is held back until `answer` is called. That the creation finishes meanwhile shows
    // that saving does not wait for the SMS.
    send.mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
    const screen = await createCustomer('vani', { phone_number: '9845030001' })
    expect(screen.elementAddCall).toBe(false)
    answer({ data: { msg: 'No credit left' } } as Awaited<ReturnType<typeof send>>)
    // Three greetings end differently: the first is answered with a complaint, the second is
    // rejected, and the third goes through as usual. Only the third may open a pop-up, hence the
    // length of one.
    send.mockRejectedValueOnce({ error: { message: 'No gateway' } })
    await createCustomer('vera', { phone_number: '9845030002' })
    await createCustomer('viju', { phone_number: '9845030003' })
    await vi.waitUntil(() => services.popups.open.length)
    expect(services.popups.open).toHaveLength(1)
    expect(popup('Ok')).toBe('Welcome SMS sent to customer.')
    // The settings hold this same object, so the change switches the greetings off for whatever
    // runs later on the shared device.
    enableSMS.value = false
  })
})

describe('the list of customers', () => {
  it('shows ten at a time', async () => {
    const people = Array.from({ length: 25 }, (_, number) => ({
      _id: `customer_${1000 + number}`,
      person_id: 1000 + number,
      first_name: 'Guest'
    }))
    // The guests go straight into the server's database and reach the device from there. The one
    // numbered 1000 is needed again when a customer is picked.
    await shop.server.databases.maindb.bulkDocs(people)
    const screen = openScreen()
    const shown = () => [screen.customersList().length, screen.moreLabel()]
    screen.showAllCustomer('guest')
    // `foundCustomers` counts all the matches, while `customersList` is cut to the rows shown so
    // far: 10, then 20, then 25, where the label changes because nothing is left.
    await expect.poll(() => screen.foundCustomers().length).toBe(25)
    expect(shown()).toEqual([10, 'Show more'])
    screen.getCustomer()
    expect(shown()).toEqual([20, 'Show more'])
    screen.getCustomer()
    expect(shown()).toEqual([25, "That's it"])
  })
})

describe('picking a customer', () => {
  const arrival = (state: string) => vi.waitUntil(() => services.appState.currentState === state)
  // Asks the store server, so that the sale itself is checked and not what a screen remembers.
  const customerOfSale = async () =>
    ((await services.salesServerApis.getSalesApi()) as { customer_id?: number }).customer_id

  it('puts the customer on the sale and goes back; on credit only one who is allowed it', async () => {
    // Its first answer forgets the payment type.
    await (await device.open<CartScreen>('app.cart')).isCartSettled()
    // A bare object with the customer part installed is enough of a cart to open the selection.
    const cart = {} as CartScreen
    installCustomer(cart, services)
    cart.openCustomerSelect()
    await arrival('app.customers')
    const screen = openScreen({ g_paymentType: 'Sale on credit' })
    expect(screen.pickText).toBe('Add to Sale')

    const guest = services.customerDataSvc.getCustomerById(1000)!
    await screen.chooseCustomer(guest)
    expect(popup()).toBe('Sale on Credit is not allowed for Guest. Please update the credit details and try again. ')
    // The refusal leaves both the screen and the sale as they were.
    expect([services.navHandler.getCurrentState(), await customerOfSale()]).toEqual(['app.customers', undefined])

    // A second tap while the first is on its way does nothing.
    await Promise.all([screen.chooseCustomer(anna()), screen.chooseCustomer(guest)])
    // Anna was tapped first and is on the sale. Had the guest's tap been handled, its refusal
    // would have left a pop-up open.
    expect([services.navHandler.getCurrentState(), await customerOfSale()]).toEqual(['app.cart', HONEST_ANNA])
  })
})
