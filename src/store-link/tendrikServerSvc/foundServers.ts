/**
 * The store servers seen on the network. "My Shops" shows those that nobody has logged in to
 * from here; a remembered one has its card there already, which a sighting brings up to date.
 * Terminals keep one plain list.
 */
import type { Services } from '../../app/services'
import { ACCESS_TYPE, type FoundServer, type TendrikServerConfig } from '../serverRecords'
import type { RememberedServers } from './rememberedServers'

export interface FoundServers {
  /** Every server seen in this run, by server id. */
  readonly all: Record<string, FoundServer>
  /** Replaces what was known of the server. */
  add(server: FoundServer): void
  /** For a server that answers at several addresses: the first answer counts. */
  addNew(server: FoundServer): void
  removeNamed(name: string): void
  hideRemembered(): void
}

export function foundServers(services: Services, rememberedServers: RememberedServers): FoundServers {
  const { appState, configDataSvc, navHandler } = services
  const all: Record<string, FoundServer> = {}
  appState.tendrikQuorvServers4MAPP = {}
  appState.recentlyConnectedServerInfos ??= {}
  const shown = appState.tendrikQuorvServers4MAPP

  const rememberedOf = ({ serverId }: FoundServer) => appState.recentlyConnectedServerInfos?.[serverId]?.serverInfo

  function showAll(): void {
    const hasShop = appState.serverLinkStep === 'connecting' || appState.serverLinkStep === 'ready'
    if (!hasShop) Object.values(all).forEach(show)
  }

  function show(server: FoundServer): void {
    const remembered = rememberedOf(server)
    if (remembered) {
      moveTo(remembered, server)
      void rememberedServers.check(remembered)
      return
    }
    shown[server.serverId] = { ...server, connectionType: ACCESS_TYPE.ONSITE }
    if (!navHandler.getCurrentState() && !configDataSvc.isOffSiteAccess()) navHandler.push('app.servers')
  }

  function listForTerminal(server: FoundServer): void {
    appState.isTendrikServerAvailable = true
    appState.tendrikServerList = [...(appState.tendrikServerList ?? []), server]
  }

  const service: FoundServers = {
    all,
    addNew(server) {
      if (!(server.serverId in all)) service.add(server)
    },
    add(server) {
      all[server.serverId] = server
      if (configDataSvc.isTerminalTendrik()) listForTerminal(server)
      else showAll()
    },
    removeNamed(name) {
      const server = Object.values(all).find(found => found.name === name)
      if (!server) return
      delete all[server.serverId]
      delete shown[server.serverId]
      const remembered = rememberedOf(server)
      if (remembered) void rememberedServers.check(remembered)
    },
    hideRemembered() {
      for (const serverId of Object.keys(appState.recentlyConnectedServerInfos ?? {})) delete shown[serverId]
    }
  }
  return service
}

function moveTo(remembered: TendrikServerConfig, { tendrikServerUrl, serverIp, port, locationName }: FoundServer): void {
  Object.assign(remembered, { tendrikServerUrl, serverIp, port })
  const name = remembered.applicationSettings?.locationName
  if (name && locationName) name.value = locationName
}
