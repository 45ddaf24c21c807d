/**
 * The store servers seen on the network. "My Shops" shows those that nobody has logged in to
 * from here; a remembered one has its card there already, which a sighting brings up to date.
 * Terminals keep one plain list of them all.
 */
import type { Services } from '../../core/services'
import type { FoundServer, TendrikServerConfig } from '../serverRecords'
import { serverCheck } from './serverCheck'

export interface FoundServers {
  /** Every server seen in this run, by server id. */
  readonly all: Record<string, FoundServer>
  /** Replaces what was known of the server. */
  add(server: FoundServer): void
  /** For a server that answers at several addresses: the first answer counts. */
  addNew(server: FoundServer): void
  /** What the terminal's own server has found. */
  replaceTerminalList(servers: FoundServer[]): void
  removeNamed(name: string): void
  /** Once the remembered servers are known: finds out which of them can be worked with now. */
  checkRemembered(): void
}

export function foundServers(services: Services): FoundServers {
  const { appState, configDataSvc, navHandler } = services
  const check = serverCheck(services)
  const all: Record<string, FoundServer> = {}
  appState.tendrikQuorvServers4MAPP = {}
  appState.recentlyConnectedServerInfos ??= {}
  appState.tendrikServerList = []
  const shown = appState.tendrikQuorvServers4MAPP

  const rememberedOf = (serverId: string) => appState.recentlyConnectedServerInfos?.[serverId]?.serverInfo

  function show(server: FoundServer): void {
    shown[server.serverId] = server
    // The list redraws by itself: nobody is taken there from another screen.
    if (!navHandler.getCurrentState() && !configDataSvc.isOffSiteAccess()) navHandler.push('app.servers')
  }

  function checkAt(server: FoundServer | undefined, remembered: TendrikServerConfig): void {
    if (server) moveTo(server, remembered)
    void check(remembered)
  }

  function listForTerminal(server: FoundServer): void {
    appState.isTendrikServerAvailable = true
    const others = (appState.tendrikServerList ?? []).filter(({ serverId }) => serverId !== server.serverId)
    appState.tendrikServerList = [...others, server]
  }

  const service: FoundServers = {
    all,
    add(server) {
      all[server.serverId] = server
      const remembered = rememberedOf(server.serverId)
      if (remembered) checkAt(server, remembered)
      if (configDataSvc.isTerminalTendrik()) listForTerminal(server)
      else if (!remembered) show(server)
    },
    replaceTerminalList(servers) {
      appState.tendrikServerList = []
      for (const server of servers) service.add(server)
    },
    addNew(server) {
      if (!(server.serverId in all)) service.add(server)
    },
    removeNamed(name) {
      const server = Object.values(all).find(found => found.name === name)
      if (!server) return
      delete all[server.serverId]
      delete shown[server.serverId]
      const remembered = rememberedOf(server.serverId)
      if (remembered) void check(remembered)
    },
    checkRemembered() {
      for (const [serverId, { serverInfo }] of Object.entries(appState.recentlyConnectedServerInfos ?? {})) {
        delete shown[serverId]
        checkAt(all[serverId], serverInfo)
      }
    }
  }
  return service
}

function moveTo(
  { tendrikServerUrl, serverIp, port, locationName }: FoundServer,
  remembered: TendrikServerConfig
): void {
  Object.assign(remembered, { tendrikServerUrl, serverIp, port })
  const name = remembered.applicationSettings?.locationName
  if (name && locationName) name.value = locationName
}
