/*
 * Runs a test shop behind the plain layer, and checks both its answers and the breaches it tells
 * of. The tests share one shop and one growing list of breaches, so whoever compares the whole
 * list must start from an empty one.
 */
import { expect, it } from 'vitest'
import { openTestShop, signIn } from '../../test/harness/testClient'
import { BY_HAND } from './habits'

const breaches: string[] = []
const shop = openTestShop({ plain: breach => breaches.push(breach) })

// Values in a query are texts, which is why the breach quotes `"1"` and not a bare 1.
it('says what is promised, and tells of whatever is asked beyond that', async () => {
  const { body } = await shop.call('get', 'sales/getSalesRestApi')
  expect([body.cart, body.cartsId, breaches]).toEqual([[], undefined, []])

  await shop.call('get', 'sales/getSalesRestApi?callKey=1')
  expect(breaches).toEqual([expect.stringContaining('"callKey":"1"')])
})

// The list still holds the breach about `callKey`, hence it is emptied first.
it('knows no other calls: a client finds no address for them, and is refused', async () => {
  breaches.length = 0
  const { body } = await shop.call('get', 'core/tendrikRestApis?appName=retail')
  const { sales } = body.retail as Record<string, object>
  expect(sales).toHaveProperty('getSalesRestApi')
  expect(sales).not.toHaveProperty('putBackOnBill')
  expect(await shop.call('post', 'sales/putBackOnBill', { line: 1 })).toMatchObject({ status: 404 })
  expect(breaches).toEqual([expect.stringContaining('sales/putBackOnBill')])
})

// `BY_HAND` skips the check of the call, but `doPlainly` fills in the rights before it looks for
// that header. The clerk signs in without it, and so is checked like a client.
it('takes an employee whom a test makes by hand, with what it means to have a module on the menu', async () => {
  const call = await signIn({ url: shop.server.url, headers: BY_HAND })
  const roles = { customers: { viewOnMenu: true } }
  await call('post', 'employees', { name: 'clerk', password: 'clerk', first_name: 'Clara', roles })
  const clerk = await signIn(shop.server, 'clerk')
  expect(await clerk('get', 'customers/getCustomersRestApi')).toMatchObject({ status: 200 })
})
