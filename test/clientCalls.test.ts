/** The client's tables of calls against the stand-in's. Every file that has such a table is here by itself. */
import { readdirSync, readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import { expect, it, onTestFinished, vi } from 'vitest'
import { call } from '../src/common/restClient'
import { restCalls } from '../store-server/modules'
import type { Verb } from '../store-server/restCalls'
import { signIn } from './harness/testClient'
import { startTestShop } from './harness/testShop'

// With spy, the real function still runs and every call of it is recorded.
vi.mock('../src/common/restClient', { spy: true })

/**
 * Only files that import the name "call" itself match; a longer name such as "callAgain" does not.
 */
const IMPORTS_CALL = /import \{[^}]*\bcall\b[^}]*\} from '[./\w]*restClient'/

/**
 * Importing a file runs its top level, where its table makes its calls, and the spy has then
 * recorded their verbs and keys. The path "src" is relative, so the tests must start in the
 * project's root.
 */
async function callsOfClient(): Promise<{ verb: Verb; key: string }[]> {
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter(name => /(?<!\.test)\.ts$/.test(name))
    .map(name => resolve('src', name))
  for (const file of sources) if (IMPORTS_CALL.test(readFileSync(file, 'utf8'))) await import(file)
  return vi.mocked(call).mock.calls.map(([verb, key]) => ({ verb: verb.toLowerCase() as Verb, key }))
}

it('every call that the client can send is answered, or refused in words', async () => {
  const calls = await callsOfClient()
  // Without one known call, an empty list would pass all the checks below.
  expect(calls).toContainEqual({ verb: 'post', key: 'sales/additemRestApi' })
  const unknown = calls.filter(({ verb, key }) => !restCalls.get(key)?.some(known => known.verb === verb))
  expect.soft(unknown.map(({ verb, key }) => `${verb} ${key}`)).toEqual([])

  // A restaurant's administrator has every right there is.
  const server = await startTestShop({ appType: 'restaurant' })
  onTestFinished(() => server.close())
  let ask = await signIn(server)
  for (const { verb, key } of calls) {
    const { status, body } = await ask(verb, key)
    // The calls carry no data, so many may be refused. A refusal needs a message of at least two
    // words: "Not found" passes, "ERROR" does not.
    expect.soft(status, key).not.toBe(500)
    if (status !== 200) expect.soft(body.message, key).toMatch(/\w \w/)
    // One of these logs out.
    if (key.startsWith('login/')) ask = await signIn(server)
  }
})
