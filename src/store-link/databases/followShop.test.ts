/*
 * Runs real shop servers and devices against each other and checks that a replica ends up with the
 * shop's documents after silence, a change of shop, a restored folder or a restored backup. Where
 * a connection must go dead without closing, a relay stands between the device and the server's
 * couch port, while the socket goes to the shop directly. Breaking that socket is what makes the
 * device look at its link again. The last test uses the same tools to see which database the
 * figures are taken from.
 */
import { cp, mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished, vi } from 'vitest'
import type { StoredDocument } from '../../../store-server/documents'
import { startStoreServer, type StoreServer, type StoreServerOptions } from '../../../store-server/storeServer'
import { linkToShop, logIn } from '../../../test/harness/linkToShop'
import { relayTo } from '../../../test/harness/relay'
import { signIn } from '../../../test/harness/testClient'
import { createTestServices } from '../../../test/harness/testServices'
import type { Services } from '../../core/services'
import { databaseForFigures } from '../../transactions/databaseChoice'

/**
 * Closing twice must be possible: some tests close the shop themselves, and the handler here
 * closes it again at the end.
 */
async function shopWith(maindb: StoredDocument[], options: StoreServerOptions = {}): Promise<StoreServer> {
  const shop = await startStoreServer({ data: { maindb }, ...options })
  onTestFinished(() => shop.close())
  return shop
}

function device(replaced: Partial<Services> = {}): Services {
  const services = createTestServices(replaced)
  onTestFinished(() => services.appLifetime.stop())
  return services
}

/**
 * Works only once the device is linked; before that there may be no replica, and the exclamation
 * mark hides it from the type check.
 */
const replicaOf = ({ tendrikPouchSvc }: Services) => tendrikPouchSvc.getThisLocalPouchDBContoller('maindb')!
const tables = async (services: Services) =>
  (await replicaOf(services).localPouchDB.allDocs({ startkey: 'table_', endkey: 'table_z' })).rows.map(({ id }) => id)
const isWhole = (services: Services) => vi.waitUntil(() => !replicaOf(services).isBehind())
/**
 * Closes the transport beneath the socket. Socket.IO takes this for a lost connection and connects
 * again, which it would not do after a disconnect() of its own.
 */
const breakSocket = ({ tendrikSocktServr }: Services) => tendrikSocktServr.socketServer!.io.engine.close()

it('follows a server again that fell silent without closing its connections', async () => {
  const shop = await shopWith([{ _id: 'table_1', orders: [] } as StoredDocument])
  const relay = await relayTo(shop.couchPort)
  const services = device()
  await services.tendrikPouchSvc.saveCloudIp(`127.0.0.1:${shop.port}`, `127.0.0.1:${relay.port}`)
  await linkToShop(services, shop)
  await logIn(services)
  await isWhole(services)
  await vi.waitUntil(() => services.tendrikSocktServr.socketServer?.connected)

  // The device may be about to open its next connection.
  relay.accept(false)
  relay.fallSilent()
  await shop.databases.maindb.put({ _id: 'table_2' })
  // Time for table_2 to arrive if the silence did not hold. Without this the next line would prove
  // nothing.
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(await tables(services)).toEqual(['table_1'])
  // Before the socket breaks, so that the connections opened in answer to it get through.
  relay.accept(true)
  breakSocket(services)
  await expect.poll(() => tables(services)).toEqual(['table_1', 'table_2'])
  expect(services.appState.isLoggedIn).toBe(true)
})

it('goes on with a first copy whose server fell silent', async () => {
  // So many that they take several writes: the test has to step in between the first and the last
  // of them.
  const shop = await shopWith(Array.from({ length: 2000 }, (_, number) => ({ _id: `table_${number}` })))
  const relay = await relayTo(shop.couchPort)
  const services = device()
  await services.tendrikPouchSvc.saveCloudIp(`127.0.0.1:${shop.port}`, `127.0.0.1:${relay.port}`)
  await linkToShop(services, shop)
  await vi.waitUntil(() => services.tendrikSocktServr.socketServer?.connected)
  // Looks every millisecond, to catch the copy soon after its first write.
  await vi.waitUntil(async () => (await tables(services)).length > 0, { interval: 1 })
  relay.fallSilent()
  // Makes sure that the silence really fell in the middle of the copy, and not after its end.
  expect(replicaOf(services).isFilling()).toBe(true)
  breakSocket(services)
  await isWhole(services)
  expect(await tables(services)).toHaveLength(2000)
})

it('opens the link anew when another shop answers at the address, and mixes nothing of the two', async () => {
  const first = await shopWith([{ _id: 'table_1', orders: [] } as StoredDocument])
  const services = device()
  await linkToShop(services, first)
  await logIn(services)
  await isWhole(services)
  // Takes off the beginning that marks the test device, as in "device3-", to open the same
  // database by its plain name further down.
  const nameOfCopy = replicaOf(services).localPouchDB.name.replace(/^device\d+-/, '')
  await first.close()

  // On the same ports, so that the device meets another shop at the address it already knows.
  const second = await shopWith([{ _id: 'table_2' }], { port: first.port, couchPort: first.couchPort })
  await vi.waitUntil(() => services.APPCONFIG.serverSerialNumber === second.serverId)
  await expect.poll(() => tables(services)).toEqual(['table_2'])
  expect(services.appState.isLoggedIn).toBe(false)
  // Asked by keys, allDocs gives one row for each key in the order asked, with an error for a
  // missing one. So the first shop's copy still has table_1, and table_2 did not get into it.
  const { rows } = await services.localDatabases.open(nameOfCopy).allDocs({ keys: ['table_1', 'table_2'] })
  expect(rows).toMatchObject([{ id: 'table_1' }, { error: 'not_found' }])
})

it('copies a shop anew whose data was put back to an earlier day', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'put-back-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  const [data, backup] = [join(folder, 'data'), join(folder, 'backup')]
  // Opened and closed at once: this leaves a folder on disk with table_1 in it, which nobody is
  // writing to while it is copied.
  await (await shopWith([{ _id: 'table_1', orders: [] } as StoredDocument], { folder: data })).close()
  await cp(data, backup, { recursive: true })

  const shop = await shopWith([], { folder: data })
  const services = device()
  await linkToShop(services, shop)
  await logIn(services)
  // Written after the backup, so the device comes to know three tables that the put-back shop has
  // never had.
  for (const number of [2, 3, 4]) await shop.databases.maindb.put({ _id: `table_${number}` })
  await expect.poll(() => tables(services)).toHaveLength(4)
  await vi.waitUntil(() => !replicaOf(services).isBehind())
  await shop.close()

  // The old folder goes first, so that no file of the later state stays among those of the backup.
  await rm(data, { recursive: true })
  await cp(backup, data, { recursive: true })
  const { port, couchPort } = shop
  const putBack = await shopWith([], { folder: data, port, couchPort })
  await putBack.databases.maindb.put({ _id: 'table_9' })
  // Merely going on from the old state would leave tables 2 to 4 on the device.
  await expect.poll(() => tables(services)).toEqual(['table_1', 'table_9'])
})

it('follows a shop that is changed, emptied and restored meanwhile, and ends with the same documents', async () => {
  const shop = await shopWith(Array.from({ length: 600 }, (_, number) => ({ _id: `table_${number}` })))
  const services = device()
  await linkToShop(services, shop)
  await logIn(services)
  await isWhole(services)
  const call = await signIn(shop)
  const { maindb } = shop.databases
  // Id together with revision: two databases are equal here only if they hold the same state of
  // each document, not just the same ids.
  const revisions = async (database: PouchDB.Database) =>
    (await database.allDocs()).rows.map(({ id, value }) => `${id} ${value.rev}`)

  // The rows are read again in each round, because a write needs the current revision and the
  // round before has raised it.
  for (const name of ['one', 'two']) {
    const { rows } = await maindb.allDocs({ startkey: 'table_', endkey: 'table_z' })
    await maindb.bulkDocs(rows.map(({ id, value }) => ({ _id: id, _rev: value.rev, name })))
  }
  await call('post', 'demoApp/resetTendrikDbs', { restart: true })
  const [backup] = (await call('get', 'backUpAndRestore/listBackUps')).body as unknown as string[]
  await call('post', 'backUpAndRestore/restoreBackUp', { restoreLocation: backup })
  const inShop = await revisions(maindb)
  // Keeps the comparison below from passing with two empty databases.
  expect(inShop.length).toBeGreaterThan(600)
  await expect.poll(() => revisions(replicaOf(services).localPouchDB)).toEqual(inShop)
})

it('takes figures from the server until the replica has caught up, and tells when neither is whole', async () => {
  const shop = await shopWith([{ _id: 'table_1', orders: [] } as StoredDocument])
  const relay = await relayTo(shop.couchPort)
  const services = device()
  await services.tendrikPouchSvc.saveCloudIp(`127.0.0.1:${shop.port}`, `127.0.0.1:${relay.port}`)
  // As after a start in the middle of the first copy.
  const { localDatabases } = services
  // Bound before the spy is set. Otherwise the replacement would call itself.
  const open = localDatabases.open.bind(localDatabases)
  let letWrite = () => {}
  const mayWrite = new Promise<void>(resolve => (letWrite = resolve))
  // Must be in place before the link opens its databases. Their bulkDocs then waits for letWrite,
  // so the replica stays unfilled for as long as the test needs.
  vi.spyOn(localDatabases, 'open').mockImplementation((name, options) => {
    const database = open(name, options)
    const write = database.bulkDocs.bind(database) as (...given: unknown[]) => Promise<never>
    return Object.assign(database, { bulkDocs: (...given: unknown[]) => mayWrite.then(() => write(...given)) })
  })
  await linkToShop(services, shop)
  const { localPouchDB, remotePouchDB } = replicaOf(services)

  expect(await databaseForFigures(services)).toBe(remotePouchDB)
  expect(services.popups.open).toEqual([])
  // Now the server cannot answer and the replica is not filled: the local database is used all the
  // same, but the user is told.
  relay.accept(false)
  relay.fallSilent()
  expect(await databaseForFigures(services)).toBe(localPouchDB)
  expect(services.popups.open).toMatchObject([{ title: 'Incomplete figures' }])

  relay.accept(true)
  letWrite()
  breakSocket(services)
  await isWhole(services)
  expect(await databaseForFigures(services)).toBe(localPouchDB)
  // Still the one message from before: a whole replica gives no new one.
  expect(services.popups.open).toHaveLength(1)
  // With this setting the figures come from the server even though the replica is whole.
  services.APPCONFIG.bAccessRemoteReports = true
  expect(await databaseForFigures(services)).toBe(remotePouchDB)
})
