import { withoutMailboxPasswords } from '../../src/settings/withoutMailboxPasswords'
import { DATABASE_PREFIX, SERVED } from '../couchInterface'
import { restCalls } from '../modules'
import { SETTINGS_ID, type SettingsDocument } from '../settings/defaultSettings'
import type { Shop } from '../shop'

/** Clients replace this part of each address by the server's real one. */
const PLACEHOLDER_ADDRESS = 'http://localhost:3000'

type AddressMap = Record<string, Record<string, string>>

/** Module to call to address, for every call that the server answers. */
export function restApis(appType: string): Record<string, AddressMap> {
  const addresses: AddressMap = {}
  for (const key of restCalls.keys()) {
    const [module = '', call = ''] = key.split('/')
    addresses[module] = { ...addresses[module], [call]: `${PLACEHOLDER_ADDRESS}/${module}${call && `/${call}`}` }
  }
  return { [appType]: addresses }
}

/** What a client needs to know before anybody has logged in. */
export async function serverConfig({ serverId, couchAccount, databases, knowsCallKeys }: Shop, couchPort: number) {
  const settings = await databases.stage('coredb').get<SettingsDocument>(SETTINGS_ID)
  return {
    serverSerilaNumber: serverId,
    knowsCallKeys,
    localCouch: {
      Host: '127.0.0.1',
      Port: String(couchPort),
      UserName: couchAccount.name,
      Password: couchAccount.password,
      DBPrefix: DATABASE_PREFIX,
      DBs: SERVED
    },
    cloudCouch: { host: '', ssl: true, apiKey: '', api: { cloudSyncDetails: '' } },
    // Devices keep this copy for good, and it is handed out without a login.
    applicationSettings: settings && withoutMailboxPasswords(settings)
  }
}
