/**
 * Every request of the system passes here. Store servers keep a sale in progress for each
 * client, so they get its calls one at a time, in the order in which they were made.
 *
 * It wraps the sending itself instead of being a pair of interceptors, so that what must
 * follow a request follows it however it ends.
 */
import type { HttpFailure, HttpReply, HttpRequest, SendRequest } from '../../platform/httpClient'
import type { Services } from '../../core/services'
import { writeApiLog } from './apiLog'
import { addCallMarks } from './callMarks'
import { bodyOf } from './replyBody'
import { serverQueues } from './serverQueues'
import { hasAnswer } from './watchForSilence'

export interface TimestampMarker {
  around(send: SendRequest): SendRequest
}

/** Calls beside the user's work, and the one that stops the server: they neither wait nor show. */
const QUIET_CALLS = ['pingtestApi', 'installUpdate']
const FIRST_STORE_PORT = 3000
const LAST_STORE_PORT = 3999

export function timestampMarker(services: Services): TimestampMarker {
  const { APPCONFIG, appState, loadingOverlay } = services
  const queues = serverQueues(services)
  appState.isTendrikServerAvailable = false

  async function pass(request: HttpRequest, send: SendRequest): Promise<HttpReply> {
    const address = addressOf(request)
    const isQuiet = request.isQuiet || QUIET_CALLS.some(call => address?.href.includes(call))
    // A typed address may name any port.
    const isStoreCall = !isQuiet && (isOnStorePort(address) || isChosenServer(address))
    const { server } = services.storeLink
    const turn = isStoreCall ? await queues.enter(address!) : undefined
    // Asked anew each time: while a call waits or runs, the user may choose another server, or this one again.
    const isToChosenServer = () => services.storeLink.server === server && isChosenServer(address)

    request.signal ??= turn?.silence
    if (isToChosenServer()) {
      identify(request)
      addCallMarks(services, request)
    }
    if (!isQuiet && !appState.disableRestApiLoading) loadingOverlay.show()
    try {
      const reply = await send(request)
      if (isToChosenServer()) keepSession(reply)
      if (isStoreCall && isToChosenServer()) appState.isTendrikServerAvailable = true
      if (isStoreCall && APPCONFIG.bLogApi) void writeApiLog(services, reply)
      if (!isQuiet) loadingOverlay.hide()
      return reply
    } catch (failure) {
      loadingOverlay.hide()
      const isCalledOff = isCancelled(failure) && !turn?.silence.aborted
      if (isStoreCall && isToChosenServer() && !isCalledOff) appState.isTendrikServerAvailable = hasAnswer(failure)
      throw failure
    } finally {
      turn?.end()
    }
  }

  /** The ids of device and session are for the chosen server alone. */
  function isChosenServer(address: URL | undefined): boolean {
    const { server } = services.storeLink
    return server !== undefined && address?.origin === new URL(server.tendrikServerUrl).origin
  }

  function identify({ headers }: HttpRequest): void {
    if (appState.mobileClientId) headers.set('clientId', appState.mobileClientId)
    headers.set('mappsessionid', appState.mappsessionid ?? '')
  }

  function keepSession({ data }: HttpReply): void {
    // Most replies carry none, and some are too big to be read twice.
    if (typeof data !== 'string' || !data.includes('"sessionID"')) return
    const { sessionID } = bodyOf<{ sessionID?: string }>(data) ?? {}
    if (sessionID) appState.mappsessionid = sessionID
  }

  return { around: send => request => pass(request, send) }
}

/** Nothing for an address that is none: sending it fails by itself. */
function addressOf({ url = '' }: HttpRequest): URL | undefined {
  try {
    return new URL(url, globalThis.location?.href)
  } catch {
    return undefined
  }
}

function isOnStorePort(address: URL | undefined): boolean {
  const port = Number(address?.port)
  return port >= FIRST_STORE_PORT && port <= LAST_STORE_PORT
}

const isCancelled = (failure: unknown) => (failure as HttpFailure).code === 'ERR_CANCELED'
