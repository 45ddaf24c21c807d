import { afterAll, beforeAll } from 'vitest'
import { startStoreServer, type StoreServer, type StoreServerOptions } from '../../store-server/storeServer'

export interface Reply {
  status: number
  /** Of a refusal its `error`, with the `message`. */
  body: Record<string, unknown>
}

/** A signed-in client: `await call('post', 'globalConfigs/createUnit', { name: 'Box' })`. */
export type Call = (verb: 'get' | 'post' | 'put' | 'delete', address: string, body?: object) => Promise<Reply>

/** One store server for all tests of a file, with its administrator signed in. */
export function openTestShop(options?: StoreServerOptions): { server: StoreServer; call: Call } {
  const shop = {} as { server: StoreServer; call: Call }
  beforeAll(async () => {
    shop.server = await startStoreServer(options)
    shop.call = await signIn(shop.server)
  })
  afterAll(() => shop.server.close())
  return shop
}

type Shop = Pick<StoreServer, 'url'> & { headers?: Record<string, string> }

export async function signIn(server: Shop, username = 'admin', password = username): Promise<Call> {
  // All logins of a desktop's machine share its carts.
  const login = { name: username, username, password, clientType: 'MobileApp' }
  const { status, body } = await send(server, '', 'post', 'login/loginRestApi', login)
  if (status !== 200) throw new Error(`${username} can't sign in: ${String(body.message)}`)
  return (verb, address, input) => send(server, body.sessionID as string, verb, address, input)
}

export async function send(
  { url, headers }: Shop,
  sessionId: string,
  verb: string,
  address: string,
  body?: object
): Promise<Reply> {
  const response = await fetch(`${url}/${address}`, {
    method: verb.toUpperCase(),
    // Without the last one, the page of a test would answer a question again with what it was told before.
    headers: { 'content-type': 'application/json', mappsessionid: sessionId, 'cache-control': 'no-cache', ...headers },
    body: body && JSON.stringify(body)
  })
  const answer = (await response.json()) as Reply['body']
  return { status: response.status, body: response.ok ? answer : (answer.error as Reply['body']) }
}
