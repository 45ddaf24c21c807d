/*
 * Feeds events into the notification service and checks what they set off: the list, the chime,
 * the navigation and the making of customers. The first three tests share a set of services with a
 * mocked chime and spies on navigation and error logging. The last one uses a signed-in device,
 * since there the answers to two equal requests matter.
 */
import { expect, it, vi } from 'vitest'
import { signedInDevice } from '../../test/harness/openScreen'
import { createTestServices } from '../../test/harness/testServices'

/**
 * `went` collects the screens a click leads to, whether or not this client has them: known ones
 * come from `push`, the others from the quoted name in the error log. `There is no screen
 * "app.quorvScans"` thus adds 'app.quorvScans'.
 */
function listening() {
  const services = createTestServices({ chime: { play: vi.fn(), stop: vi.fn() } })
  const went: unknown[] = []
  vi.spyOn(services.navHandler, 'push').mockImplementation(state => void went.push(state))
  vi.spyOn(services.loggerSvc, 'error').mockImplementation(text => void went.push(/"(.*)"/.exec(String(text))?.[1]))
  // A function, because the service puts a new array into the app state with each event it lists.
  const listed = () => services.appState.SSENotifications!.map(({ type }) => type)
  return { ...services.quorvSSESvc, services, went, listed }
}

const ORDER = 'app.quorvaneOrderDetails'

// The last row is a name that every plain object inherits. It must count as an unknown kind, with
// no screen and no act.
it.each([
  ['scanBillAdd', false, 'app.sales'],
  ['quorvOrderNew', true, ORDER],
  ['quorvOrderUpdate', false, ORDER],
  ['quorvOrderCancel', false, ORDER],
  ['quorvOrderMessage', true, ORDER],
  ['quorvOrderPay', true, 'app.quorvPayments'],
  ['quorvPaymentSuccess', true, 'app.quorvPayments'],
  ['dataUpdateSuccess', false, 'app.quorvaneMarket'],
  ['dataUpdateFail', false, 'app.quorvaneMarket'],
  ['uploadPendingImagesOnlineSuccess', false, 'app.items'],
  ['uploadPendingImagesOnlineError', false, 'app.appSettingConfig'],
  ['constructor', false, undefined]
])('%s rings: %s; a click leads to %s', (type, rings, screen) => {
  const { init, listed, services, sseOnClick, sseRecieved, went } = listening()
  const event = { type, data: 'po_1' }
  // Has to come before the event: without this step the bell makes no sound, as the next test
  // shows.
  init()
  sseRecieved(event)
  expect(services.chime.play).toHaveBeenCalledTimes(Number(rings))
  sseOnClick(event, 0)
  // A click on a known kind removes its entry and leads away; on an unknown kind it leaves the
  // entry and goes nowhere.
  expect([went, listed()]).toEqual(screen ? [[screen], []] : [[], [type]])
  expect(services.dataSetGetSvc.purchaseOrderDataForSale.get()).toEqual(screen === ORDER ? { _id: 'po_1' } : '')
})

it('lists the newest first, up to the limit, and is silent before the start-up step', () => {
  const { bell, clearSSENotifications, listed, services, showSSEContainer, sseRecieved } = listening()
  services.appState.mergedConfigurationsData = { customerApp: { sseMaxCount: 3 } }
  // Five events come in and 'welcome' is not listed. Of the other four the limit of 3 drops the
  // oldest, 'a'.
  for (const type of ['a', 'b', 'quorvOrderNew', 'welcome', 'd']) sseRecieved({ type })
  showSSEContainer()
  expect([listed(), bell.isListShown]).toEqual([['d', 'quorvOrderNew', 'b'], false])
  expect(services.chime.play).not.toHaveBeenCalled()
  clearSSENotifications(0)
  expect(listed()).toEqual(['quorvOrderNew', 'b'])
})

it('hands a scan to a cart screen only, and reloads the screen that is on show', () => {
  const { services, sseOnClick, sseRecieved, went } = listening()
  const heard: string[] = []
  services.appEvents.on('*', name => void heard.push(String(name)))
  const event = { type: 'scanBillAdd', data: { quorvNumber: '123456' } }
  // The first round runs on a screen without a cart, so only the second one emits the scan.
  for (const state of ['app.items', 'app.sales'] as const) {
    services.appState.currentState = state
    sseRecieved(event)
  }
  // The current screen is still 'app.sales', where this kind leads, so the click emits a reload
  // and pushes nothing.
  sseOnClick(event, 0)
  expect([heard, went]).toEqual([['scanQuorvQRAdd', 'reloadapp.sales'], []])
})

it('makes one customer of a user who scans bills, however often', async () => {
  const { caughtUp, services } = await signedInDevice()
  const created = vi.spyOn(services.customersServerApis, 'createCustomerApi')
  const data = { quorvNumber: '123456', nickName: 'Mia', firstName: 'Mira', lastName: 'Rao', phone: '9000011111' }
  // The second event doesn't wait for the first, so both try to create the customer.
  for (const _scan of [1, 2]) services.quorvSSESvc.sseRecieved({ type: 'scanBillSuccess', data })
  // `sseRecieved` returns before the requests settle, hence the waiting. Sorting makes the order
  // in which they settle irrelevant.
  await vi.waitFor(() =>
    expect(created.mock.settledResults.map(({ type }) => type).sort()).toEqual(['fulfilled', 'rejected'])
  )
  await caughtUp()
  expect(await services.customerDataSvc.getCustomerByQuorvNumber('123456')).toMatchObject({
    first_name: 'Mira',
    nickName: 'Mia',
    phone_number: '9000011111'
  })
})
