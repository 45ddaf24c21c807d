import { request } from 'node:http'
import { expect, it } from 'vitest'
import { openTestShop } from '../test/harness/testClient'

const shop = openTestShop({ data: 'demo' })

interface Attempt {
  username: unknown
  password?: string
  /** Every address that begins with 127 is this machine's: each stands for a machine of its own. */
  from?: string
  origin?: string
  call?: string
}

/** Gives the status of the answer. */
function attempt({ from = '127.0.0.1', origin, call = 'loginRestApi', ...login }: Attempt): Promise<number> {
  return new Promise((resolve, reject) => {
    const sent = request(`${shop.server.url}/login/${call}`, {
      method: 'POST',
      localAddress: from,
      headers: { 'content-type': 'application/json', ...(origin && { origin }) }
    })
    sent.on('error', reject).on('response', answer => answer.resume().on('end', () => resolve(answer.statusCode!)))
    sent.end(JSON.stringify({ password: 'guess', ...login }))
  })
}

async function timed<Result>(work: Promise<Result>): Promise<[Result, number]> {
  const start = performance.now()
  return [await work, performance.now() - start]
}

it('lets nobody wait long for a burst of guesses: not the tills, nor a right password', async () => {
  const names = ['admin', 'manager', 'cashier', 'cashier2']
  const guesses = Array.from({ length: 400 }, (_, index) => attempt({ username: names[index % 4], from: '127.0.0.9' }))
  const till = timed(shop.call('post', 'globalConfigs/createUnit', { name: 'Keg' }))
  const elsewhere = timed(attempt({ username: 'admin', password: 'admin', from: '127.0.0.8' }))
  const there = timed(attempt({ username: 'admin', password: 'admin', from: '127.0.0.9' }))
  const [[{ status }, tillTime], [login, loginTime], [late, lateTime]] = await Promise.all([till, elsewhere, there])
  expect([status, login, late]).toEqual([200, 200, 200])
  // Each would wait for minutes behind the guesses.
  expect(Math.max(tillTime, loginTime, lateTime)).toBeLessThan(15_000)
  expect(new Set(await Promise.all(guesses))).toEqual(new Set([401, 429]))
})

const FLOOD = Array.from({ length: 600 }, (_, index) => ({ username: `nobody${index}` }))

it.each<[string, (guess: number) => Attempt[]]>([
  ['by the page that they come from', guess => [{ username: 'manager', origin: `http://10.0.0.${guess}` }]],
  ['after a login of one’s own', () => [{ username: 'manager' }, { username: 'cashier', password: 'cashier' }]],
  ['after a logout in that name', () => [{ username: 'Manager' }, { username: 'manager', call: 'logOutRestApi' }]],
  ['after many names that nobody has', guess => [{ username: 'manager' }, ...(guess === 5 ? FLOOD : [])]]
])('forgets no wrong password %s', async (how, attempts) => {
  const from = `127.0.1.${how.length}`
  for (let guess = 1; guess <= 5; guess++) await Promise.all(attempts(guess).map(next => attempt({ ...next, from })))
  const [status, time] = await timed(attempt({ username: 'manager', password: 'manager', from }))
  expect(status).toBe(200)
  expect(time).toBeGreaterThan(900)
})
