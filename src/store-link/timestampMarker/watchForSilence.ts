/**
 * A server that lost its power or its cable refuses nothing: who calls it waits for minutes. One
 * that is only busy still answers a ping.
 */
import type { HttpFailure } from '../../platform/httpClient'
import type { Services } from '../../core/services'
import { identityPing } from '../tendrikServerSvc/identityPing'

const PATIENCE_MS = 20_000
/** With a server that did not answer the last call either. */
export const PATIENCE_IN_DOUBT_MS = 3_000

/** Gives the function that ends the watch. */
export function watchForSilence(services: Services, serverUrl: string, onSilence: () => void): () => void {
  let timer = setTimeout(check, services.appState.isTendrikServerAvailable ? PATIENCE_MS : PATIENCE_IN_DOUBT_MS)
  let isOver = false

  async function check(): Promise<void> {
    const isThere = await answersPing(services, serverUrl)
    if (isOver) return
    if (isThere) timer = setTimeout(check, PATIENCE_MS)
    else onSilence()
  }

  return () => {
    isOver = true
    clearTimeout(timer)
  }
}

const answersPing = (services: Services, serverUrl: string) =>
  identityPing(services, serverUrl).then(() => true, hasAnswer)

export const hasAnswer = (failure: unknown) => Boolean((failure as HttpFailure).response)
