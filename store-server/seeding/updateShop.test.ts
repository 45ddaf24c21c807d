import { execFile } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { promisify } from 'node:util'
import { expect, it, onTestFinished } from 'vitest'
import { signIn } from '../../test/harness/testClient'
import { profilePermissions } from '../people/permissions'
import { defaultSettings, type SettingsDocument } from '../settings/defaultSettings'
import { startStoreServer } from '../storeServer'

/** The data folder of a restaurant that an older version of this program has made, with a name, a waiter and a table. */
const OLDER_RESTAURANT = fileURLToPath(new URL('../../test/harness/olderRestaurant.tgz', import.meta.url))

it('opens the shop of an older version, with what its owner has set and what the new version has mended', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'older-shop-'))
  await promisify(execFile)('tar', ['-xzf', OLDER_RESTAURANT, '-C', folder])
  const server = await startStoreServer({ folder, appType: 'restaurant' })
  onTestFinished(async () => {
    await server.close()
    await rm(folder, { recursive: true })
  })

  const waiter = await signIn(server, 'waiter')
  const settings = (await waiter('get', 'applicationSettings/getApplicationSettings'))
    .body as unknown as SettingsDocument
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
