import type { DocumentStore } from './documentStore'
import { followPricedBatches } from './items/cardPrices'
import { withIndexes } from './followedIndex'
import { storeCarts } from './openCarts'
import type { Push } from './pushes'
import { mayMake, refuseRight, restCall, type CallContext, type RestCall } from './restCalls'
import { isLoggedIn, sessionEnded } from './sessions'
import { SETTINGS_ID, type SettingsDocument } from './settings/defaultSettings'
import type { Shop } from './shop'
import { inTurn } from '../src/core/inTurn'

export interface CallRequest {
  call: RestCall
  /** Its address. */
  machine?: string
  /** The machine, and the page on it. */
  caller?: string
  sessionId?: string
  shownVersion?: number
  subject: string
  input: object
}

export type CallRunner = (request: CallRequest) => Promise<unknown>

/**
 * Runs REST calls one after another, so that none sees another's half-done work. A call that fails has
 * changed nothing: documents, session and pushes take effect only after its answer is there.
 *
 * One that only reads begins in its turn too, since a client whose call got no answer reads what became of it. But
 * nobody waits for its end.
 */
export function callRunner(shop: Shop): CallRunner {
  const afterTheLast = inTurn()
  return request =>
    withIndexes(async () => {
      if (!request.call.onlyReads) return afterTheLast(() => run(shop, request))
      const { answer } = await afterTheLast(() => beginReading(shop, request))
      return answer
    })
}

/**
 * Work that the server starts by itself. It waits for its turn like a call, and its changes are stored in the same way.
 */
export async function runOwnWork(runner: CallRunner, work: (context: CallContext) => Promise<void>): Promise<void> {
  await runner({
    call: restCall({ verb: 'post', noLogin: 'No client makes it.', answer: work }),
    subject: '',
    input: {}
  })
}

async function run(shop: Shop, request: CallRequest): Promise<unknown> {
  const stores = storesOf(shop)
  const pushes: Parameters<Push>[] = []
  const context = await openContext(shop, request, stores, (...push) => pushes.push(push))

  const answer = await request.call.answer(context, request.input)

  await followPricedBatches(stores.maindb)
  await storeCarts(stores.maindb, context.session)
  for (const store of Object.values(stores)) await store.commit()
  shop.sessions.keep(request.sessionId, context.session)
  for (const push of pushes) shop.push(...push)
  return answer
}

/** Gives the answer inside an object: by itself it would be awaited here. */
async function beginReading(shop: Shop, request: CallRequest): Promise<{ answer: unknown }> {
  const { maindb, coredb, licencedb, users, secrets } = storesOf(shop)
  const stores = {
    maindb: onlyReading(maindb),
    coredb: onlyReading(coredb),
    licencedb: onlyReading(licencedb),
    users: onlyReading(users),
    secrets: onlyReading(secrets)
  }
  const context = await openContext(shop, request, stores, shop.push)
  return { answer: request.call.answer(context, request.input) }
}

/** What such a call wrote would be lost without a word. */
function onlyReading(store: DocumentStore): DocumentStore {
  const fail = () => {
    throw new Error('This call is said to read only, but writes.')
  }
  return { ...store, put: fail, remove: fail }
}

/**
 * In the order in which they are written, since a power cut may come in between. A password without its employee harms
 * nobody; an employee without a password could neither log in nor be made again. And a message template that is approved
 * goes from the licence database to the main one: it may stand in both, but not in none.
 */
const storesOf = ({ databases }: Shop) => ({
  secrets: databases.stage('secrets'),
  maindb: databases.stage('maindb'),
  coredb: databases.stage('coredb'),
  licencedb: databases.stage('licencedb'),
  users: databases.stage('_users')
})

async function openContext(
  shop: Shop,
  { call, caller, sessionId, shownVersion, subject }: CallRequest,
  stores: Record<keyof ReturnType<typeof storesOf>, DocumentStore>,
  push: Push
): Promise<CallContext> {
  const context: CallContext = {
    ...stores,
    session: await shop.sessions.open(sessionId, stores.users),
    settings: (await stores.coredb.get<SettingsDocument>(SETTINGS_ID))!,
    caller,
    shownVersion,
    subject,
    push,
    shop
  }
  checkAccess(call, context)
  return context
}

function checkAccess(call: RestCall, { session }: CallContext): void {
  if (call.noLogin) return
  if (!isLoggedIn(session)) throw sessionEnded()
  if (!mayMake(call, session.permissions)) refuseRight(session)
}
