import type { HttpRequest } from '../../platform/httpClient'
import type { Services } from '../../core/services'

declare module '../../core/appState' {
  interface AppState {
    /** Of the sale on the screen, where several tills can have it open. */
    shownVersion?: number
  }
}

/**
 * A browser sends a call again by itself when its connection is reset, and no page can forbid it. By the
 * key a store server knows the repeat, and gives it the first answer.
 *
 * The version tells it what the user has seen: he may not undo what another till has done since.
 */
export function addCallMarks({ appState: { shownVersion }, storeLink }: Services, request: HttpRequest): void {
  const isWriting = request.writes || request.method !== 'get'
  if (!isWriting || !storeLink.knowsCallKeys) return
  // Not `randomUUID`: a phone's page comes over plain HTTP, where browsers lack it.
  const callKey = crypto.getRandomValues(new Uint32Array(4)).join('-')
  request.params = { ...(request.params as object | undefined), callKey, shownVersion }
}
