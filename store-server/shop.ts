import { randomBytes, randomUUID } from 'node:crypto'
import type { AppType } from './appTypes'
import type { CouchAccount } from './couchInterface'
import type { Databases } from './databases'
import type { StoredDocument } from './documents'
import type { Push } from './pushes'
import type { Sessions } from './sessions'
import { SETTINGS_ID, type SettingsDocument } from './settings/defaultSettings'

export interface ShopDescription {
  appType: AppType
  brand: string
  /** Of a new shop; its owner may rename it. */
  locationName: string
}

/** What stays the same as long as the server's data lives. */
export interface ShopIdentity {
  /** Devices keep their copies of the data under it, so new data never comes under an old id. */
  serverId: string
  /** What clients read the databases with. */
  couchAccount: CouchAccount
}

/** The running server, as its REST calls know it. */
export interface Shop extends ShopDescription, ShopIdentity {
  databases: Databases
  sessions: Sessions
  /** Where the server keeps its files. */
  folder: string
  push: Push
  /** Tells clients to send them. */
  knowsCallKeys: boolean
  /** A reset or a restore takes minutes in a big shop: whoever asks meanwhile is told so. */
  isBeingReplaced?: boolean
}

export async function nameOfShop({
  databases,
  locationName
}: Pick<Shop, 'databases' | 'locationName'>): Promise<string> {
  const settings = await databases.stage('coredb').get<SettingsDocument>(SETTINGS_ID)
  return settings?.locationName.value ?? locationName
}

export const IDENTITY_ID = 'identity'

/** Nothing when the data has never been set up. */
export async function storedIdentity(databases: Databases): Promise<ShopIdentity | undefined> {
  return databases.stage('secrets').get<StoredDocument & ShopIdentity>(IDENTITY_ID)
}

export async function createIdentity(databases: Databases, serverId: string = randomUUID()): Promise<ShopIdentity> {
  const identity = { serverId, couchAccount: { name: 'tendrikClient', password: randomBytes(16).toString('hex') } }
  await databases.write('secrets', [{ _id: IDENTITY_ID, ...identity }])
  return identity
}
