/**
 * Which remembered servers can be worked with now: those that answer here, those whose data a
 * cloud relay keeps, and those of which only this device's replicas are left.
 */
import type { Services } from '../../app/services'
import { ACCESS_TYPE, type RelayParameters, type TendrikServerConfig } from '../serverRecords'
import { identityPing } from './identityPing'

export interface RememberedServers {
  /** Sets `connectionType`, by which "My Shops" shows the server. */
  check(server: TendrikServerConfig): Promise<void>
  checkAll(): void
}

const RELAY_TIMEOUT_MS = 10_000

export function rememberedServers(services: Services): RememberedServers {
  const { appState, httpClient, loggerSvc } = services
  /** A server may be checked again before the answers to the last check are in. */
  const latestChecks = new WeakMap<TendrikServerConfig, symbol>()

  async function answersHere({ tendrikServerUrl, serverSerilaNumber }: TendrikServerConfig): Promise<boolean> {
    try {
      const { serverId } = await identityPing(services, tendrikServerUrl)
      return serverId === serverSerilaNumber
    } catch {
      return false
    }
  }

  async function relayOf({ cloudCouch, serverSerilaNumber }: TendrikServerConfig): Promise<RelayParameters | undefined> {
    if (!cloudCouch) return undefined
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

  async function check(server: TendrikServerConfig): Promise<void> {
    const thisCheck = Symbol()
    latestChecks.set(server, thisCheck)
    const isLatest = () => latestChecks.get(server) === thisCheck

    const isHere = await answersHere(server)
    if (!isLatest()) return
    server.connectionType = isHere ? ACCESS_TYPE.ONSITE : ACCESS_TYPE.OFFSITE
    if (isHere) return

    const onlineCouch = await relayOf(server)
    if (onlineCouch && isLatest()) Object.assign(server, { onlineCouch, connectionType: ACCESS_TYPE.ONLINE })
  }

  return {
    check,
    checkAll() {
      for (const { serverInfo } of Object.values(appState.recentlyConnectedServerInfos ?? {})) void check(serverInfo)
    }
  }
}
