import { expect, it } from 'vitest'
import { openTestShop } from '../../test/harness/testClient'

const breaches: string[] = []
const shop = openTestShop({ plain: breach => breaches.push(breach) })

it('says what is promised, and tells of whatever is asked beyond that', async () => {
  const { body } = await shop.call('get', 'sales/getSalesRestApi')
  expect([body.cart, body.cartsId, breaches]).toEqual([[], undefined, []])

  await shop.call('get', 'sales/getSalesRestApi?callKey=1')
  expect(breaches).toEqual([expect.stringContaining('"callKey":"1"')])
})
