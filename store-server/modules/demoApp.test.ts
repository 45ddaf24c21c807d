import { expect, it } from 'vitest'
import { signIn, openTestShop } from '../../test/harness/testClient'
import { ADMIN_NAME, employeeId } from '../people/employees'
import { SETTINGS_ID } from '../settings/defaultSettings'

const shop = openTestShop()

const idsOf = async (type: string) => {
  const { rows } = await shop.server.databases.maindb.allDocs({ startkey: `${type}_`, endkey: `${type}_\uffff` })
  return rows.map(({ id }) => id)
}

it('creates data after what is there, and empties the shop again', async () => {
  const amounts = { items: 3, customers: 2, suppliers: 1, employees: 1, debug: false }
  expect(await shop.call('post', 'demoApp/runDataCreator', amounts)).toMatchObject({ status: 200 })
  await shop.call('post', 'demoApp/runDataCreator', amounts)
  expect(await idsOf('item')).toHaveLength(6)
  expect(await idsOf('customer')).toHaveLength(4)

  expect(await shop.call('post', 'demoApp/resetTendrikDbs', { restart: true })).toMatchObject({ status: 200 })
  expect(await idsOf('item')).toEqual([])
  expect(await idsOf('unit')).toEqual(['unit_1'])
  await signIn(shop.server)
  expect((await shop.call('post', 'globalConfigs/createUnit', { name: 'Box' })).body).toEqual({ id: 2 })
})

it('a reset leaves the settings and the administrator where they are: cut off, it still lets somebody in', async () => {
  const revisions = () =>
    Promise.all([
      shop.server.databases.coredb.get(SETTINGS_ID).then(({ _rev }) => _rev),
      shop.server.databases._users.get(employeeId(ADMIN_NAME)).then(({ _rev }) => _rev)
    ])
  const before = await revisions()
  await shop.call('post', 'demoApp/resetTendrikDbs', { restart: true })
  expect(await revisions()).toEqual(before)
})

it('refuses absurd amounts', async () => {
  expect(await shop.call('post', 'demoApp/runDataCreator', { items: 1e9 })).toMatchObject({ status: 400 })
})
