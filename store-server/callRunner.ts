import { storeCarts } from './openCarts'
import { refuse } from './refusal'
import { restCall, type CallContext, type RestCall } from './restCalls'
import { isLoggedIn, sessionEnded } from './sessions'
import { SETTINGS_ID, type SettingsDocument } from './settings/defaultSettings'
import { hasRight } from './people/permissions'
import type { Shop } from './shop'
import { inTurn } from '../src/core/inTurn'

export interface CallRequest {
  call: RestCall
  caller?: string
  sessionId?: string
  subject: string
  input: object
}

export type CallRunner = (request: CallRequest) => Promise<unknown>

/**
 * Runs REST calls one after another, so that none sees another's half-done work. A call that fails has
 * changed nothing: documents, session and pushes take effect only after its answer is there.
 */
export function callRunner(shop: Shop): CallRunner {
  const afterTheLast = inTurn()
  return request => afterTheLast(() => run(shop, request))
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

async function run(shop: Shop, { call, caller, sessionId, subject, input }: CallRequest): Promise<unknown> {
  const stores = {
    maindb: shop.databases.stage('maindb'),
    coredb: shop.databases.stage('coredb'),
    licencedb: shop.databases.stage('licencedb'),
    users: shop.databases.stage('_users'),
    secrets: shop.databases.stage('secrets')
  }
  const pushes: [message: string, payload: unknown][] = []
  const context: CallContext = {
    ...stores,
    session: await shop.sessions.open(sessionId, stores.users),
    settings: (await stores.coredb.get<SettingsDocument>(SETTINGS_ID))!,
    caller,
    subject,
    push: (...push) => pushes.push(push),
    shop
  }
  checkAccess(call, context)

  const answer = await call.answer(context, input)

  await storeCarts(stores.maindb, context.session)
  for (const store of Object.values(stores)) await store.commit()
  shop.sessions.keep(sessionId, context.session)
  for (const push of pushes) shop.push(...push)
  return answer
}

function checkAccess({ noLogin, right }: RestCall, { session }: CallContext): void {
  if (noLogin) return
  if (!isLoggedIn(session)) throw sessionEnded()
  if (right && ![right].flat().some(one => hasRight(session.permissions, one)))
    refuse(`${session.user.first_name} has no permission for this.`, 403)
}
