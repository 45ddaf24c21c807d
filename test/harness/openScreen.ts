/**
 * A screen with its real controller, on a signed-in device whose lists are filled. It needs no page;
 * mountTemplate draws it. All that it starts ends with the test.
 *
 *   const shop = serverForTests()   // the demonstration shop, for the whole file
 *   const { screen, answer } = await openScreen<CustomersScreen>('app.customers', { shop, user: 'cashier' })
 */
import { afterAll, beforeAll, onTestFinished } from 'vitest'
import { effectScope, nextTick, reactive, watch, toValue } from 'vue'
import { startStoreServer, type StoreServer, type StoreServerOptions } from '../../store-server/storeServer'
import type { StateParams } from '../../src/common/navigation/screenRouter'
import { buildNamed } from '../../src/core/builds'
import { screenStates, type StateName } from '../../src/core/screenStates'
import type { Services } from '../../src/core/services'
import type { DeviceStorage } from '../../src/platform/deviceStorage'
import { LISTENERS } from '../../src/app/start'
import { startDataServices } from '../../src/login/startAfterLogin'
import { hasCaughtUp, marksOf } from './caughtUp'
import { noteFault } from './faults'
import { linkToShop } from './linkToShop'
import { waitUntil } from './patience'
import { createTestServices } from './testServices'

export interface TestShop {
  /** There once the tests have begun. */
  server: StoreServer
  options: StoreServerOptions
}

export interface DeviceOptions {
  /** Absent: a shop for this test alone, made with these options or the demonstration's retail data. */
  shop?: TestShop | StoreServerOptions
  /** The demonstration's users have their names as passwords. */
  user?: string
  password?: string
  replaced?: Partial<Services>
  /** For all tests of a file, which stops its `appLifetime` after the last. */
  isShared?: boolean
}

export interface TestDevice {
  services: Services
  server: StoreServer
  /** Goes to a screen, as a tile or another screen would. */
  open<Screen extends object>(state: StateName, parameters?: StateParams): Promise<Screen>
  /** Waits until the client has gone to this screen by itself. */
  arrivedAt<Screen extends object>(state: StateName): Promise<Screen>
  /** Waits for a popup with this button and presses it. Gives its title and text, a line each. */
  answer(button: string): Promise<string>
  /** Waits until the lists show what the server holds now. */
  caughtUp(): Promise<void>
}

/** Lets mountTemplate draw a screen with the services that filled it. */
export const servicesOfScreens = new WeakMap<object, Services>()

/** One store server for all tests of a file or group. */
export function serverForTests(options: StoreServerOptions = {}): TestShop {
  const shop = { options } as TestShop
  beforeAll(async () => {
    shop.server = await startStoreServer({ data: 'demo', ...options })
  })
  afterAll(() => shop.server.close())
  return shop
}

export async function openScreen<Screen extends object>(
  state: StateName,
  options: DeviceOptions & { parameters?: StateParams } = {}
): Promise<TestDevice & { screen: Screen }> {
  const device = await signedInDevice(options)
  return { ...device, screen: await device.open<Screen>(state, options.parameters) }
}

/** At the home screen: for tests of services, and those that prepare something before their screen opens. */
export async function signedInDevice(deviceOptions: DeviceOptions = {}): Promise<TestDevice> {
  const { shop = {}, user = 'admin', password = user, replaced, isShared } = deviceOptions
  const { server, options } = 'server' in shop ? shop : await shopForOneTest(shop)
  const APPCONFIG = buildNamed(options.appType ?? 'retail')
  const services = createTestServices({ APPCONFIG, deviceStorage: memoryStorage(), ...replaced })
  if (!isShared) onTestFinished(() => services.appLifetime.stop())
  for (const name of LISTENERS) void services[name]
  await linkToShop(services, server)
  await signIn(services, user, password)

  const caughtUp = () => waitUntil('the lists have come', async () => hasCaughtUp(services, await marksOf(server)))
  await caughtUp()
  return { services, server, caughtUp, ...screensOf(services), answer: button => answerPopup(services, button) }
}

async function shopForOneTest(options: StoreServerOptions): Promise<TestShop> {
  const server = await startStoreServer({ data: 'demo', ...options })
  onTestFinished(() => server.close())
  return { server, options }
}

let lastDevice = 0

async function signIn(services: Services, name: string, password: string): Promise<void> {
  const { APPCONFIG, appState, loginServerApis, navHandler } = services
  const clientType = (appState.clientType = APPCONFIG.clientType === 'DeskTopApp' ? 'DeskTopApp' : 'MobileApp')
  const clientId = (APPCONFIG.clientId = appState.mobileClientId = `test-device-${++lastDevice}`)
  await loginServerApis.loginApi({ name, username: name, password, clientType, clientId })
  navHandler.setRootAndGo('app.permitted_modules')
  startDataServices(services)
}

/** Does what ScreenHost does in a page: each visit gets a fresh screen, and the one before ends. */
function screensOf(services: Services): Pick<TestDevice, 'open' | 'arrivedAt'> {
  const { controllers, modalViews, navHandler, screenRouter } = services
  let shown: { state: StateName; screen: object } | undefined
  const stop = watch(screenRouter.visit, (visit, _before, onCleanup) => {
    if (!visit) return
    const screen = reactive({})
    const scope = effectScope(true)
    onCleanup(() => (scope.stop(), modalViews.removeAllOf(screen)))
    servicesOfScreens.set(screen, services)
    shown = { state: visit.state, screen }
    try {
      scope.run(() => controllers.get(screenStates[visit.state].controller)?.(screen as never, services))
    } catch (error) {
      noteFault(error)
    }
  })
  services.appLifetime.onStop(stop)

  return {
    async open<Screen>(state: StateName, parameters?: StateParams) {
      if (!screenRouter.isBuilt(state)) throw new Error(`No feature has the controller of "${state}"`)
      const before = screenRouter.visit.value
      if (before?.state === state) throw new Error(`"${state}" is open already`)
      let opened: typeof shown
      // Taken at once, since a controller may lead on to another screen.
      const stopLooking = watch(screenRouter.visit, () => (opened ??= shown), { flush: 'post' })
      navHandler.push(state, parameters)
      await waitUntil(`"${state}" opens`, () => opened).finally(stopLooking)
      if (opened?.state !== state) throw new Error(`"${state}" was refused: the client went to "${opened?.state}"`)
      return opened.screen as Screen
    },
    async arrivedAt<Screen>(state: StateName) {
      await waitUntil(`"${state}" opens`, () => shown?.state === state)
      return shown!.screen as Screen
    }
  }
}

async function answerPopup({ popups }: Services, button: string): Promise<string> {
  const find = () => popups.open.findLast(({ buttons }) => buttons.some(({ text }) => text === button))
  await waitUntil(`a popup offers "${button}"`, find)
  const { title, text = '', choose } = find()!
  choose(button)
  await nextTick()
  const words = [toValue(text)].flat().map(part => (typeof part === 'string' ? part : part.bold))
  return [title, words.join('')].filter(Boolean).join('\n')
}

function memoryStorage(): DeviceStorage {
  const values = new Map<string, string>()
  return {
    get: async key => values.get(key),
    set: async (key, value) => void values.set(key, value),
    remove: async key => void values.delete(key),
    freeSpace: async () => undefined
  }
}
