/** The marketplace's stream of events. */
import type { Services } from '../../core/services'
import type { MarketplaceEvent } from '../quorvSSESvc'
import { marketplaceSettings, type Gateway } from './gateway'

export interface EventStream {
  /** Keeps one stream: a second call replaces the first one's. */
  subscribeSSE(): void
  unsubscribeSSE(): void
}

export function eventStream(services: Services, { apiCaller, getDeviceSignature }: Gateway): EventStream {
  const { appLifetime, loggerSvc } = services
  let stream: EventSource | undefined

  function close(): void {
    stream?.close()
    stream = undefined
  }
  appLifetime.onStop(close)

  function open(address: string): EventSource {
    const { id, clientId, token, version } = getDeviceSignature()
    const opened = new EventSource(
      [address, 'sse', ...[id, clientId, token, version].map(encodeURIComponent)].join('/')
    )
    opened.onmessage = ({ data }) => {
      const event = eventOf(String(data))
      if (event) services.quorvSSESvc.sseRecieved(event)
      else loggerSvc.error('A message of the marketplace is no event: it is skipped')
    }
    opened.onerror = () => loggerSvc.error('The marketplace event stream failed')
    return opened
  }

  // Neither throws: the marketplace must never keep the window from closing.
  return {
    subscribeSSE() {
      const { apiUrl3 } = marketplaceSettings(services)
      if (typeof EventSource === 'undefined' || !apiUrl3) return
      close()
      try {
        stream = open(apiUrl3)
        services.quorvSSESvc.init()
      } catch (error) {
        loggerSvc.error(`subscribeSSE failed: ${String(error)}`)
      }
    },
    unsubscribeSSE() {
      if (!stream) return
      close()
      // The gateway logs a failure, and nobody else needs to hear of it.
      apiCaller('closeSSE', {}, { isQuiet: true }).catch(() => {})
    }
  }
}

function eventOf(text: string): MarketplaceEvent | undefined {
  try {
    const event = JSON.parse(text) as MarketplaceEvent
    return typeof event.type === 'string' ? event : undefined
  } catch {
    return undefined
  }
}
