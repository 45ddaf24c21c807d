import { createServer } from 'node:http'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { AppType } from './appTypes'
import { callRunner, runOwnWork, type CallRunner } from './callRunner'
import { couchInterface } from './couchInterface'
import { sendDueCampaigns } from './crm/sending'
import { approveTemplates } from './crm/templates'
import { openDatabases, type Databases } from './databases'
import type { DatabaseName, DocumentsByDatabase } from './documents'
import { withIndexes } from './followedIndex'
import { catalogueIndex } from './items/catalogueIndex'
import { listen, listenOnStorePort, stop } from './listen'
import { quorvIds } from './modules/customers'
import { ADMIN_NAME } from './people/employees'
import { isPassword, passwordDocument } from './people/passwords'
import type { PlainLayer, TellBreach } from './plain'
import { createPushes, type Push, type Pushes } from './pushes'
import { finishReplacing, type ShopPlace } from './replaceData'
import { restInterface } from './restInterface'
import { FIRST_ADMIN_PASSWORD } from './seeding/baseDocuments'
import { fillShop } from './seeding/fillShop'
import { updateShop } from './seeding/updateShop'
import { createSessions } from './sessions'
import { createIdentity, nameOfShop, storedIdentity, type Shop, type ShopDescription, type ShopIdentity } from './shop'

export interface StoreServerOptions {
  /** 0 or absent: a free one. */
  port?: number
  couchPort?: number
  /** The address to listen on. Others than this machine's own let phones in. */
  host?: string
  /** Where the data stays between starts; absent: everything in memory. */
  folder?: string
  /** Absent: retail. */
  appType?: AppType
  /** For a new shop; absent: one that no other server has. */
  serverId?: string
  brand?: string
  locationName?: string
  /** What a new shop starts with: a demonstration shop, the bare minimum, or this and the bare minimum. */
  data?: 'demo' | 'empty' | DocumentsByDatabase
  /** False: clients are to treat it as a store server that books a repeated call again. */
  knowsCallKeys?: boolean
  /**
   * Makes it a store server that does what clients may count on, and nothing more. It is told, in a sentence, of each
   * thing that a client asks beyond that.
   */
  plain?: TellBreach
}

export interface StoreServer extends ShopDescription {
  url: string
  port: number
  couchPort: number
  serverId: string
  databases: Record<DatabaseName, PouchDB.Database>
  isLogin(name: string, password: string): Promise<boolean>
  /** Sends a Socket.IO message to the connected clients. */
  push: Push
  /** Stands in for the people who approve message templates. */
  approveTemplates(): Promise<void>
  /** Marks the campaigns whose time has come as sent. */
  sendDueCampaigns(now: number): Promise<void>
  /** May be called again. */
  close(): Promise<void>
}

const usualName = (appType: AppType) => (appType === 'restaurant' ? 'Saffron Table' : 'Green Basket')

export async function startStoreServer(options: StoreServerOptions = {}): Promise<StoreServer> {
  const databases = await openDatabases(options.folder)
  try {
    return await openShop(databases, options)
  } catch (error) {
    await databases.close()
    throw error
  }
}

async function openShop(databases: Databases, options: StoreServerOptions): Promise<StoreServer> {
  const { appType = 'retail', brand = 'Wendamo', knowsCallKeys = true, locationName = usualName(appType) } = options
  const description: ShopDescription = { appType, brand, locationName }
  const folder = options.folder ?? (await mkdtemp(join(tmpdir(), 'store-server-')))
  const identity = await openData({ ...description, databases, folder }, options)
  // Now, or the first sale would wait for it.
  await databases.count('maindb', 'sale')
  // A big shop takes a while to read, but sells meanwhile. If it fails, whoever needs an index reads again and is told.
  const tidying = new AbortController()
  const isReadAndTidy = readIndexes(databases)
    .then(() => databases.forgetOldRevisions(tidying.signal))
    .catch(() => {})
  const pushes = createPushes()
  const plain = options.plain && (await import('./plain')).plainLayer(options.plain)
  const shop: Shop = {
    ...description,
    ...identity,
    databases,
    sessions: createSessions(),
    folder,
    push: plain ? plain.push(pushes.push) : pushes.push,
    knowsCallKeys
  }
  const run = callRunner(shop)
  const { port, couchPort, stopServing } = await serve(shop, run, pushes, plain, options)
  let closing: Promise<void> | undefined

  async function close(): Promise<void> {
    await stopServing()
    // The last call may still be at work, though nobody waits for its answer any more.
    await runOwnWork(run, async () => {}).catch(() => {})
    tidying.abort()
    await isReadAndTidy
    await databases.close()
    if (!options.folder) await rm(folder, { recursive: true })
  }

  return {
    ...description,
    locationName: await nameOfShop(shop),
    url: `http://127.0.0.1:${port}`,
    port,
    couchPort,
    serverId: identity.serverId,
    databases: databases.replicated,
    isLogin: (name, password) => isPassword(databases.stage('secrets'), name, password),
    push: shop.push,
    approveTemplates: () => runOwnWork(run, approveTemplates),
    sendDueCampaigns: now => runOwnWork(run, context => sendDueCampaigns(context, now)),
    close: () => (closing ??= close())
  }
}

/** One after another, the most wanted first: together they would only slow the tills. */
async function readIndexes(databases: Databases): Promise<void> {
  for (const index of [catalogueIndex, quorvIds]) await withIndexes<unknown>(() => index({ databases }))
}

async function serve(
  shop: Shop,
  run: CallRunner,
  pushes: Pushes,
  plain: PlainLayer | undefined,
  { host = '127.0.0.1', port, couchPort }: StoreServerOptions
) {
  const couch = couchInterface(shop.databases, shop.appType, shop.couchAccount)
  const couchServer = createServer(plain?.databases(couch.app) ?? couch.app)
  const usedCouchPort = await listen(couchServer, host, couchPort)
  const rest = restInterface(shop, run, usedCouchPort)
  const server = createServer(plain?.calls(rest) ?? rest)
  pushes.attach(server)
  return {
    port: await listenOnStorePort(server, host, port),
    couchPort: usedCouchPort,
    async stopServing() {
      // At once: the pushes end only when the last connection to the server has.
      await Promise.all([pushes.close(), ...[server, couchServer].map(stop)])
      await couch.close()
    }
  }
}

async function openData(shop: ShopPlace, options: StoreServerOptions): Promise<ShopIdentity> {
  const { databases } = shop
  const identity = await storedIdentity(databases)
  if (identity) {
    await finishReplacing(shop)
    await updateShop(databases, shop.appType)
    return identity
  }
  await databases.write('secrets', [await passwordDocument(ADMIN_NAME, FIRST_ADMIN_PASSWORD)])
  await fillShop(databases, shop, await startingDocuments(shop.appType, options.data))
  // Last, so that a start that was interrupted begins anew.
  return createIdentity(databases, options.serverId)
}

/** The demonstration shop is large and loaded only when asked for. */
async function startingDocuments(
  appType: AppType,
  data: StoreServerOptions['data'] = 'empty'
): Promise<DocumentsByDatabase> {
  if (data === 'empty') return {}
  if (data === 'demo') return (await import('./demoData')).demonstrationOf(appType).documents()
  return data
}
