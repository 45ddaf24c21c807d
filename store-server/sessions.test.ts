/*
 * Drives a running test shop through its REST calls to pin down when a session ends and what
 * becomes of the carts begun in it: after a new password, a deletion, a reset, a restore or a
 * restart. Before each test a shop is started, the admin signs in and Anna is employed. Calls are
 * closures over one session, so a test can go on using a session that should have ended and expect
 * a 401. Tests that need data to outlive the server put another one into the shared `server`, and
 * the one found there last is closed.
 */
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, it, onTestFinished } from 'vitest'
import { send, signIn, type Call } from '../test/harness/testClient'
import { startTestShop, TEA } from '../test/harness/testShop'
import type { StoreServer } from './storeServer'

const anna = { name: 'anna', password: 'first-secret', first_name: 'Anna', profile: 'cashierProfile' }

let server: StoreServer
let admin: Call
beforeEach(async () => {
  server = await startTestShop()
  admin = await signIn(server)
  await admin('post', 'employees', anna)
})
afterEach(() => server.close())

/**
 * Gives the body of the answer, since some tests read its `notice`. The password defaults to the
 * user name, which suits the admin of a new shop. The client id is fixed, so repeated logins come
 * from one device.
 */
const logIn = async (username: string, password = username) =>
  (
    await send(server, '', 'post', 'login/loginRestApi', {
      username,
      password,
      clientId: 'phone-1',
      clientType: 'MobileApp'
    })
  ).body

/** On one and the same phone, which finds its cart again after a logout. */
async function onPhone(username: string, password?: string): Promise<Call> {
  // The session id is taken once: later logins do not change what this call sends.
  const body = await logIn(username, password)
  return (verb, address, input) => send(server, body.sessionID as string, verb, address, input)
}

const add = (call: Call) => call('post', 'sales/additemRestApi', { item: TEA })
const pay = (call: Call, amount_tendered: number) =>
  call('post', 'sales/add_paymentRestApi', { payment_type: 'Cash', amount_tendered })
const cartOf = async (call: Call) => (await call('get', 'sales/getSalesRestApi')).body.cart as { quantity: number }[]

it('ends the sessions of an old password, but for the one that set the new; the cart comes back', async () => {
  const hers = await onPhone('anna', 'first-secret')
  await add(hers)
  await admin('put', 'employees/anna', { ...anna, password: 'second-secret' })
  expect(await add(hers)).toMatchObject({ status: 401 })
  // The line was added under the session that has ended, so finding it shows that the cart
  // outlives the session.
  expect(await cartOf(await onPhone('anna', 'second-secret'))).toHaveLength(1)

  const elsewhere = await signIn(server)
  await admin('put', 'employees/admin', { first_name: 'Asha', profile: 'adminProfile', password: 'new-secret' })
  expect(await add(elsewhere)).toMatchObject({ status: 401 })
  expect(await add(admin)).toMatchObject({ status: 200 })
})

it("leaves nothing of a deleted user's sessions to the next person of that name", async () => {
  const hers = await onPhone('anna', 'first-secret')
  await add(hers)
  await admin('delete', 'employees/anna')
  // A session is opened by looking up its user name. With a new Anna in place, one that had been
  // left over would find her and work again.
  await admin('post', 'employees', anna)
  expect(await add(hers)).toMatchObject({ status: 401 })
  expect(await cartOf(await onPhone('anna', 'first-secret'))).toHaveLength(0)
  expect((await admin('get', 'sales/allSuspendedSalesRestApi')).body).toEqual([])
})

it('keeps what was paid into the carts of a user who is to be deleted', async () => {
  await admin('post', 'employees', { ...anna, name: 'mira', profile: 'managerProfile' })
  const hers = await onPhone('mira', 'first-secret')
  await add(hers)
  await pay(hers, 18)
  await hers('put', 'receivings/additem2ReceivingsRestApi', { item: TEA })
  await hers('post', 'receivings/add_paymentRestApi', { payment_type: 'Cash', amount_tendered: 5 })
  // The purchase with 5 paid holds up the deletion. Once it is cancelled, the second attempt gets
  // as far as parking the sale.
  expect((await admin('delete', 'employees/mira')).body.message).toContain('has begun a purchase')
  await hers('post', 'receivings/cancelReceivingsRestApi')

  expect((await admin('delete', 'employees/mira')).body.message).toContain('A sale with payments is parked.')
  expect((await admin('get', 'sales/allSuspendedSalesRestApi')).body).toMatchObject([
    { employee: 'Anna', payments_total: 18 }
  ])
})

it('tells what a reset would cost, and leaves only the caller logged in, and nobody a cart of former goods', async () => {
  const phone = await onPhone('admin', 'admin')
  await add(phone)
  await pay(phone, 18)
  await phone('put', 'sales/suspendSaleRestApi')
  await add(phone)
  await pay(phone, 5)
  await add(admin)
  // 18 from the suspended sale and 5 from the cart in progress make 23. The admin's own cart has
  // no payment and adds nothing.
  expect((await admin('get', 'backUpAndRestore/unfinishedSales')).body).toEqual({ paid: 23 })
  await admin('post', 'demoApp/resetTendrikDbs', { restart: true })
  expect(await add(phone)).toMatchObject({ status: 401 })
  expect(await cartOf(await onPhone('admin', 'admin'))).toHaveLength(0)
  expect(await cartOf(admin)).toHaveLength(0)
})

it('gives everybody back what was begun before the server ended, and nothing of what was completed', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'begun-carts-'))
  // Vitest runs this after `afterEach`, so the server is closed before its folder is removed.
  onTestFinished(() => rm(folder, { recursive: true }))
  // Sessions are held in memory, so a restart needs a new login, and a cart found after it must
  // have come from the folder.
  const restart = async () => {
    await server.close()
    server = await startTestShop({ folder })
    return onPhone('admin')
  }

  let phone = await restart()
  await add(phone)
  await pay(phone, 18)
  await phone('put', 'receivings/additem2ReceivingsRestApi', { item: TEA })

  phone = await restart()
  // 18 was paid before the restart and 100 is still due, so the payment has come back along with
  // the line.
  expect((await phone('get', 'sales/getSalesRestApi')).body).toMatchObject({ cart: [{ name: 'Tea' }], amount_due: 100 })
  expect((await phone('get', 'receivings/getReceivingsRestApi')).body).toMatchObject({ cart: [{ name: 'Tea' }] })
  await pay(phone, 100)
  expect(await phone('post', 'sales/completeSaleRestApi', {})).toMatchObject({ status: 200 })

  expect(await cartOf(await restart())).toEqual([])
})

it('gives each tab of one person a cart of its own again after the server ended', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'two-tabs-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  await server.close()
  server = await startTestShop({ folder })
  // Two logins from the same phone stand for two tabs. Their carts get the quantities 1 and 2, to
  // be told apart later.
  const tabs = [await onPhone('admin'), await onPhone('admin')]
  await add(tabs[0])
  for (const _ of [1, 2]) await add(tabs[1])

  await server.close()
  server = await startTestShop({ folder })
  const carts = [await onPhone('admin'), await onPhone('admin')].map(cartOf)
  // Which login takes over which cart does not matter here, so the quantities are sorted before
  // they are compared.
  expect((await Promise.all(carts)).map(([line]) => line.quantity).toSorted()).toEqual([1, 2])
})

it.each([{ form: 2 }, { text: '' }, { text: '{"sale":{"loaded":{"lines":"[]"}}}' }])(
  'puts a cart aside that another version has written, and says so once: %j',
  async written => {
    const { maindb } = server.databases
    await add(await onPhone('admin'))
    const { owners } = await maindb.get<{ owners: object }>('_local/carts')
    const [id] = Object.keys(owners).map(cartsId => `_local/carts_${cartsId}`)
    // The stored document is spread first, so that it differs from what the server wrote only in
    // the fields of the case.
    await maindb.put({ ...(await maindb.get(id)), ...written })
    expect((await logIn('admin')).notice).toContain('put aside')
    const phone = await onPhone('admin')
    expect(await cartOf(phone)).toEqual([])
    await add(phone)
    expect(await logIn('admin')).not.toHaveProperty('notice')
    // The new cart has not overwritten the old document, which is still there as written.
    expect(await maindb.get(id)).toMatchObject(written)
  }
)

it('tells once whose cart was lost when the shop was restored, but not who has restored it', async () => {
  const [mine, hers] = [await onPhone('admin'), await onPhone('anna', 'first-secret')]
  // Taken while both carts are empty, so that restoring it loses the line that each adds next.
  await mine('post', 'backUpAndRestore/takeBackUp', { reason: 'casual' })
  const [restoreLocation] = (await mine('get', 'backUpAndRestore/listBackUps')).body as unknown as string[]
  for (const call of [mine, hers]) await add(call)
  expect(await mine('post', 'backUpAndRestore/restoreBackUp', { restoreLocation })).toMatchObject({ status: 200 })
  expect(await logIn('admin')).not.toHaveProperty('notice')
  expect((await logIn('anna', 'first-secret')).notice).toContain('restored')
  expect(await logIn('anna', 'first-secret')).not.toHaveProperty('notice')
  expect(await cartOf(await onPhone('anna', 'first-secret'))).toEqual([])
})

it('lets nobody who restores the shop stay in under a name whose password he does not know', async () => {
  const backups = async () => (await admin('get', 'backUpAndRestore/listBackUps')).body as unknown as string[]
  const restore = (call: Call, restoreLocation: string) =>
    call('post', 'backUpAndRestore/restoreBackUp', { restoreLocation })
  await admin('post', 'backUpAndRestore/takeBackUp', { reason: 'first' })
  const [first] = await backups()
  await admin('put', 'employees/admin', { first_name: 'Asha', profile: 'adminProfile', password: 'real-secret' })
  const roles = { backUpAndRestore: { reset: { allowed: true } } }
  await admin('post', 'employees', { ...anna, name: 'vera', profile: '', roles })

  expect(await restore(await signIn(server, 'vera', 'first-secret'), first)).toMatchObject({ status: 200 })
  // The former password works again because it came back with the backup. `backups` reads the
  // variable `admin` when it is called, so from here on it uses this session.
  admin = await signIn(server, 'admin', 'admin')
  const [newest] = await backups()
  expect(await restore(admin, newest)).toMatchObject({ status: 200 })
  // He restored the shop himself, but logged in with a password that is not the one in the
  // restored data.
  expect(await add(admin)).toMatchObject({ status: 401 })
})

it('ends the session of whoever is gone after his own reset or deletion', async () => {
  await admin('post', 'employees', { ...anna, name: 'owner', profile: 'adminProfile' })
  for (const [verb, address] of [
    ['delete', 'employees/owner'],
    ['post', 'demoApp/resetTendrikDbs']
  ] as const) {
    const owner = await signIn(server, 'owner', 'first-secret')
    expect(await owner(verb, address)).toMatchObject({ status: 200 })
    // A fresh admin login creates the owner again, as the reset ends earlier sessions. With the
    // name in use once more, the 401 cannot come from a missing user, and the second round has
    // somebody to sign in.
    await (
      await signIn(server)
    )('post', 'employees', { ...anna, name: 'owner', profile: 'adminProfile' })
    expect(await add(owner)).toMatchObject({ status: 401 })
  }
})
