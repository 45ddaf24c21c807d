/*
 * Starts real store servers inside the test process and checks them from outside, over HTTP and
 * Socket.IO. The tests in the `describe` block share one retail server, so what one of them writes
 * is still there for those after it. The tests below the block need another edition, other data or
 * a folder of their own, so they start their own servers and close them again. `send` makes one
 * call with the session ID that it is given, while `signIn` gives back a function that makes calls
 * under one login.
 */
import { mkdtemp, rm, stat } from 'node:fs/promises'
import { get } from 'node:http'
import { hostname, tmpdir } from 'node:os'
import { join } from 'node:path'
import { io } from 'socket.io-client'
import { afterAll, beforeAll, describe, expect, it, onTestFinished, vi } from 'vitest'
import { employeeWithProfile } from './people/employees'
import { startStoreServer, type StoreServer } from './storeServer'
import { send, signIn } from '../test/harness/testClient'

/**
 * Name and password are the same word, as `signIn(server, 'cashier')` is given nothing but the
 * name. The first name comes back in the text of the refusals that are expected further down.
 */
const cashier = {
  ...employeeWithProfile(
    { name: 'cashier', first_name: 'Priya', last_name: 'Nair', profile: 'cashierProfile' },
    'retail'
  ),
  password: 'cashier'
}

describe('the store server', () => {
  let server: StoreServer
  beforeAll(async () => {
    server = await startStoreServer({ data: { _users: [cashier] } })
  })
  afterAll(() => server.close())

  it('gives every call an address that it answers', async () => {
    const { body } = await send(server, '', 'get', 'core/tendrikRestApis?appName=retail')
    // The inner keys are what is left of an address after its group. Nothing is left of
    // `employees` itself, so that call stands under the empty string.
    const { login, employees } = (body.retail ?? {}) as Record<string, Record<string, string>>
    expect(login.loginRestApi).toBe('http://localhost:3000/login/loginRestApi')
    expect(employees['']).toBe('http://localhost:3000/employees')
  })

  it('tells nobody the mailbox password, whatever the settings hold', async () => {
    const call = await signIn(server)
    const settings = (await call('get', 'applicationSettings/getApplicationSettings')).body
    // The password goes in at the top and again inside a terminal's own settings, so leaving it
    // out at the top level alone would not pass.
    const ownersInfo = { ...(settings.ownersInfo as object), emailPassword: 'mail-secret' }
    await call('put', 'applicationSettings/updateApplicationSettings', {
      ...settings,
      ownersInfo,
      terminals: { bar: { ownersInfo } }
    })

    // Asked with no session, as anybody could. The whole answer is then searched as text, so it
    // doesn't matter how deep the password might sit.
    const map = await send(server, '', 'get', 'core/tendrikRestApis?appName=retail')
    expect(JSON.stringify(map.body)).not.toContain('mail-secret')
  })

  it('lets a page from a file read the waiting labels, for a few minutes', async () => {
    const call = await signIn(server)
    await call('post', 'common/setBarcodeParamsToPrint', { item: [{ name: 'Tea' }], barcodeSettings: {} })
    // Sends no session, only the origin `null`, which browsers give a page that was opened from a
    // file. The table of origins further down expects other addresses to refuse it.
    const read = () => fetch(`${server.url}/common/getBarcodeParamsToPrint`, { headers: { origin: 'null' } })
    expect(await (await read()).text()).toContain('Tea')

    // The server runs in this process and so reads the mocked clock too. `Date.now()` in the
    // argument still gives the real time, because a new spy passes calls through; after that the
    // clock stands still, 6 * 60,000 ms ahead.
    const later = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 6 * 60_000)
    // Registered before the expectation, so the clock is put right even if that fails. Otherwise
    // the later tests would run six minutes ahead.
    onTestFinished(() => later.mockRestore())
    expect((await read()).status).toBe(404)
  })

  it('signs in with the right password only, and out again', async () => {
    const wrong = await send(server, '', 'post', 'login/loginRestApi', { username: 'cashier', password: 'admin' })
    const message = 'User name or password is wrong.'
    expect(wrong).toEqual({ status: 401, body: { message } })

    // The capital letter is deliberate: the login name is `cashier`, and its case must not matter.
    const right = await send(server, '', 'post', 'login/loginRestApi', { username: 'Cashier', password: 'cashier' })
    const { sessionID, user } = right.body as { sessionID: string; user: { name: string; roles: string[] } }
    // The rights travel as JSON text in the first entry of `roles`, hence the second parse.
    expect(JSON.parse(user.roles[0])).toMatchObject({ sales: { viewOnMenu: true }, employees: { viewOnMenu: false } })

    // Called once before and once after logging out with the same session ID, so the 401 can only
    // come from the session having ended.
    const updateCheck = () => send(server, sessionID, 'get', 'tendrikUpdate/isUpdateAvailable')
    expect(await updateCheck()).toMatchObject({ status: 200, body: { available: false } })
    await send(server, sessionID, 'post', 'login/logOutRestApi')
    expect(await updateCheck()).toMatchObject({ status: 401 })
  })

  // The refusals also protect the shared server: if the call that deletes the cashier or the one
  // that resets the databases went through, later rows could no longer sign in. `undefined` fills
  // the place of the body where a call has none.
  it.each([
    ['post', 'employees', { name: 'thief', password: 'thief', first_name: 'A', profile: 'adminProfile' }],
    ['delete', 'employees/cashier', undefined],
    ['put', 'applicationSettings/updateApplicationSettings', { _id: 'tendrikApplicationSettings_' }],
    ['put', 'globalConfigs/updateTax', { id: 1, name: 'GST', percent: 1 }],
    ['post', 'globalConfigs/createUnit', { name: 'Box' }],
    ['post', 'backUpAndRestore/takeBackUp', { reason: 'casual' }],
    ['post', 'demoApp/resetTendrikDbs', { restart: true }]
  ] as const)('refuses a cashier %s %s', async (verb, address, body) => {
    const call = await signIn(server, 'cashier')
    expect(await call(verb, address, body)).toMatchObject({
      status: 403,
      body: { message: 'Priya has no permission for this.' }
    })
  })

  it('answers what it cannot read with an error text', async () => {
    // The JSON breaks off after the colon, so it fails while being parsed, before any call sees
    // it. The text is then in `error.message`, not in `message` as with a refused login.
    const response = await fetch(`${server.url}/login/loginRestApi`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: '{"username":'
    })
    expect(response.status).toBe(400)
    expect(await response.json()).toHaveProperty('error.message')
  })

  it('takes much only from whoever has logged in, and lets no browser keep an answer', async () => {
    // The client ID alone makes the body 200,000 characters long; without a session the answer is
    // about the session and not about name or password.
    const login = (length: number) => ({ username: 'admin', password: 'admin', clientId: 'a'.repeat(length) })
    expect(await send(server, '', 'post', 'login/loginRestApi', login(200_000))).toMatchObject({
      status: 401,
      body: { message: 'Your session has ended. Please log in again.' }
    })
    const call = await signIn(server)
    // The call may still be refused for what it holds, but no longer for want of a session, which
    // shows that the large body was read.
    expect((await call('post', 'employees', login(200_000))).body.message).not.toContain('session')
    expect((await fetch(`${server.url}/core/tendrikRestApis`)).headers.get('cache-control')).toBe('no-store')
  })

  it.each([
    ['http://127.0.0.1:5173', true],
    ['http://192.168.1.20:3000', true],
    ['http://[::1]:3000', true],
    ['capacitor://localhost', true],
    [`http://${hostname()}:3000`, true],
    ['https://example.com', false],
    ['http://192.168.1.20.example.com', false],
    ['http://172.32.0.1', false],
    ['null', false]
  ])('lets a page of %s read the shop: %s', async (origin, isOwn) => {
    for (const address of [`${server.url}/core/tendrikRestApis`, `http://127.0.0.1:${server.couchPort}/`]) {
      const { status, headers } = await fetch(address, { headers: { origin } })
      // Compares both facts at once: a page of the shop gets its own origin back, not a star, and
      // a foreign one gets 403 without the header.
      expect([status === 403, headers.get('access-control-allow-origin')]).toEqual([!isOwn, isOwn ? origin : null])
    }
    // Browsers don't apply their cross-origin rules to WebSockets, so the server has to judge the
    // origin itself. `forceNew` keeps a row from sharing a connection that was opened with another
    // row's origin.
    const socket = io(server.url, { transports: ['websocket'], extraHeaders: { origin }, forceNew: true })
    // Either event ends the wait, or a refused row would hang. `disconnect` afterwards also stops
    // the client from trying again.
    await new Promise(resolve => socket.on('connect', () => resolve(undefined)).on('connect_error', resolve))
    expect(socket.connected).toBe(isOwn)
    socket.disconnect()
  })

  // The last two rows have the same public address as host. It is accepted only when the page that
  // asks came from that very address, and refused when the origin differs in the last digit.
  it.each([
    ['192.168.1.20:3000', true],
    ['[fe80::1]:3000', true],
    ['localhost', true],
    [`${hostname().toUpperCase()}:3000`, true],
    [`${hostname().split('.')[0]}.local:3000`, true],
    ['till.example.org:3000', true],
    ['example.com:3000', false],
    [`${hostname()}.example.com`, false],
    ['127.0.0.1.example.com', false],
    ['203.0.113.5:3000', true, { origin: 'http://203.0.113.5:3000' }],
    ['203.0.113.5:3000', false, { origin: 'http://203.0.113.6:3000' }]
  ])('answers under the name %s: %s', async (host, isOwn, page: { origin?: string } = {}) => {
    // The server has been running since `beforeAll`, so it has to read these names while it
    // answers and not at its start. The list has a space after the comma, which must not become
    // part of the second name.
    vi.stubEnv('HOST_NAMES', 'shop.example.org, till.example.org')
    onTestFinished(() => void vi.unstubAllEnvs())
    for (const address of [
      `${server.url}/core/tendrikRestApis`,
      `${server.url}/socket.io/?EIO=4&transport=polling`,
      `http://127.0.0.1:${server.couchPort}/`
    ]) {
      const status = await new Promise(resolve =>
        get(address, { headers: { host, ...page } }, reply => resolve(reply.resume().statusCode))
      )
      expect(status === 403, address).toBe(!isOwn)
    }
  })

  it('leads a page that was opened by its name to its address, where its client looks for the server', async () => {
    // `get` doesn't follow redirects, so the `location` header can be read. Path and query have to
    // survive in it.
    const open = (host: string) =>
      new Promise(resolve =>
        get(`${server.url}/mobileApp_retail/?a=1`, { headers: { host } }, reply =>
          resolve(reply.resume().headers.location)
        )
      )
    expect(await open(`${hostname()}.local:${server.port}`)).toBe(`${server.url}/mobileApp_retail/?a=1`)
    expect(await open(`192.168.1.20:${server.port}`)).toBeUndefined()
  })

  it('pushes messages to its clients', async () => {
    const socket = io(server.url)
    await new Promise(resolve => socket.on('connect', () => resolve(undefined)))
    // Listens before the push, as a message that arrives without a listener is lost. The wait for
    // `connect` above is needed because a push reaches connected clients only.
    const received = new Promise(resolve => socket.on('printSalesReceipt', resolve))
    server.push('printSalesReceipt', { sale_id: 7 })
    expect(await received).toEqual({ sale_id: 7 })
    socket.disconnect()
  })
})

it("runs a restaurant, whose waiters fill a cart but don't take its money", async () => {
  const restaurant = await startStoreServer({ appType: 'restaurant', data: 'demo' })
  const waiter = await signIn(restaurant, 'waiter')
  expect((await waiter('get', 'licence/pingtestApi')).body).toMatchObject({ appType: 'restaurant' })
  expect(await waiter('get', 'sales/getSalesRestApi')).toMatchObject({ status: 200 })
  // The same login that reads sales with 200 gets 403 here: the right is judged for each call, not
  // once for the whole login.
  expect(await waiter('post', 'sales/quickSaleRestApi', { payment_type: 'Cash' })).toMatchObject({ status: 403 })
  await restaurant.close()
})

it('lets every profile of the CRM edition write what its home screen offers', async () => {
  const office = await startStoreServer({ appType: 'crm' })
  const clerk = { name: 'clerk', password: 'clerk', first_name: 'Clerk', profile: 'cashierProfile' }
  await (
    await signIn(office)
  )('post', 'employees', clerk)
  const template = { name: 'Greeting', templates: [{ message: 'Hello' }] }
  // Signs in as the clerk whom the administrator has just created, so the right comes from
  // `cashierProfile` in this edition and not from the administrator's session.
  expect(await (await signIn(office, 'clerk'))('post', 'crm/crmTemplate', template)).toMatchObject({ status: 200 })
  await office.close()
})

it('keeps the shop in its folder between starts', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'shop-'))
  const first = await startStoreServer({ folder })
  const { body } = await (await signIn(first))('post', 'globalConfigs/createUnit', { name: 'Box' })
  await first.close()

  // The password hashes are nobody else's business.
  expect((await stat(join(folder, 'databases'))).mode & 0o077).toBe(0)
  // Neither `serverId` nor `data` is given. A server that took the folder for a new shop would
  // therefore come up with another ID and without the unit.
  const second = await startStoreServer({ folder })
  expect(second.serverId).toBe(first.serverId)
  expect(await second.databases.maindb.get(`unit_${body.id as number}`)).toMatchObject({ name: 'Box' })
  // Proves that the stored password still works after the second start.
  await signIn(second)
  await second.close()
  // `close` deletes only a folder that the server made for itself, so this one is left to the
  // test.
  await rm(folder, { recursive: true })
})

it('ends the work that it is doing before it closes', async () => {
  const server = await startStoreServer()
  // Not awaited, so both are still under way when `close` begins. `close` sends an empty piece of
  // work through the same runner before it closes the databases.
  const works = [server.approveTemplates(), server.approveTemplates()]
  await server.close()
  // Two finished works give `[undefined, undefined]`, which is defined, so this fails only if one
  // of them rejects.
  await expect(Promise.all(works)).resolves.toBeDefined()
})
