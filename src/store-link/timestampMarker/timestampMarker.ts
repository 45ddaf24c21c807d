/** Every request passes here: headers, one call at a time to a store server, the loading overlay. */
import type { HttpClient } from '../../platform/httpClient'
import type { Services } from '../../app/services'

export interface TimestampMarker {
  install(client: HttpClient): void
}

export function timestampMarker(_services: Services): TimestampMarker {
  return { install() {} }
}
