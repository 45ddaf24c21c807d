/*
 * Follows documents from a real shop server through the replica and its feeds into the lists that
 * screens read. A test registers its list first, then links the device and logs in, which starts
 * the loading; after that it changes the shop and polls until the list agrees. Further tests vary
 * this order, switch shops or register a type late. The last two make a feed fail, once so that it
 * recovers and once for good, the latter with a replica made by hand and a clock that the test
 * moves.
 */
import { afterEach, expect, it, vi } from 'vitest'
import type { StoredDocument } from '../../../store-server/documents'
import { startStoreServer, type StoreServer } from '../../../store-server/storeServer'
import { linkToShop, logIn } from '../../../test/harness/linkToShop'
import { createTestServices } from '../../../test/harness/testServices'
import type { Services } from '../../core/services'

interface Named extends StoredDocument {
  name: string
}

/**
 * Run from the last to the first, so a device stops before the shop that was started ahead of it.
 * The splice empties the list for the next test.
 */
const ends: (() => Promise<void>)[] = []
afterEach(async () => {
  for (const end of ends.splice(0).reverse()) await end()
})

const documents = (type: string, names: string[]): Named[] => names.map(name => ({ _id: `${type}_${name}`, name }))

async function shopWith(maindb: StoredDocument[]): Promise<StoreServer> {
  const server = await startStoreServer({ data: { maindb } })
  ends.push(() => server.close())
  return server
}

function device(): Services {
  const services = createTestServices()
  ends.push(() => services.appLifetime.stop())
  return services
}

const tablesOf = (services: Services) => services.pouchChangesEventHelper.initCollection2<Named>('table')
const namesOf = ({ list }: { list: readonly Named[] }) => list.map(({ name }) => name)

it('brings the shop to the device and follows it: new, changed, deleted and marked as removed', async () => {
  // Ids of different kinds: "ñ" sorts behind "zebra", so a range that ended at "z" would lose it.
  const shop = await shopWith(documents('table', ['1', '2', 'zebra', 'ñ']))
  const { maindb } = shop.databases
  const services = device()
  const tables = tablesOf(services)
  await linkToShop(services, shop)
  await logIn(services)
  await expect.poll(() => namesOf(tables).sort()).toEqual(['1', '2', 'zebra', 'ñ'])

  // Read afresh for each write, since CouchDB accepts a change only with the current revision.
  const stored = async (id: string) => maindb.get<Named>(id)
  await maindb.put({ ...(await stored('table_1')), name: 'one' })
  await maindb.remove(await stored('table_2'))
  // Still exists in the shop, but the feed counts a document with this mark as removed, just like
  // a real deletion.
  await maindb.put({ ...(await stored('table_ñ')), deleted: '1' })
  await maindb.put({ _id: 'table_3', name: 'three' })
  await expect.poll(() => namesOf(tables).sort()).toEqual(['one', 'three', 'zebra'])
})

it('starts with the databases when the login was quicker', async () => {
  const shop = await shopWith(documents('table', ['1']))
  const services = device()
  const tables = tablesOf(services)
  // Registered before the link so as not to miss the event. It sets the login itself instead of
  // waiting for linkToShop to end, so loadData is called as early as the event allows.
  services.appEvents.on('initPouchSvc', () => {
    services.appState.isLoggedIn = true
    services.pouchPreChangesHelper.loadData()
  })
  await linkToShop(services, shop)
  await expect.poll(() => namesOf(tables)).toEqual(['1'])
})

it('mixes nothing of two shops, also when the choice changes back and forth', async () => {
  const [green, blue] = await Promise.all([
    shopWith(documents('table', ['green'])),
    shopWith(documents('table', ['blue']))
  ])
  const services = device()
  const tables = tablesOf(services)
  await linkToShop(services, green)
  await logIn(services)
  await expect.poll(() => namesOf(tables)).toEqual(['green'])

  // Not awaited: the list has to be empty as soon as the choice is made, before anything of the
  // new shop can arrive.
  const toBlue = linkToShop(services, blue)
  expect(namesOf(tables)).toEqual([])
  // Two more choices while the first is still under way; the last one, blue, has to win.
  void linkToShop(services, green)
  void linkToShop(services, blue)
  await toBlue
  await logIn(services)
  await expect.poll(() => namesOf(tables)).toEqual(['blue'])
  // Goes to the shop that was left. The pause after it gives a feed still following green the time
  // to show itself.
  await green.databases.maindb.put({ _id: 'table_late', name: 'late' })
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(namesOf(tables)).toEqual(['blue'])
})

it('brings a type that is registered while the feeds run', async () => {
  // "loyalty" is a document whose id is the type itself, without a number; it is read by key and
  // not by the range of ids.
  const shop = await shopWith([...documents('table', ['1']), ...documents('room', ['1']), { _id: 'loyalty' }])
  const services = device()
  const tables = tablesOf(services)
  await linkToShop(services, shop)
  await logIn(services)
  await expect.poll(() => namesOf(tables)).toEqual(['1'])

  const late = ['room', 'loyalty'].map(type => services.pouchChangesEventHelper.initCollection2(type))
  await expect.poll(() => late.map(({ list }) => list.length)).toEqual([1, 1])
  // The late types made the feed start again, so this checks that the earlier type is still
  // followed.
  await shop.databases.maindb.put({ _id: 'table_2', name: '2' })
  await expect.poll(() => namesOf(tables)).toEqual(['1', '2'])
})

it('goes on after a failure, with what was deleted meanwhile', async () => {
  const shop = await shopWith(documents('table', ['1', '2']))
  const services = device()
  const tables = tablesOf(services)
  await linkToShop(services, shop)
  const replica = services.tendrikPouchSvc.getThisLocalPouchDBContoller('maindb')!
  // Before the login, so that the call which opens the feed is recorded.
  const opened = vi.spyOn(replica, 'changes')
  await logIn(services)
  await expect.poll(() => namesOf(tables)).toEqual(['1', '2'])

  // The list can be full before the feed is open, because reading comes first.
  await vi.waitUntil(() => opened.mock.results.length)
  const feed = opened.mock.results[0].value as PouchDB.Core.Changes<object>
  // Cancelled first, so that the old feed brings nothing more and the deletion can only come from
  // the one opened after the retry delay of two seconds. Hence the longer timeout below.
  feed.cancel()
  feed.emit('error', new Error('The storage was busy'))
  await shop.databases.maindb.remove(await shop.databases.maindb.get('table_1'))
  await expect.poll(() => namesOf(tables), { timeout: 5000 }).toEqual(['2'])
})

it('tells the user when a feed can no longer be started', async () => {
  // Just these three: the retry delay and its clock are moved by hand, while promises and
  // messages, on which the reading depends, go on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  // Entered before the device, so it runs after the device has stopped.
  ends.push(async () => void vi.useRealTimers())
  const services = device()
  const changes = vi.fn(() => {
    throw new Error('No storage')
  })
  // A working, empty database: reading succeeds, and the failure comes only when the feed is
  // opened.
  const localPouchDB = services.localDatabases.open('broken')
  const broken = {
    localPouchDB,
    changes,
    isFilling: () => false,
    isBehind: () => true,
    answeringTwin: async () => undefined,
    twinAhead: async () => undefined,
    wasEverWhole: async () => false,
    resume: () => {},
    readAlong: () => false,
    closeLocalAndRemoteDBs: async () => {},
    destroy: async () => {}
  }
  // For one database only, so that the calls and messages counted below come from a single feed.
  vi.spyOn(services.tendrikPouchSvc, 'getThisLocalPouchDBContoller').mockImplementation(name =>
    name === 'coredb' ? broken : undefined
  )
  services.pouchPreChangesHelper.loadData()
  // One start and ten retries make 11 calls. The eleventh failure brings the message instead of
  // another timer, and the twelfth round shows that the count stays at 11. No feed ever opens, so
  // the retry count is not set back.
  for (let start = 1; start <= 12; start++) {
    await vi.waitFor(() => expect(changes).toHaveBeenCalledTimes(Math.min(start, 11)))
    await vi.advanceTimersByTimeAsync(2000)
  }
  expect(services.popups.open).toHaveLength(1)
})
