import { expect, test, vi } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { BuildConfig } from '../../core/buildConfig'
import { buildNamed } from '../../core/builds'
import type { Services } from '../../core/services'
import type { PhoneDevice } from '../../platform/phoneDevice'
import type { ZeroconfEvent } from '../../platform/phoneNetwork'
import type { Socket } from '../../platform/socketClient'
import { ACCESS_TYPE, type PingAnswer, type RememberedServer, type TendrikServerDetails } from '../serverRecords'

type Network = Record<string, unknown>

const greenBasket: PingAnswer = {
  name: 'counter-pc',
  serverId: 'shop-1',
  appType: 'retail',
  brand: 'Wendamo',
  port: 3000,
  serverIp: '192.168.1.5',
  locationName: 'Green Basket'
}

/** A phone at 192.168.1.37 in a network where only the listed addresses answer, each with its value. */
function onNetwork(network: Network, build: Partial<BuildConfig> = {}, replaced: Partial<Services> = {}) {
  const asked: string[] = []
  let zeroconf: (event: ZeroconfEvent) => void = () => {}
  const httpClient = {
    async get(url: string) {
      asked.push(url)
      const server = Object.keys(network).find(address => url.startsWith(address))
      if (!server) throw new Error('nobody there')
      return { data: await network[server] }
    }
  } as unknown as Services['httpClient']
  const phoneDevice = {
    whenReady: async () => {},
    ownIpAddress: async () => '192.168.1.37',
    browseZeroconf(_type, _domain, listener) {
      zeroconf = listener
      return () => {}
    }
  } as Partial<PhoneDevice> as PhoneDevice
  const socketClient = { connect: () => ({ on() {}, close() {} }) as unknown as Socket }

  const config = Object.assign(buildNamed('retail'), build)
  const services = createTestServices({ APPCONFIG: config, httpClient, phoneDevice, socketClient, ...replaced })
  void services.tendrikServerSvc
  return { services, asked, announce: (event: ZeroconfEvent) => zeroconf(event) }
}

const terminal = { runEnvironment: 'electron', isTerminal: true, appRunLocation: 'terminal' } as const

const shownIds = ({ appState }: Services) => Object.keys(appState.tendrikQuorvServers4MAPP ?? {})
const soon = () => new Promise(resolve => setTimeout(resolve, 5))

test('the sweep asks each host of the network once and finds a server once, where it says it is', async () => {
  const { services, asked } = onNetwork({
    'http://192.168.1.5:3000': greenBasket,
    'http://192.168.1.50:3000': greenBasket
  })
  services.appEvents.emit('deviceready')
  await vi.waitFor(() => expect(services.appState.isSearchingServers).toBe(false))
  expect(asked).toHaveLength(254)
  expect(asked).toContain('http://192.168.1.254:3000/licence/pingtestApi')
  expect(Object.values(services.appState.tendrikQuorvServers4MAPP!)).toMatchObject([
    { serverId: 'shop-1', tendrikServerUrl: 'http://192.168.1.5:3000', locationName: 'Green Basket' }
  ])
  expect(services.navHandler.getCurrentState()).toBe('app.servers')
})

test.each([
  ['our server', {}, true],
  ['the brand in other letters', { brand: 'WENDAMO' }, true],
  ['another brand', { brand: 'Other' }, false],
  ['no brand', { brand: undefined }, false],
  ['another app type', { appType: 'restaurant' }, false],
  ['no name', { name: undefined }, false],
  ['no id', { serverId: undefined }, false]
])('a sweep answer with %s', async (_case, changes, isTaken) => {
  const { services } = onNetwork({ 'http://192.168.1.5:3000': { ...greenBasket, ...changes } })
  services.appEvents.emit('deviceready')
  await vi.waitFor(() => expect(services.appState.isSearchingServers).toBe(false))
  expect(shownIds(services)).toEqual(isTaken ? ['shop-1'] : [])
})

test('a terminal asks each network of its host once', async () => {
  const addresses = ['127.0.0.1', '10.0.0.5', '10.0.0.9', '10.0.1.5']
  const networkAddresses = () =>
    addresses.map(address => ({
      interfaceName: 'eth0',
      address,
      mac: '',
      family: 'IPv4',
      internal: address === '127.0.0.1'
    }))
  const desktopShell = { ...createTestServices().desktopShell, networkAddresses }
  const { services, asked } = onNetwork({ 'http://10.0.1.7:3000': greenBasket }, terminal, { desktopShell })
  await vi.waitFor(() => expect(services.appState.tendrikServerList).toMatchObject([{ serverId: 'shop-1' }]))
  expect(asked).toHaveLength(2 * 254)
  expect(services.navHandler.getCurrentState()).toBe('app.servers')
})

const txtRecord = { appType: 'retail', serverId: 'shop-1', locationName: 'Green Basket', serverIp: '192.168.1.5' }

test.each([
  ['that is ours', {}, {}, true],
  ['without addresses but one in its text', { ipv4Addresses: [] }, {}, true],
  ['of another app type', { txtRecord: { ...txtRecord, appType: 'lodging' } }, {}, false],
  ['without a place name', { txtRecord: { ...txtRecord, locationName: 'undefined' } }, {}, false],
  ['that turns out to be another server', {}, { serverId: 'shop-2' }, false],
  ['of another brand', {}, { brand: 'Other' }, false]
])('a zeroconf service %s', async (_case, service, answer, isTaken) => {
  const { services, announce } = onNetwork({ 'http://192.168.1.5:3010': { ...greenBasket, ...answer } })
  services.appEvents.emit('deviceready')
  await vi.waitFor(() => expect(services.appState.isSearchingServers).toBe(false))
  const announced = {
    name: 'counter-pc',
    port: 3010,
    ipv4Addresses: ['10.0.0.1', '192.168.1.5'],
    txtRecord,
    ...service
  }
  announce({ action: 'added', service: announced })
  await soon()
  expect(shownIds(services)).toEqual(isTaken ? ['shop-1'] : [])
  announce({ action: 'removed', service: announced })
  expect(shownIds(services)).toEqual([])
})

function remembered(services: Services): RememberedServer {
  const serverInfo = {
    serverSerilaNumber: 'shop-1',
    appName: 'retail',
    serverIp: '192.168.1.5',
    tendrikServerUrl: 'http://192.168.1.5:3000',
    cloudCouch: { host: 'relays.example', apiKey: 'key', api: { cloudSyncDetails: '/details' } }
  }
  services.appState.recentlyConnectedServerInfos = { 'shop-1': { serverInfo } as RememberedServer }
  return services.appState.recentlyConnectedServerInfos['shop-1']
}

const relay = { 'https://relays.example/details': { Host: '10.9.9.9' } }

test.each([
  ['answers', { 'http://192.168.1.5': greenBasket, ...relay }, ACCESS_TYPE.ONSITE],
  ['is silent but has a relay', relay, ACCESS_TYPE.ONLINE],
  [
    'gave its address to another server',
    { 'http://192.168.1.5': { ...greenBasket, serverId: 'shop-2' } },
    ACCESS_TYPE.OFFSITE
  ]
])('a remembered server that %s', async (_case, network, connectionType) => {
  const { services } = onNetwork(network)
  const { serverInfo } = remembered(services)
  services.appEvents.emit('checkIfRecentlyConntdSrvrsAreLive')
  await soon()
  expect(serverInfo).toMatchObject({ connectionType, serverIp: '192.168.1.5' })
})

test('a late relay does not replace a server that answers by now', async () => {
  let answerOfRelay = (_relay: unknown) => {}
  const network: Network = { 'https://relays.example': new Promise(resolve => (answerOfRelay = resolve)) }
  const { services } = onNetwork(network)
  const { serverInfo } = remembered(services)
  services.appEvents.emit('checkIfRecentlyConntdSrvrsAreLive')
  await soon()
  expect(serverInfo.connectionType).toBe(ACCESS_TYPE.OFFSITE)

  network['http://192.168.1.5'] = greenBasket
  services.appEvents.emit('checkIfRecentlyConntdSrvrsAreLive')
  await soon()
  answerOfRelay({ Host: '10.9.9.9' })
  await soon()
  expect(serverInfo.connectionType).toBe(ACCESS_TYPE.ONSITE)
})

test.each([
  ['OK', true],
  ['Cancel', false]
])('%s to the view whose server is back', async (answer, isLive) => {
  const { services, announce } = onNetwork({ 'http://192.168.1.5:3000': greenBasket })
  const { appEvents, appState, configDataSvc, popups } = services
  const chosen = vi.fn()
  appEvents.on('onTendrikServerSelect', chosen)
  configDataSvc.setConnectionType(ACCESS_TYPE.OFFSITE)
  configDataSvc.setOffSiteServerDetails(remembered(services))
  appEvents.emit('appLogOut')
  const service = { name: 'counter-pc', port: 3000, ipv4Addresses: ['192.168.1.5'], txtRecord }
  announce({ action: 'added', service })
  announce({ action: 'added', service })
  await soon()
  expect(popups.open.map(({ title }) => title)).toEqual(["Now You're Connected"])
  popups.open[0].choose(answer)
  await soon()
  expect(chosen).toHaveBeenCalledTimes(isLive ? 1 : 0)
  expect(configDataSvc.isOnSiteAccess()).toBe(isLive)
  expect(appState.offsiteView).toBe(!isLive)
})

const serversOwnClient = { runEnvironment: 'electron', appRunLocation: 'terminal' } as const

test.each([
  ['a phone', {}, '192.168.1.5', true],
  ['a phone', {}, 'localhost', false],
  ['a phone', {}, '192.168.1', false],
  ['a phone', {}, '192.168.001.005', false],
  ['a terminal', terminal, '192.168.1.5', true],
  ['the server’s own client', serversOwnClient, '192.168.1.5', false],
  ['the server’s own client', serversOwnClient, 'localhost', true]
])('%s (%o) and the address %s', async (_client, build, serverIp, isAnnounced) => {
  const { services } = onNetwork({}, build)
  const announced: TendrikServerDetails[] = []
  services.appEvents.on('tendrikServerInitDone', server => void announced.push(server))
  services.appEvents.emit('onTendrikServerSelect', { serverIp, port: 3000, appName: 'retail' })
  expect(announced.map(server => server.tendrikServerUrl)).toEqual(isAnnounced ? [`http://${serverIp}:3000`] : [])
})
