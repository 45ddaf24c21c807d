/** The marketplace outside the shop: for now, its stream of events. */
import type { Services } from '../core/services'
import type { MarketplaceEvent } from './quorvSSESvc'

export interface QuorvCommonSvc {
  /** Keeps one stream: a second call replaces the first one's. */
  subscribeSSE(): void
  unsubscribeSSE(): void
}

const INTERFACE_VERSION = '0.0.2'

/**
 * The address is looked up anew for each call, so settings that arrive after the service is built
 * still count. The stream, by contrast, is one variable that both public methods and the stop
 * handler share.
 */
export function quorvCommonSvc(services: Services): QuorvCommonSvc {
  const { appEvents, appLifetime, appState, APPCONFIG, httpClient, loggerSvc, popups } = services
  const address = () => appState.mergedConfigurationsData?.customerApp?.apiUrl3
  let stream: EventSource | undefined

  function closeStream(): void {
    stream?.close()
    stream = undefined
  }
  appLifetime.onStop(closeStream)

  // Without a serial number it tells the user and throws, so the callers go no further. With
  // `setType` 'shop' and serial 'S1' both id and token are 'shop_S1'; without a `setType` they are
  // '_S1'.
  function deviceSignature() {
    const { clientId = '', serverSerialNumber } = APPCONFIG
    if (!serverSerialNumber) {
      const text = 'Please Restart Application And Try Again'
      void popups.show({ title: 'Invalid Server Address', text, buttons: [{ text: 'Okay' }] })
      throw new Error('Invalid Server Address')
    }
    const id = `${appState.setType ?? ''}_${serverSerialNumber}`
    return { id, token: id, version: INTERFACE_VERSION, clientId }
  }

  const service: QuorvCommonSvc = {
    subscribeSSE() {
      // Shops without a marketplace have no address for it.
      if (typeof EventSource === 'undefined' || !address()) return
      closeStream()
      const { id, clientId, token, version } = deviceSignature()
      // Each part is encoded on its own, so that a slash inside an id can't add a segment to the
      // path.
      stream = new EventSource([address(), 'sse', ...[id, clientId, token, version].map(encodeURIComponent)].join('/'))
      stream.onmessage = ({ data }) => services.quorvSSESvc.sseRecieved(JSON.parse(String(data)) as MarketplaceEvent)
      stream.onerror = () => loggerSvc.error('The marketplace event stream failed')
    },
    unsubscribeSSE() {
      // With no stream there is nobody to sign off, so a repeated call sends nothing.
      if (!stream) return
      // This comes before the signature, which can throw: the stream is closed in either case.
      closeStream()
      const request = { device: deviceSignature(), param: {} }
      httpClient
        .post(`${address()}/closeSSE`, request)
        .catch(error => loggerSvc.error(`closeSSE failed: ${String(error)}`))
    }
  }

  /** The marketplace must never keep the window from closing. */
  const logged = (change: keyof QuorvCommonSvc) => () => {
    try {
      service[change]()
    } catch (error) {
      loggerSvc.error(`${change} failed: ${String(error)}`)
    }
  }
  appEvents.on('closeAsked', logged('unsubscribeSSE'))
  appEvents.on('closeDeclined', logged('subscribeSSE'))
  return service
}
