/*
 * Runs the demo data creator and the shop reset against one real test shop and looks at the
 * databases, reports and export files that remain. The tests share that shop, so each one works on
 * what the one before left behind. A reset has to clear business data, old revisions, reports and
 * exports, while unit 1, the settings and the administrator survive it.
 */
import { stat } from 'node:fs/promises'
import { dirname } from 'node:path'
import { io } from 'socket.io-client'
import { expect, it, onTestFinished } from 'vitest'
import { signIn, openTestShop } from '../../test/harness/testClient'
import type { StoredDocument } from '../documents'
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
  // The second run has to add to the first: 3 + 3 items and 2 + 2 customers, with no id used
  // twice.
  await shop.call('post', 'demoApp/runDataCreator', amounts)
  expect(await idsOf('item')).toHaveLength(6)
  expect(await idsOf('customer')).toHaveLength(4)

  expect(await shop.call('post', 'demoApp/resetTendrikDbs', { restart: true })).toMatchObject({ status: 200 })
  expect(await idsOf('item')).toEqual([])
  expect(await idsOf('unit')).toEqual(['unit_1'])
  await signIn(shop.server)
  // Unit 1 is there again after the reset, so the numbering goes on at 2.
  expect((await shop.call('post', 'globalConfigs/createUnit', { name: 'Box' })).body).toEqual({ id: 2 })
})

it('after a reset no report and no earlier revision tells of what was there', async () => {
  const { maindb } = shop.server.databases
  // Gives the document back with the revision just written, so that this revision can be asked for
  // later.
  const put = async (document: StoredDocument) => ({ ...document, _rev: (await maindb.put(document)).rev })
  const stays = await maindb.get('unit_1')
  const written = [
    await put({ ...stays, description: 'Ours' } as StoredDocument),
    await put({ _id: 'customer_1' }),
    await put({ _id: 'customer_2' })
  ]
  // Putting the original text back makes the revision with "Ours" an earlier one. Only a request
  // that names the revision could still find it.
  await maindb.put({ ...stays, _rev: written[0]._rev })
  await maindb.remove({ ...written[2] })
  await shop.call('get', 'reports/generateReport?name=Sales')
  expect((await shop.call('get', 'reports/getAllReports')).body).toHaveLength(1)

  await shop.call('post', 'demoApp/resetTendrikDbs', { restart: true })
  // A plain deletion would leave these revisions readable until a compaction, so "missing" proves
  // more than an empty list does.
  for (const { _id, _rev } of written) await expect(maindb.get(_id, { rev: _rev })).rejects.toThrow('missing')
  expect((await shop.call('get', 'reports/getAllReports')).body).toEqual([])
})

it('a reset deletes what was written for the accounts program, which nobody else could read', async () => {
  const exports = async () => (await shop.call('get', 'tally/getAllTallyDownloads')).body
  const socket = io(shop.server.url)
  onTestFinished(() => void socket.close())
  // The listener is there before the export starts, or the event could pass unheard.
  const written = new Promise<{ path: string }>(resolve => socket.on('tallyExportDone', resolve))
  await new Promise<void>(resolve => socket.on('connect', resolve))
  await shop.call('post', 'tally/convertQuorvaneToTally', { params: { clientId: 'phone-1' } })
  expect(await exports()).toHaveLength(1)
  // The mask 0o077 picks the rights of group and others. A folder with mode 0o700 gives 0, one
  // with 0o755 would give 0o055.
  expect((await stat(dirname((await written).path))).mode & 0o077).toBe(0)

  await shop.call('post', 'demoApp/resetTendrikDbs', { restart: true })
  expect(await exports()).toEqual([])
})

it('a reset leaves the settings and the administrator where they are', async () => {
  const revisions = () =>
    Promise.all([
      shop.server.databases.coredb.get(SETTINGS_ID).then(({ _rev }) => _rev),
      shop.server.databases._users.get(employeeId(ADMIN_NAME)).then(({ _rev }) => _rev)
    ])
  // An equal `_rev` shows that the documents were not even rewritten with the same content.
  const before = await revisions()
  await shop.call('post', 'demoApp/resetTendrikDbs', { restart: true })
  expect(await revisions()).toEqual(before)
})

it('refuses absurd amounts', async () => {
  expect(await shop.call('post', 'demoApp/runDataCreator', { items: 1e9 })).toMatchObject({ status: 400 })
})
