import type { HttpRequest } from '../../platform/httpClient'
import type { Services } from '../../core/services'

/**
 * A browser sends a call again by itself when its connection is reset, and no page can forbid it. By the
 * key a store server knows the repeat, and gives it the first answer.
 */
export function addCallKey({ storeLink }: Services, request: HttpRequest): void {
  const isWriting = request.writes || request.method !== 'get'
  if (!isWriting || !storeLink.knowsCallKeys) return
  // Not `randomUUID`: a phone's page comes over plain HTTP, where browsers lack it.
  const callKey = crypto.getRandomValues(new Uint32Array(4)).join('-')
  request.params = { ...(request.params as object | undefined), callKey }
}
