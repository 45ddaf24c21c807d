/*
 * These tests play the store server against a client built from the test services: an EventEmitter
 * takes the place of the socket, so an emit on it is a push. Each test builds its client with
 * linkedClient, calls connect for a link, and then reads the effects from the open popups, the app
 * state or the mocked shell and printer. The handlers sit on a link only once the connected event
 * has been emitted, so a push before connect would reach nobody.
 */
import { EventEmitter } from 'node:events'
import { expect, test, vi } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { BuildConfig } from '../../core/buildConfig'
import { buildNamed } from '../../core/builds'
import type { Services } from '../../core/services'
import type { DesktopShell } from '../../platform/desktopShell'

/**
 * Spread or passed into a build to make it the desktop program. Without it these tests expect a
 * phone: no print jobs, and no quit after an update.
 */
const DESKTOP: Partial<BuildConfig> = { runEnvironment: 'electron' }

/** The client with a link on which the store server can push. */
function linkedClient(build: Partial<BuildConfig> = {}) {
  // The cast below hides that this is only part of a shell. A service that begins to use another
  // member of it fails here at run time, not in the type check.
  const desktopShell = {
    createLogger: () => ({ log() {} }),
    quit: vi.fn(),
    focusWindow: vi.fn(),
    showFileInFolder: vi.fn(async () => {})
  }
  // The other members come from a second, throwaway set of services; the mocks record the calls
  // and print nothing.
  const printHelperSvc = {
    ...createTestServices().printHelperSvc,
    print: vi.fn(),
    printReceiveReciept: vi.fn(),
    printCreditReceipt: vi.fn(),
    printKot: vi.fn()
  }
  // The service looks up socketServer at each connected event, so connect can swap the emitter
  // inside this one object. The terminal's own server stays unheard, as its updates are not
  // enabled.
  const sockets = { socketServer: new EventEmitter(), isTerminalUpdateEnabled: () => false }
  const services = createTestServices({
    APPCONFIG: Object.assign(buildNamed('retail'), { clientId: 'till-1' }, build),
    desktopShell: desktopShell as Partial<DesktopShell> as DesktopShell,
    printHelperSvc,
    tendrikSocktServr: sockets as unknown as Services['tendrikSocktServr']
  })
  // The values are thrown away. Reading them is what counts: the subscriptions to the connected
  // event must exist before connect emits it.
  void [services.tendrikUpdateSvc, services.pushedPrintJobs]

  // Each call makes a new emitter, as a change of shop does. The swap has to come before the
  // event, because the handlers go to whatever socketServer holds at that moment.
  function connect(): EventEmitter {
    sockets.socketServer = new EventEmitter()
    services.appEvents.emit('tendrikSocktServr_Connctd')
    return sockets.socketServer
  }
  return {
    services,
    desktopShell,
    printHelperSvc,
    connect,
    // The same event with the same emitter: the link is back, but it is not a new one.
    reconnect: () => services.appEvents.emit('tendrikSocktServr_Connctd')
  }
}

const titles = ({ popups }: Services) => popups.open.map(({ title }) => title)
/**
 * The clientId equals the one that linkedClient configures, so this result is meant for the client
 * under test.
 */
const tallyResult = { clientId: 'till-1', message: 'Exported', path: '/exports/may.xml' }

// Three connected events, but two links. If the reconnect attached the handlers again, or the
// first shop's link kept them, there would be a popup too many.
test('what the server pushes is handled once, on the newest link only', () => {
  const { services, connect, reconnect } = linkedClient()
  const firstShop = connect()
  reconnect()
  const secondShop = connect()

  firstShop.emit('tallyExportDone', tallyResult)
  expect(titles(services)).toEqual([])
  secondShop.emit('tallyExportDone', tallyResult)
  expect(titles(services)).toEqual(['Tally Export'])
})

// The popup and the call to the shell are checked without waiting: the handler doesn't await the
// popup, and so gets to the folder within the emit.
test('the result of an export reaches only the terminal that asked for it', () => {
  const { services, desktopShell, connect } = linkedClient(DESKTOP)
  const link = connect()
  link.emit('tallyExportDone', { ...tallyResult, clientId: 'till-2' })
  expect(titles(services)).toEqual([])
  link.emit('tallyExportDone', tallyResult)
  expect(services.popups.open).toMatchObject([{ text: [{ bold: 'Exported' }] }])
  expect(desktopShell.showFileInFolder).toHaveBeenCalledWith('/exports/may.xml')
})

/**
 * The order matters: eventNames lists events in the order in which they were attached, and toEqual
 * compares it with this list.
 */
const JOBS = ['printSalesReceipt', 'printPurchaseReceipt', 'printCreditReceipt', 'printKotReceipt']
test.each<[string, Partial<BuildConfig>, string[]]>([
  ["the server's own machine", DESKTOP, JOBS],
  ["a terminal on the server's own machine", { ...DESKTOP, isTerminal: true, bLocalServer: true }, JOBS],
  ['a terminal elsewhere', { ...DESKTOP, isTerminal: true, bLocalServer: false }, []],
  ['a phone', {}, []]
])('print jobs on %s', (_where, build, heard) => {
  // The link carries the handlers for updates, exports and invoices too, so only the names that
  // begin with "print" are compared.
  const link = linkedClient(build).connect()
  expect(link.eventNames().filter(name => String(name).startsWith('print'))).toEqual(heard)
})

// Category 3 belongs to the Kitchen profile, so soup and rice go there. Category 9 is in no
// profile, so water goes to the main printer, Counter. Rice states its 4 as quantity_purchased and
// is printed with quantity 4 beside it.
test('each kitchen printer gets a ticket with its own lines', () => {
  const { services, printHelperSvc, connect } = linkedClient(DESKTOP)
  services.appState.mergedConfigurationsData = {
    kotPrinter: { printerName: 'Counter', categoryProfiles: [{ categories: [3], printer: 'Kitchen' }] }
  }
  // Store servers may say either how many.
  const [soup, water, rice] = [
    { categoryId: 3, quantity: 2 },
    { categoryId: 9, quantity: 1 },
    { categoryId: 3, quantity_purchased: 4 }
  ]
  connect().emit('printKotReceipt', { kotInfo: { kot_items: [soup, water, rice] }, user: 'anna', order_no: 12 })
  expect(printHelperSvc.printKot.mock.calls).toEqual([
    [{ kotInfo: { kot_items: [soup, { ...rice, quantity: 4 }] }, user: 'anna', tableNo: '', order_no: 12 }, 'Kitchen'],
    [{ kotInfo: { kot_items: [water] }, user: 'anna', tableNo: '', order_no: 12 }, 'Counter']
  ])
})

// The link is the same, so no handler moves; the overlay goes because the connected event itself
// calls serverIsBack.
test('an update that fails does not keep its overlay once the server answers again', () => {
  const { services, connect, reconnect } = linkedClient()
  connect().emit('updateStarted')
  expect(services.loadingOverlay).toMatchObject({ isShown: true, text: 'Update Started...' })
  reconnect()
  expect(services.loadingOverlay.isShown).toBe(false)
})

test.each<[string, Partial<BuildConfig>, number]>([
  ['ends the desktop program', DESKTOP, 1],
  ['leaves a phone running', {}, 0]
])('the answer to a finished update %s', async (_case, build, quits) => {
  const { services, desktopShell, connect } = linkedClient(build)
  connect().emit('prepare2Restart')
  services.popups.open[0].choose('Cancel')
  // The choice settles the popup's promise, and the code after its await runs in a microtask. This
  // lets it run before quit is counted.
  await Promise.resolve()
  expect(services.appState.isUpdateAvailable).toBe(true)
  expect(desktopShell.quit).toHaveBeenCalledTimes(quits)
})

// Here isBuilt is not mocked, so the router's own answer about the registration screen ends the
// reaction before it asks anything.
test('a marketplace invoice disturbs nobody where the registration has no page', () => {
  const { services, connect } = linkedClient(DESKTOP)
  services.appState.currentState = 'app.sales'
  connect().emit('registerQuorvSale')
  expect(services.popups.open).toEqual([])
})

// A question of undefined means that the screen opens without asking, as from a home screen.
test.each([
  ['app.permitted_modules', undefined, 'opens'],
  ['app.sales', 'Go to Sale Registration Page ?', 'opens'],
  ['app.quorvSaleMapping', 'Reload this Page ?', 'reloads']
])(
  'a marketplace invoice that arrives at %s asks %j and %s the registration',
  async (currentState, question, result) => {
    const { services, connect } = linkedClient(DESKTOP)
    services.appState.currentState = currentState as never
    vi.spyOn(services.screenRouter, 'isBuilt').mockReturnValue(true)
    const push = vi.spyOn(services.navHandler, 'push').mockReturnValue()
    const reload = vi.fn()
    services.appEvents.on('newQuorvInvoice', reload)

    const link = connect()
    link.emit('registerQuorvSale')
    // The second invoice comes while the question about the first is still open, and must not add
    // another popup.
    link.emit('registerQuorvSale')
    expect(services.popups.open.map(({ text }) => text)).toEqual(question ? [question] : [])
    // From a home screen there is no popup to answer, hence the optional call.
    services.popups.open[0]?.choose('OK')
    await vi.waitFor(() => expect(result === 'opens' ? push : reload).toHaveBeenCalled())
    expect(result === 'opens' ? reload : push).not.toHaveBeenCalled()
  }
)

test('after a login the version that the server tells is kept, whether or not an update waits', async () => {
  const { services, connect } = linkedClient()
  // No link has been heard yet, so this login asks nothing. The logins after connect do.
  services.appEvents.emit('employeeLogginSuccess')
  connect()
  const answers = [
    { currentServerVersion: '1.2' },
    { available: true, myself: 'RUZivedaDu', currentServerVersion: '1.3' }
  ]
  services.configDataSvc.from = key => `http://127.0.0.1:3000/${key}`
  // Each request takes the next answer, so the first login gets 1.2 without an update and the
  // second gets 1.3 with one.
  const request = vi.spyOn(services.httpClient, 'request').mockImplementation(async () => ({ data: answers.shift() }))
  services.APPCONFIG.serverSerialNumber = 'shop-1'

  services.appEvents.emit('employeeLogginSuccess')
  await vi.waitFor(() => expect(services.APPCONFIG.currentServerVersion).toBe('1.2'))
  expect(request.mock.calls).toMatchObject([[{ method: 'GET', params: { serverId: 'shop-1' } }]])
  expect(services.appState.updateAvailable).toBe(false)

  services.appEvents.emit('employeeLogginSuccess')
  // The version is stored last, after the update has been noted, so once it is 1.3 the state below
  // is complete.
  await vi.waitFor(() => expect(services.APPCONFIG.currentServerVersion).toBe('1.3'))
  expect(services.appState).toMatchObject({ updateAvailable: true, isUpdatesExist: { server: true, client: false } })
})
