/*
 * Runs the service against real store servers started for each test, with devices built from test
 * services. A test links a device to a shop, logs in where the case needs it, and then looks at
 * the replicas, the remembered servers or the popups. Copying goes on in the background, so
 * results are polled for rather than read once. Servers and devices register their own end in a
 * shared list, which is worked off after each test.
 */
import { afterEach, expect, it, vi } from 'vitest'
import type { StoredDocument } from '../../../../store-server/documents'
import { startStoreServer, type StoreServer } from '../../../../store-server/storeServer'
import { linkToShop, logIn } from '../../../../test/harness/linkToShop'
import { createTestServices } from '../../../../test/harness/testServices'
import type { BuildConfig } from '../../../core/buildConfig'
import type { Services } from '../../../core/services'

/**
 * Worked off backwards, so a device made after its server stops before that server closes. The
 * splice empties the list, and the next test begins with none of these ends.
 */
const ends: (() => Promise<void>)[] = []
afterEach(async () => {
  for (const end of ends.splice(0).reverse()) await end()
})

async function shopWith(maindb: StoredDocument[] = []): Promise<StoreServer> {
  const server = await startStoreServer({ data: { maindb } })
  ends.push(() => server.close())
  return server
}

/**
 * Passing the localDatabases of an earlier device gives the new one the same stored data; without
 * them it starts on its own.
 */
function device(replaced: Partial<Services> = {}): Services {
  const services = createTestServices(replaced)
  ends.push(() => services.appLifetime.stop())
  return services
}

/** The same device after a restart of the application. */
async function restarted(
  { appLifetime, localDatabases }: Services,
  build: Partial<BuildConfig> = {}
): Promise<Services> {
  // The old device is stopped first, so that two of them do not work on the same databases at
  // once. The build settings are assigned before the service is first touched, since it may read
  // them as it starts.
  await appLifetime.stop()
  const services = device({ localDatabases })
  Object.assign(services.APPCONFIG, build)
  void services.tendrikPouchSvc
  return services
}

/** Without the documents that every shop has. */
async function localIds({ tendrikPouchSvc }: Services): Promise<string[]> {
  // Answers an empty list while no replica is open, so a poll can simply go on while the databases
  // are being replaced.
  const answer = await tendrikPouchSvc.getThisLocalPouchDB('maindb')?.allDocs()
  return answer?.rows.map(row => row.id).filter(id => /^(marker|table)_/.test(id)) ?? []
}

it('copies a shop anew that has another marker than its server, and keeps what else is on the device', async () => {
  const shop = await shopWith([{ _id: 'marker_1' }, { _id: 'table_1' }])
  const services = device()
  const tables = services.pouchChangesEventHelper.initCollection2('table')
  await linkToShop(services, shop)
  await logIn(services)
  await services.tendrikPouchSvc.saveCloudIp('1.2.3.4:3000', '')
  await expect.poll(() => localIds(services)).toEqual(['marker_1', 'table_1'])

  const copy = services.tendrikPouchSvc.getThisLocalPouchDB('maindb')!
  // "marker_0" sorts before "marker_1" and is thus the one compared. The server answers with
  // "marker_1", so the replica is taken for that of another database and deleted.
  await copy.put({ _id: 'marker_0' })
  await services.tendrikPouchSvc.compareLocalPouchWithCouchDB(copy)

  await expect.poll(() => localIds(services)).toEqual(['marker_1', 'table_1'])
  // The collection was made before the link and is never renewed here, so it has to follow the new
  // replica by itself.
  await expect.poll(() => tables.list.length).toBe(1)
  // One popup also proves that the deletion worked, as a failure would have shown an "Error" popup
  // instead.
  expect(services.popups.open.map(popup => popup.text)).toEqual(['Please Restart The Application NOW!!!'])
  expect((await services.tendrikPouchSvc.getCloudIp()).ip).toBe('1.2.3.4:3000')
})

it('opens the replicas anew when the device has closed one', async () => {
  const shop = await shopWith([{ _id: 'table_1' }])
  const services = device()
  await linkToShop(services, shop)
  await expect.poll(() => localIds(services)).toEqual(['table_1'])
  const closed = services.tendrikPouchSvc.getThisLocalPouchDB('maindb')!
  // The database stays open in truth; only these two operations fail, as they would after a close.
  // The document put next gives the replication something to write and so lets it meet the
  // failure.
  for (const operation of ['info', 'bulkDocs'] as const)
    vi.spyOn(closed, operation).mockRejectedValue(new Error('The connection is closing'))

  await shop.databases.maindb.put({ _id: 'table_2' })
  await expect.poll(() => localIds(services), { timeout: 4000 }).toEqual(['table_1', 'table_2'])
  // Another object under the same name shows that the set was opened anew, not that the old
  // replica recovered.
  expect(services.tendrikPouchSvc.getThisLocalPouchDB('maindb')).not.toBe(closed)
})

it('keeps the data when the server does not tell its marker', async () => {
  const shop = await shopWith([{ _id: 'marker_1' }])
  const services = device()
  await linkToShop(services, shop)
  await expect.poll(() => localIds(services)).toEqual(['marker_1'])
  // Nobody is signed in, so the server refuses to answer.
  await services.tendrikPouchSvc.compareLocalPouchWithCouchDB(services.tendrikPouchSvc.getThisLocalPouchDB('maindb')!)
  expect(await localIds(services)).toEqual(['marker_1'])
})

it('remembers each server that somebody logged in to, without the passwords of its databases', async () => {
  const shops = [await shopWith(), await shopWith()]
  const services = device()
  const saved = vi.fn()
  services.appEvents.on('savedServerConnectionInfo', saved)
  // The first shop comes twice, which gives the counts 2 and 1 expected below. Each round waits
  // for its own event, because the record is written after the login without anyone awaiting it.
  for (const shop of [shops[0], shops[1], shops[0]]) {
    const count = saved.mock.calls.length
    await linkToShop(services, shop)
    await logIn(services)
    await vi.waitFor(() => expect(saved).toHaveBeenCalledTimes(count + 1))
  }

  // The second login to the first shop overwrites its entry in place, so the order stays that of
  // the first logins.
  expect(Object.keys(services.appState.recentlyConnectedServerInfos!)).toEqual(shops.map(({ serverId }) => serverId))

  const nextStart = await restarted(services)
  await expect.poll(() => nextStart.appState.recentlyConnectedServerInfos).toBeDefined()
  const remembered = shops.map(({ serverId }) => nextStart.tendrikPouchSvc.isThisTKServerInfoIsStored({ serverId })!)
  expect(remembered.map(server => server.connectionCount)).toEqual([2, 1])
  expect(remembered[0].coreData.restApis?.retail).toBeDefined()
  // Looks through the whole record as text, so an account nested in coreData would be found as
  // well as one in serverInfo.
  expect(JSON.stringify(remembered)).not.toMatch(/"(Password|UserName)"/)

  await nextStart.tendrikPouchSvc.deleteServerConnectionInfo(remembered[0])
  // A further restart shows that the entry is gone from the stored document and not just from
  // memory.
  const thirdStart = await restarted(nextStart)
  await expect
    .poll(() => Object.keys(thirdStart.appState.recentlyConnectedServerInfos ?? {}))
    .toEqual([shops[1].serverId])
})

it('copies from a typed database address for its own server only', async () => {
  const shops = [await shopWith(), await shopWith()]
  const services = device()
  const openRemote = vi.spyOn(services.localDatabases, 'openRemote')
  await services.tendrikPouchSvc.saveCloudIp(`127.0.0.1:${shops[0].port}`, `localhost:${shops[0].couchPort}`)
  for (const shop of shops) await linkToShop(services, shop)
  const hosts = openRemote.mock.calls.map(([url]) => new URL(url).host)
  // A remote is opened for each database, so the set reduces the calls to one host per shop, in
  // the order of linking.
  expect([...new Set(hosts)]).toEqual([`localhost:${shops[0].couchPort}`, `127.0.0.1:${shops[1].couchPort}`])
})

it('opens a remembered shop without its server, from what was copied before', async () => {
  const shop = await shopWith([{ _id: 'table_1' }])
  const services = device()
  await linkToShop(services, shop)
  await expect.poll(() => localIds(services)).toEqual(['table_1'])
  // Taken from the link while it exists, as the record of a remembered shop would be. The same
  // serial number and app name lead to the same local database names, which is why "table_1" is
  // found again.
  const { serverConfig } = services.storeLink.coreData!.restApis

  const isOpen = vi.fn()
  services.appEvents.on('offSitePouchSvcInitDone', isOpen)
  services.configDataSvc.setConnectionType(1)
  services.appEvents.emit('initPouchSvc', serverConfig)
  await vi.waitFor(() => expect(isOpen).toHaveBeenCalled())
  expect(await localIds(services)).toEqual(['table_1'])
  // Without a twin there is no remote database, so the documents above can only come from the
  // device.
  expect(services.tendrikPouchSvc.getThisRemotePouchDB('maindb')).toBeUndefined()
})

it('gives a terminal a name that it still has after a restart', async () => {
  const shop = await shopWith()
  const terminal = { runEnvironment: 'electron', isTerminal: true, bLocalServer: false } as const
  const services = device()
  // Has to be in place before the link, and is handed to the restart again because the new device
  // has its own APPCONFIG.
  Object.assign(services.APPCONFIG, terminal)
  await linkToShop(services, shop)
  await logIn(services)
  await services.tendrikPouchSvc.registerTerminalAppName('Counter 2')
  // The name is expected on the server as well as on the device, where the restart below looks for
  // it.
  expect((await services.settingsServerApis.getApplicationSettingsApi()).terminals).toEqual({ 'Counter 2': {} })

  const nextStart = await restarted(services, terminal)
  await expect.poll(() => nextStart.APPCONFIG.terminalAppName).toBe('Counter 2')
})
