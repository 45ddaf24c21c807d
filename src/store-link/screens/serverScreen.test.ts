import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { effectScope, reactive } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { startStoreServer, type StoreServer, type StoreServerOptions } from '../../../store-server/storeServer'
import { memoryDatabases } from '../../../test/harness/memoryDatabases'
import { createTestServices } from '../../../test/harness/testServices'
import { buildNamed } from '../../core/builds'
import type { Services } from '../../core/services'
import { startServices } from '../../app/start'
import type { ZeroconfEvent } from '../../platform/phoneNetwork'
import type { PhoneDevice } from '../../platform/phoneDevice'
import { serverCards } from './serverCards'
import { ServerSelectCntrlr, type ServerSelectScreen } from './ServerSelectCntrlr'

const ends: (() => Promise<unknown>)[] = []
let databases: ReturnType<typeof memoryDatabases>

beforeEach(() => void (databases = memoryDatabases()))
afterEach(async () => {
  for (const end of ends.splice(0).reverse()) await end()
})

async function storeServer(options?: StoreServerOptions): Promise<StoreServer> {
  const server = await startStoreServer(options)
  ends.push(() => server.close())
  return server
}

/** The client, started on the test's one device, with the server screen on show. */
function openClient(phoneDevice?: Partial<PhoneDevice>) {
  const device: Partial<PhoneDevice> = {
    whenReady: async () => {},
    id: async () => 'phone',
    ownIpAddress: async () => undefined,
    browseZeroconf: () => () => {}
  }
  const services = createTestServices({
    localDatabases: databases,
    phoneDevice: { ...device, ...phoneDevice } as PhoneDevice
  })
  startServices(services)
  const screen = reactive({}) as ServerSelectScreen
  const visit = effectScope()
  visit.run(() => ServerSelectCntrlr(screen, services))
  ends.push(() => services.appLifetime.stop())
  return { services, screen, cards: () => serverCards(services.appState, services.storeLink) }
}

const openPopup = ({ popups }: Services) => vi.waitFor(() => popups.open[0] ?? Promise.reject(new Error('no popup')))
const linked = ({ appState }: Services) => vi.waitFor(() => expect(appState.serverLinkStep).toBe('ready'))
const maindbUrl = ({ tendrikPouchSvc }: Services) => tendrikPouchSvc.getThisRemotePouchDB('maindb')?.name

test.each([
  ['10.0.0.7', '', 'Input format should be :  00.00.00.00:0000'],
  ['10.0.0.7:3000', '10.0.0.7', 'Input format should be :  00.00.00.00:0000'],
  ['localhost:3000', '', 'Input format should be :  00.00.00.00:0000'],
  [
    '127.0.0.1:1',
    '',
    'Update Your Desktop App to Latest Version\nNo server answers at 127.0.0.1:1. Please check the address.'
  ]
])('the typed address %j with the database %j is refused: %s', async (server, database, text) => {
  const { services, screen } = openClient()
  void screen.sendIP(server, database)
  expect((await openPopup(services)).text).toBe(text)
  expect(services.storeLink.server).toBeUndefined()
  expect(await services.tendrikPouchSvc.getCloudIp()).toEqual({})
})

test('a typed address leads to its server, and a typed database address to the database of that server only', async () => {
  const [server, otherServer] = await Promise.all([storeServer(), storeServer()])
  const { services, screen, cards } = openClient()

  await screen.sendIP(`127.0.0.1:${server.port}`, `localhost:${server.couchPort}`)
  await linked(services)
  expect(services.storeLink.server).toMatchObject({ serverIp: '127.0.0.1', port: String(server.port) })
  expect(maindbUrl(services)).toContain(`http://localhost:${server.couchPort}/`)
  expect(cards()).toMatchObject([{ id: server.serverId, title: 'Green Basket', state: 'live' }])

  screen.selectThisTendrikServer({ serverIp: '127.0.0.1', port: otherServer.port })
  await linked(services)
  expect(maindbUrl(services)).toContain(`http://127.0.0.1:${otherServer.couchPort}/`)

  await screen.prepareManualIpInput()
  expect(screen.manualTendrikIpDetails).toEqual({
    serverIp: `127.0.0.1:${server.port}`,
    couchIp: `localhost:${server.couchPort}`
  })
})

test('a remembered shop opens without its server, from what the device holds, and goes live when the server is back', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'shop-'))
  ends.push(() => rm(folder, { recursive: true }))
  const server = await startStoreServer({ folder })
  const { port, serverId } = server

  const before = openClient()
  before.screen.selectThisTendrikServer({ serverIp: '127.0.0.1', port })
  await linked(before.services)
  const isRemembered = new Promise(resolve =>
    before.services.appEvents.on('savedServerConnectionInfo', () => resolve(true))
  )
  await before.services.loginServerApis.loginApi({ name: 'admin', username: 'admin', password: 'admin' })
  await isRemembered
  await vi.waitFor(async () =>
    expect(await before.services.tendrikPouchSvc.getThisLocalPouchDB('maindb')?.get('unit_1')).toBeDefined()
  )
  await before.services.appLifetime.stop()
  await server.close()

  let sight: (event: ZeroconfEvent) => void = () => {}
  const { services, screen, cards } = openClient({
    browseZeroconf: (_type, _domain, listener) => ((sight = listener), () => {})
  })
  const { appState, configDataSvc, navHandler } = services
  await vi.waitFor(() => expect(cards()).toMatchObject([{ id: serverId, title: 'Green Basket', state: 'offline' }]))
  const [card] = cards()
  if (card.state === 'live') throw new Error('The server is closed')

  const openView = async () => {
    screen.selectOffSiteTendrikServer(card.entry)
    await vi.waitFor(() => expect(navHandler.getCurrentState()).toBe('app.permitted_modules'))
  }
  await openView()
  await services.shell.logOut()
  expect(appState).toMatchObject({ offsiteView: false, isLoggedIn: false })
  expect(navHandler.getCurrentState()).toBe('app.servers')

  await openView()
  expect(appState).toMatchObject({
    offsiteView: true,
    cloudOnlineView: false,
    isLoggedIn: true,
    loggedInEmployeeId: 'admin'
  })
  expect(appState.mergedConfigurationsData?.locationName?.value).toBe('Green Basket')
  await vi.waitFor(() => expect(services.itemDataSvc.getAllUnits()).not.toEqual([]))

  await storeServer({ folder, port })
  const txtRecord = { appType: 'retail', serverId, locationName: 'Green Basket' }
  sight({ action: 'added', service: { name: 'counter-pc', port, ipv4Addresses: ['127.0.0.1'], txtRecord } })
  const question = await openPopup(services)
  expect(question).toMatchObject({ title: "Now You're Connected", text: 'Going Live' })
  expect(configDataSvc.isOffSiteAccess()).toBe(true)
  question.choose('OK')
  await linked(services)
  expect(appState).toMatchObject({ offsiteView: false, isLoggedIn: false })
  expect(navHandler.getCurrentState()).toBe('app.login')
})

test('a demonstration build logs in once after a logout, however often the screen was visited', () => {
  const services = createTestServices({
    localDatabases: databases,
    APPCONFIG: Object.assign(buildNamed('retail'), { appName: 'combo' })
  })
  const demoLogin = vi.spyOn(services.loginServerApis, 'demoLogin')
  const visits = effectScope()
  for (let visit = 0; visit < 2; visit++)
    visits.run(() => ServerSelectCntrlr(reactive({}) as ServerSelectScreen, services))
  services.appEvents.emit('appLogOut')
  expect(demoLogin).toHaveBeenCalledOnce()
})
