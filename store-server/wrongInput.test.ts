/** Every registered call is here by itself: what to send is read from its input schema. */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { z } from 'zod'
import { bentInputs } from '../test/harness/bentInputs'
import { restCalls } from './modules'
import { registerCalls, restCall, type RestCall } from './restCalls'
import { startTestShop, TEA } from '../test/harness/testShop'
import { SETTINGS_ID } from './settings/defaultSettings'
import type { StoreServer } from './storeServer'
import { send, signIn, type Call, type Reply } from '../test/harness/testClient'

/**
 * One row for each verb of a key: a key with a `get` and a `put` gives two. `verb` is lifted out
 * of the call so that the test's title can name it.
 */
const calls = [...restCalls].flatMap(([key, list]) => list.map(call => ({ key, verb: call.verb, call })))

/** What no document may hold, whatever was sent. */
const HARM = /1e\+308|"_sneaked"/

/**
 * A new server for each test, so that what one call writes can't reach the next. The helpers at
 * the end use this variable directly and work only while a test runs.
 */
let server: StoreServer
beforeEach(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  // A restaurant's administrator has every right there is.
  server = await startTestShop({ appType: 'restaurant' })
})
afterEach(() => server.close())

// Calls for which `bentInputs` finds nothing to bend are left out, as their test would check
// nothing.
it.each(calls.filter(({ call }) => bentInputs(call.input).length))(
  '$verb $key refuses wrong input in words, and changes nothing then',
  async ({ key, verb, call }) => {
    const ask = await cashierAtWork()
    const { _rev } = await server.databases.coredb.get(SETTINGS_ID)
    for (const { what, input } of bentInputs(call.input, { _rev })) {
      const before = await lastChanges()
      // A `get` carries its input in the query, the other verbs in the body.
      const reply = await (verb === 'get' ? ask(verb, `${key}?${queryOf(input)}`) : ask(verb, key, input))
      const refusal = refusalOf(reply)

      expect(reply.status, what).not.toBe(500)
      // A `get` is exempt because its input arrives as text: the number 5 becomes "5", so the
      // schema's verdict on the original says nothing about what the server reads. The pattern
      // wants at least two words, and an absent refusal counts as empty text and fails.
      if (verb !== 'get' && !call.input.safeParse(input).success) expect(refusal ?? '', what).toMatch(/\w \w/)
      if (refusal) expect(refusal, what).not.toMatch(/undefined|NaN|\[object|Invalid input/)
      // A refusal must leave every sequence number as it was. Accepted input may write, but not
      // the marks in `HARM`; `JSON.stringify` prints the number 1e308 as `1e+308`, which is why
      // the pattern has a plus sign.
      if (refusal) expect(await lastChanges(), what).toEqual(before)
      else expect(await writtenSince(before), what).not.toMatch(HARM)
    }
  },
  60_000
)

it('lets nobody make a call without a login, or without its right', async () => {
  await (
    await signIn(server)
  )('post', 'employees', { name: 'nobody', password: 'nobody', first_name: 'N', roles: {} })
  const asNobody = await signIn(server, 'nobody')
  for (const { key, verb, call } of calls) {
    // No input is sent, so login and right have to be judged before missing input is.
    if (!call.noLogin) expect((await send(server, '', verb, key)).status, key).toBe(401)
    if (call.right) expect((await asNobody(verb, key)).status, key).toBe(403)
  }
})

it('takes one call for each key and verb', () => {
  const call = (verb: RestCall['verb']) => restCall({ verb, right: 'items.view', input: z.object({}), answer() {} })
  expect(registerCalls([{ 'a/b': call('get') }, { 'a/b': call('put') }]).get('a/b')).toHaveLength(2)
  // The same verb twice under one key is an error that names both, also when one of the two comes
  // in a list.
  expect(() => registerCalls([{ 'a/b': call('get') }, { 'a/b': [call('get')] }])).toThrow('"get a/b"')
})

/** With something in the cart, so that calls get past "The cart is empty." */
async function cashierAtWork(): Promise<Call> {
  const call = await signIn(server)
  await call('post', 'sales/additemRestApi', { item: TEA })
  return call
}

function refusalOf({ status, body }: Reply): string | undefined {
  // A missing message turns into the text "undefined", which the test above doesn't let through.
  if (status !== 200) return String(body.message)
  return typeof body === 'string' ? body : (body.error as string | undefined)
}

/**
 * `{ page: 2, ids: [1, 2] }` becomes `page=2` and `ids[]=[1,2]`, percent-encoded: a list stays one
 * value in JSON, and only its name gets the brackets.
 */
function queryOf(input: object): string {
  const asText = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value))
  const pairs = Object.entries(input).map(([name, value]) => [Array.isArray(value) ? `${name}[]` : name, asText(value)])
  return new URLSearchParams(pairs).toString()
}

/**
 * A database's sequence number moves with each write, deletions included, so equal lists mean that
 * nothing was written.
 */
const lastChanges = () => Promise.all(Object.values(server.databases).map(async one => (await one.info()).update_seq))

async function writtenSince(before: (string | number)[]): Promise<string> {
  // Relies on `server.databases` giving its databases in the same order as in `lastChanges`, so
  // that `before[at]` belongs to the right one.
  const changes = Object.values(server.databases).map((one, at) =>
    one.changes({ since: before[at], include_docs: true })
  )
  return JSON.stringify(await Promise.all(changes))
}
