/** Every call to the marketplace goes through here: who calls, the envelope, and what a reply means. */
import type { Services } from '../../core/services'
import type { HttpFailure } from '../../platform/httpClient'

export interface MarketplaceReply<Data = unknown> {
  data: Data
  error?: unknown
  message?: string
  status?: number
}

interface CallOptions {
  /** The user is not kept waiting for it. */
  isQuiet?: boolean
}

export interface Gateway {
  apiCaller<Data>(path: string | undefined, param?: object, options?: CallOptions): Promise<MarketplaceReply<Data>>
  /** The same by the name under which the settings have the path. */
  callEndPoint<Data>(name: string, param?: object, options?: CallOptions): Promise<MarketplaceReply<Data>>
  getDeviceSignature(): { id: string; token: string; version: string; clientId: string }
  getDeviceId(): string
  getToken(): string
  getVersion(): string
  getClientId(): string
  /** The store server's serial number. Without one it tells the user, and throws. */
  getServerAddress(): string
}

const INTERFACE_VERSION = '0.0.2'
const OUTDATED = 10000
const PATIENCE_MS = 30_000

export const marketplaceSettings = ({ appState }: Services) => appState.mergedConfigurationsData?.customerApp ?? {}

export function gateway(services: Services): Gateway {
  const { appState, APPCONFIG, loggerSvc } = services
  const tell = (text: string, title: string) => services.quorvCommonSvc.showErrorPopup(text, title)

  async function post<Data>(path: string | undefined, param: object, { isQuiet }: CallOptions) {
    const { apiUrl3 } = marketplaceSettings(services)
    if (!apiUrl3 || !path) throw 'This shop is not set up for the marketplace.'
    const envelope = services.utilsSvc.clone({ device: members.getDeviceSignature(), param })
    const { data: reply, status } = await services.httpClient
      .post<MarketplaceReply<Data>>(`${apiUrl3}/${path}`, envelope, { isQuiet, timeout: PATIENCE_MS })
      .catch(({ response }: HttpFailure) => {
        // The client's own error holds the whole request, which no caller should come to log.
        throw { status: response?.status ?? 0, data: response?.data }
      })
    loggerSvc.info(`Marketplace ${path}: HTTP status ${status}`)
    // The page of a proxy or of a guest network comes with status 200 too.
    if (typeof reply !== 'object' || !reply) throw { status }
    if (reply.status === OUTDATED) {
      tell('Please update your App', 'Outdated Application')
      throw 'Please update your App'
    }
    if (reply.error) throw reply.error
    return reply
  }

  const members: Gateway = {
    apiCaller: <Data>(path: string | undefined, param = {}, options = {}) =>
      post<Data>(path, param, options).catch((failure: { status?: number }) => {
        loggerSvc.error(`Marketplace ${path} failed (status ${failure.status ?? 'refused'})`)
        throw failure
      }),
    callEndPoint: (name, param, options) =>
      members.apiCaller(marketplaceSettings(services).endPoints?.[name], param, options),
    getDeviceSignature: () => ({
      id: members.getDeviceId(),
      token: members.getToken(),
      version: members.getVersion(),
      clientId: members.getClientId()
    }),
    getDeviceId: () => `${appState.setType ?? ''}_${members.getServerAddress()}`,
    getToken: () => members.getDeviceId(),
    getVersion: () => INTERFACE_VERSION,
    getClientId: () => APPCONFIG.clientId ?? '',
    getServerAddress() {
      if (APPCONFIG.serverSerialNumber) return APPCONFIG.serverSerialNumber
      tell('Please Restart Application And Try Again', 'Invalid Server Address')
      throw 'Invalid Server Address'
    }
  }
  return members
}
