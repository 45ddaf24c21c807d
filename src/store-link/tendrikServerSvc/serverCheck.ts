/**
 * Whether a remembered server can be worked with now: it answers here, or a cloud relay keeps
 * its data, or only this device's replicas are left.
 */
import type { Services } from '../../core/services'
import { ACCESS_TYPE, type RelayParameters, type TendrikServerConfig } from '../serverRecords'
import { identityPing } from './identityPing'

const RELAY_TIMEOUT_MS = 10_000

/** The check sets `connectionType`, by which "My Shops" shows the server. */
export function serverCheck(services: Services): (server: TendrikServerConfig) => Promise<void> {
  /** A server may be checked again before the answers to the last check are in. */
  const latestChecks = new WeakMap<TendrikServerConfig, symbol>()

  return async server => {
    const thisCheck = Symbol()
    latestChecks.set(server, thisCheck)
    const isLatest = () => latestChecks.get(server) === thisCheck

    const isHere = await answersHere(services, server)
    if (!isLatest()) return
    server.connectionType = isHere ? ACCESS_TYPE.ONSITE : ACCESS_TYPE.OFFSITE
    if (isHere) return

    const onlineCouch = await relayOf(services, server)
    if (onlineCouch && isLatest()) Object.assign(server, { onlineCouch, connectionType: ACCESS_TYPE.ONLINE })
  }
}

async function answersHere(
  services: Services,
  { tendrikServerUrl, serverSerilaNumber }: TendrikServerConfig
): Promise<boolean> {
  try {
    const { serverId } = await identityPing(services, tendrikServerUrl)
    return serverId === serverSerilaNumber
  } catch {
    return false
  }
}

async function relayOf(
  { httpClient, loggerSvc }: Services,
  server: TendrikServerConfig
): Promise<RelayParameters | undefined> {
  const { cloudCouch, serverSerilaNumber } = server
  if (!cloudCouch?.host) return undefined
  const { host, api, apiKey } = cloudCouch
  try {
    const { data } = await httpClient.get<RelayParameters | ''>(`https://${host}${api.cloudSyncDetails}`, {
      params: { ServerId: serverSerilaNumber },
      headers: { 'Content-Type': 'application/json', 'x-api-key': apiKey },
      timeout: RELAY_TIMEOUT_MS
    })
    return data && data.Host ? data : undefined
  } catch (error) {
    loggerSvc.info(`No relay for ${serverSerilaNumber}: ${String(error)}`)
    return undefined
  }
}
