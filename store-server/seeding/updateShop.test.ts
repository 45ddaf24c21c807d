import { execFile } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { promisify } from 'node:util'
import { expect, it, onTestFinished } from 'vitest'
import { signIn, type Call } from '../../test/harness/testClient'
import { profilePermissions } from '../people/permissions'
import { defaultSettings, SETTINGS_ID, type SettingsDocument } from '../settings/defaultSettings'
import { startStoreServer } from '../storeServer'

/** The data folder of a restaurant that an older version of this program has made, with a name, a waiter and a table. */
const OLDER_RESTAURANT = fileURLToPath(new URL('../../test/harness/olderRestaurant.tgz', import.meta.url))

async function openOlderShop() {
  const folder = await mkdtemp(join(tmpdir(), 'older-shop-'))
  await promisify(execFile)('tar', ['-xzf', OLDER_RESTAURANT, '-C', folder])
  const start = () => startStoreServer({ folder, appType: 'restaurant' })
  let server = await start()
  onTestFinished(async () => {
    await server.close()
    await rm(folder, { recursive: true })
  })
  async function restart() {
    await server.close()
    return (server = await start())
  }
  return { server, restart }
}

const settingsFor = async (call: Call) =>
  (await call('get', 'applicationSettings/getApplicationSettings')).body as unknown as SettingsDocument

it('opens the shop of an older version, with what its owner has set and what the new version has mended', async () => {
  const { server } = await openOlderShop()
  const waiter = await signIn(server, 'waiter')
  const settings = await settingsFor(waiter)
  const today = defaultSettings('', 'restaurant')
  expect(settings).toMatchObject({
    ownersInfo: { company: 'Old Harbour', address: '1 Pier Road', state: 'Karnataka' },
    returnPolicy: { policyMessage: 'No returns on Sundays' },
    kotPrinter: today.kotPrinter,
    // Its fonts are the owner's.
    invoiceSettings: { returnPolicy: 'No returns on Sundays', showSerialNum: true, subNote: '', headFontSize: 4 }
  })
  const { roles } = await server.databases._users.get<{ roles: string[] }>('org.couchdb.user:waiter')
  expect(JSON.parse(roles[0])).toEqual(profilePermissions('restaurant', 'waiterProfile'))
  expect(await waiter('post', 'tables/createTableRestApi', { table_no: '1' })).toMatchObject({
    body: { status: 'exists' }
  })
})

it('prints on the same printers and papers after the next start', async () => {
  const { server, restart } = await openOlderShop()
  const printing = {
    kotPrinter: { kotCopy: 2, printerName: 'Kitchen', categoryProfiles: [{ categories: [3], printer: 'Grill' }] },
    barcode: { printer: 'Labels', printManually: false, paperWidth: 100 },
    invoiceSettings: { salesPrinter: 'Counter', kotPrinter: 'Bar', receiptCopy: 2, bodyWidthPerc: 54, landscape: true }
  }
  const { coredb } = server.databases
  const settings = await coredb.get<SettingsDocument>(SETTINGS_ID)
  for (const [name, values] of Object.entries(printing)) Object.assign(settings[name as keyof typeof printing], values)
  await coredb.put(settings)
  expect(await settingsFor(await signIn(await restart(), 'waiter'))).toMatchObject(printing)
})
