/*
 * Exercises the request wrapper against real HTTP servers on the loopback address, which hold each
 * request until the test answers or drops it. That lets a test see which calls have reached a
 * server while others still wait in its queue. `chosen` is the server that the store link points
 * to, made anew with the services before each test; further servers play the foreign or dead ones.
 * Requests are addressed by their position in `arrived`, so the tests wait for an arrival before
 * they answer it.
 */
import { createServer, type Server, type ServerResponse } from 'node:http'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { listen, listenOnStorePort, stop } from '../../../store-server/listen'
import { createTestServices } from '../../../test/harness/testServices'
import type { Services } from '../../core/services'
import type { StoreLink } from '../storeLink'
import type { TendrikServerDetails } from '../serverRecords'

interface Arrived {
  path: string
  headers: Record<string, string | string[] | undefined>
  answer(body: object, status?: number): void
  /**
   * Cuts the connection without a reply, so the client sees a failure that has no answer in it.
   */
  drop(): void
}

/** Answers when the test says so. */
async function heldServer(listenOn = listenOnStorePort) {
  const arrived: Arrived[] = []
  const server = createServer((request, response) => {
    arrived.push({
      path: request.url ?? '',
      headers: request.headers,
      answer: (body, status = 200) => answer(response, body, status),
      drop: () => void request.destroy()
    })
  })
  const url = `http://127.0.0.1:${await listenOn(server, '127.0.0.1')}`
  servers.push(server)
  return { url, arrived, paths: () => arrived.map(({ path }) => path) }
}

function answer(response: ServerResponse, body: object, status: number): void {
  response.writeHead(status, { 'Content-Type': 'application/json' }).end(JSON.stringify(body))
}

let servers: Server[] = []
let services: Services
let chosen: Awaited<ReturnType<typeof heldServer>>

beforeEach(async () => {
  chosen = await heldServer()
  // With neither `life` nor `knowsCallKeys` set, calls carry no key and no choice can end them
  // until a test adds these.
  const storeLink = { server: { tendrikServerUrl: chosen.url } as TendrikServerDetails } as StoreLink
  services = createTestServices({ storeLink })
})

afterEach(async () => {
  await Promise.all(servers.map(stop))
  servers = []
})

const arrivals = (server: typeof chosen, count: number) => vi.waitFor(() => expect(server.arrived).toHaveLength(count))

test('a store server gets one call at a time, in the order made; pings pass', async () => {
  const { httpClient, loadingOverlay } = services
  // The catch keeps the refusal of `/a` from rejecting the `Promise.all` at the end.
  const calls = ['/a', '/b', '/c'].map(path => httpClient.get(chosen.url + path).catch(() => 'failed'))
  await arrivals(chosen, 1)
  expect(loadingOverlay.isShown).toBe(true)
  const ping = httpClient.get(`${chosen.url}/licence/pingtestApi`)
  await arrivals(chosen, 2)
  chosen.arrived[1].answer({})
  await ping
  // The finished ping must not hide the overlay, since `/a` is still running.
  expect(loadingOverlay.isShown).toBe(true)

  // A refusal ends the turn just as a success does, so `/b` arrives next.
  chosen.arrived[0].answer({ error: { message: 'refused' } }, 500)
  await arrivals(chosen, 3)
  chosen.arrived[2].answer({})
  await arrivals(chosen, 4)
  chosen.arrived[3].answer({})
  await Promise.all(calls)
  expect(chosen.paths()).toEqual(['/a', '/licence/pingtestApi', '/b', '/c'])
  expect(loadingOverlay.isShown).toBe(false)
})

test('a server that no longer answers holds up nobody else, and is marked once its call fails', async () => {
  const dead = await heldServer()
  const { appState, httpClient } = services
  // Never answered, so its turn stays taken to the end of the test; queues are kept by origin, and
  // the chosen server has its own.
  void httpClient.get(`${dead.url}/a`).catch(() => {})
  await arrivals(dead, 1)

  const call = httpClient.get(`${chosen.url}/a`)
  await arrivals(chosen, 1)
  chosen.arrived[0].answer({})
  await call
  expect(appState.isTendrikServerAvailable).toBe(true)

  // The timeout brings no answer, which marks the server as unavailable, but it still ends the
  // turn and lets `/c` go out.
  await expect(httpClient.get(`${chosen.url}/b`, { timeout: 50 })).rejects.toHaveProperty('code', 'ECONNABORTED')
  expect(appState.isTendrikServerAvailable).toBe(false)
  const next = httpClient.get(`${chosen.url}/c`)
  await arrivals(chosen, 3)
  // Position 2 is `/c`, because `/b` did reach the server before it timed out. Even a 404 is an
  // answer, so the server counts as available again.
  chosen.arrived[2].answer({ error: 'no such thing' }, 404)
  await expect(next).rejects.toMatchObject({ response: { status: 404 } })
  expect(appState.isTendrikServerAvailable).toBe(true)
})

test('a server that is only busy keeps its callers; when it falls silent they all end', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  try {
    const { appState, httpClient } = services
    appState.isTendrikServerAvailable = true
    const calls = ['/a', '/b'].map(path =>
      httpClient.get(chosen.url + path).then(
        () => 'answered',
        () => 'failed'
      )
    )
    await arrivals(chosen, 1)
    // Set after the two calls were made, so the spy records the watch's ping and not them.
    const ping = vi.spyOn(httpClient, 'get')
    await vi.advanceTimersByTimeAsync(20_000)
    // The second arrival is the ping; `/b` is still waiting for `/a` to end.
    await arrivals(chosen, 2)
    chosen.arrived[1].answer({})
    // The watch is set again when the ping's answer is there.
    await vi.waitFor(() => expect(ping).toHaveResolved())
    await vi.advanceTimersByTimeAsync(20_000)
    await arrivals(chosen, 3)
    // The lost ping aborts the signal that both calls share. `/a` ends in flight, and `/b` then
    // gets its turn with a signal already aborted, so it fails without reaching the server.
    chosen.arrived[2].drop()
    expect(await Promise.all(calls)).toEqual(['failed', 'failed'])
    expect(chosen.paths()).not.toContain('/b')
    expect(appState.isTendrikServerAvailable).toBe(false)
  } finally {
    vi.useRealTimers()
  }
})

test('another choice, also of the same shop, waits for no call of the last one', async () => {
  const { appState, httpClient, storeLink } = services
  const life = new AbortController()
  Object.assign(storeLink, { life: life.signal })
  const save = httpClient.get(`${chosen.url}/save`).catch(() => 'ended')
  await arrivals(chosen, 1)
  // Set by hand so that a wrong mark from the ended `/save` would show below.
  appState.isTendrikServerAvailable = true

  life.abort()
  // The copied `server` has the same address but is another object. The wrapper compares the
  // objects, so the failure of `/save` no longer counts against the new choice.
  Object.assign(storeLink, { life: new AbortController().signal, server: { ...storeLink.server } })
  const login = httpClient.get(`${chosen.url}/login`)
  await arrivals(chosen, 2)
  expect(await save).toBe('ended')
  expect(appState.isTendrikServerAvailable).toBe(true)
  chosen.arrived[1].answer({})
  await login
})

test('the ids of device and session are exchanged with the chosen server only', async () => {
  const other = await heldServer()
  const { appState, httpClient } = services
  appState.mobileClientId = 'device-1'
  const send = async (server: typeof chosen, body: object) => {
    const reply = httpClient.get(`${server.url}/call`)
    // Read before the request can have arrived, so it is the index that the new one will get.
    const position = server.arrived.length
    await arrivals(server, position + 1)
    server.arrived[position].answer(body)
    await reply
    const { clientid, mappsessionid } = server.arrived[position].headers
    return { clientid, mappsessionid }
  }

  expect(await send(chosen, { sessionID: 'session-1' })).toEqual({ clientid: 'device-1', mappsessionid: '' })
  expect(await send(other, { sessionID: 'foreign' })).toEqual({ clientid: undefined, mappsessionid: undefined })
  // Still 'session-1': the id in the other server's reply was not kept.
  expect(await send(chosen, {})).toEqual({ clientid: 'device-1', mappsessionid: 'session-1' })
})

test('a writing call has a key of its own where the store server knows keys', async () => {
  const send = async (options: object) => {
    const reply = services.httpClient.request({ url: `${chosen.url}/call`, params: { item: 7 }, ...options })
    const position = chosen.arrived.length
    await arrivals(chosen, position + 1)
    chosen.arrived[position].answer({})
    await reply
    return chosen.arrived[position].path
  }
  // The last one has no method and counts as writing by its flag alone.
  const writing = [{ method: 'POST', data: {} }, { method: 'PUT' }, { method: 'DELETE' }, { writes: true }]
  const sendAll = async () => {
    const paths: string[] = []
    for (const options of writing) paths.push(await send(options))
    return paths
  }

  // One path for all four: without `knowsCallKeys` nothing is added.
  expect(new Set(await sendAll())).toEqual(new Set(['/call?item=7']))
  Object.assign(services.storeLink, { knowsCallKeys: true })
  const paths = await sendAll()
  // A key is four random 32-bit numbers joined by hyphens, thus 43 characters at most.
  for (const path of paths) expect(path).toMatch(/^\/call\?callKey=[\d-]{20,}&item=7$/)
  expect(new Set(paths).size).toBe(writing.length)
  // A plain read gets no key, even from a server that knows them.
  expect(await send({})).toBe('/call?item=7')
})

test('the API log holds what was said, without secrets', async () => {
  const written: string[] = []
  const desktopShell = {
    ...services.desktopShell,
    writeFile: async (_path: string, text: string) => void written.push(text)
  }
  const { APPCONFIG, httpClient } = createTestServices({ desktopShell, storeLink: services.storeLink })
  APPCONFIG.bLogApi = true
  const call = httpClient.post(`${chosen.url}/login`, { name: 'anna', password: 'secret-1' })
  await arrivals(chosen, 1)
  // One secret lies at the top and one two levels down, to show that masking reaches nested
  // objects.
  chosen.arrived[0].answer({
    user: { name: 'anna' },
    sessionID: 'secret-2',
    settings: { ownersInfo: { emailPassword: 'secret-3' } }
  })
  await call
  // The log is written without being awaited, but this `writeFile` stores its text as soon as it
  // is called, before the reply reaches the test.
  expect(JSON.parse(written[0])).toMatchObject({
    method: 'post',
    requestBody: { name: 'anna' },
    response: { user: { name: 'anna' } }
  })
  expect(written[0]).not.toContain('secret-')
})

test('the chosen server gets one call at a time, and is missed, also on a port that is no store server’s', async () => {
  // `listen` replaces the usual helper here, so the call must be recognised by the chosen server's
  // origin instead of its port.
  const typed = await heldServer(listen)
  services.storeLink.server!.tendrikServerUrl = typed.url
  const first = services.httpClient.get(`${typed.url}/first`)
  const second = services.httpClient.get(`${typed.url}/second`).catch(() => {})
  void services.httpClient.get(`${typed.url}/pingtestApi`).catch(() => {})
  // Sorted because the ping does not queue, and either of the two may arrive first.
  await vi.waitFor(() => expect(typed.paths().sort()).toEqual(['/first', '/pingtestApi']))
  typed.arrived.find(({ path }) => path === '/first')!.answer({})
  await first
  expect(services.appState.isTendrikServerAvailable).toBe(true)
  await vi.waitFor(() => expect(typed.paths()).toContain('/second'))
  // Position 2 is `/second`, which could come only after `/first` had ended.
  typed.arrived[2].drop()
  await second
  expect(services.appState.isTendrikServerAvailable).toBe(false)
})
