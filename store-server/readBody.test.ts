import { beforeAll, expect, it } from 'vitest'
import { openTestShop, signIn, type Call } from '../test/harness/testClient'

const shop = openTestShop()
let cashier: Call
beforeAll(async () => {
  await shop.call('post', 'employees', {
    name: 'priya',
    password: 'priya',
    first_name: 'Priya',
    profile: 'cashierProfile'
  })
  cashier = await signIn(shop.server, 'priya')
})

const MB = 2 ** 20
const rows = (bytes: number) => ({ data: [{ Name: 'a'.repeat(bytes) }] })

it.each([
  ['sales/additemRestApi', 2 * MB, 413, 'more than the server takes'],
  ['items/importItems2', 2 * MB, 403, 'no permission'],
  ['common/setBarcodeParamsToPrint', 11 * MB, 413, 'more than the server takes'],
  ['common/setBarcodeParamsToPrint', 2 * MB, 400, 'is missing'],
  ['sales/unheardOf', 2 * MB, 404, 'knows no call']
])('answers a cashier who sends much to %s (%i bytes) with %i', async (key, bytes, status, message) => {
  expect(await cashier('post', key, rows(bytes))).toMatchObject({
    status,
    body: { message: expect.stringContaining(message) as string }
  })
})

it('takes long imports one after another', async () => {
  const imports = [1, 2, 3].map(() => shop.call('post', 'items/importItems2', rows(2 * MB)))
  for (const { status, body } of await Promise.all(imports))
    expect([status, body]).toEqual([200, [[expect.stringContaining('Row 2')], []]])
})

it('refuses more rows than it could work through', async () => {
  const data = Array.from({ length: 100_001 }, () => [])
  expect(await cashier('post', 'customers/importCustomerRestApi', { data })).toMatchObject({ status: 400 })
})

it('refuses lists within lists in words, also at a login', async () => {
  const nested = `${'['.repeat(40_000)}${']'.repeat(40_000)}`
  const response = await fetch(`${shop.server.url}/login/loginRestApi?callKey=a`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: `{"username":${nested}}`
  })
  expect([response.status, await response.json()]).toMatchObject([
    400,
    { error: { message: expect.stringContaining('within') as string } }
  ])
})
