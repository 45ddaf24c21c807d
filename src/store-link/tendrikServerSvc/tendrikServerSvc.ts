/**
 * Finds the shop's store servers and takes the choice of one. The link that follows is
 * storeLink's; the server screen's functions are the kit in ../screens.
 */
import type { Services } from '../../core/services'
import { serverOfPage } from '../screens/servedPage'
import type { FoundServer } from '../serverRecords'
import { chosenServer } from './chosenServer'
import { foundServers } from './foundServers'
import { hasAnswer } from '../timestampMarker/watchForSilence'
import { identityPing, isOurBrand } from './identityPing'
import { movingHandlers } from '../updates/linkHandlers'
import { networkSearch } from './networkSearch'
import { askForServer, sweepNetworks } from './networkSweep'

export interface TendrikServerSvc {
  /** Every server seen on the network in this run, by server id. */
  readonly tendrikLocalServerList4MAPP: Record<string, FoundServer>
  /** Terminals: the servers that the sweep or the terminal server found. */
  readonly tendrikServerList: readonly FoundServer[]
  /** Whether a store server of our brand answers at "address" or "address:port". Never rejects. */
  verifyBrand4ManualIP(address: string): Promise<boolean | 'no answer'>
}

const USUAL_PORT = '3000'

export function tendrikServerSvc(services: Services): TendrikServerSvc {
  const { APPCONFIG, appEvents, appState, configDataSvc, navHandler, tendrikSocktServr } = services
  const { storePort } = services.desktopShell
  if (storePort) APPCONFIG.PORT[APPCONFIG.appName] = storePort
  const found = foundServers(services)
  const chosen = chosenServer(services)
  const searchNetwork = networkSearch(services, found)

  function start(): void {
    appState.setType = appState.appType = APPCONFIG.appName
    listenToLists()
    listenToChoices()
    if (APPCONFIG.appRunLocation === 'cloud')
      return chosen.announce(configDataSvc.amIHostedMAPP() ? serverOfPage(location.href) : {})

    if (APPCONFIG.server === 'localhost') APPCONFIG.EnableOffSiteAccess = false
    if (configDataSvc.doSerach4LocalTendrikServers()) searchWhenAsked()
    if (APPCONFIG.EnableOffSiteAccess) return
    if (configDataSvc.isOnHostTendrikClient()) startOnServersMachine()
    else if (configDataSvc.isTerminalTendrik()) startTerminal()
  }

  function listenToLists(): void {
    appEvents.on('checkIfRecentlyConntdSrvrsAreLive', () => found.checkRemembered())
    const listenToTerminalServer = movingHandlers({
      updateServersList: (servers: FoundServer[]) => found.replaceTerminalList(servers)
    })
    appEvents.on('terminalTendrikSocktServr_Connctd', () => {
      if (tendrikSocktServr.terminalSocketServer) listenToTerminalServer(tendrikSocktServr.terminalSocketServer)
    })
  }

  function listenToChoices(): void {
    appEvents.on('onTendrikServerSelect', choice => chosen.choose(choice))
    if (configDataSvc.isDemoApp()) appEvents.on('DemoLoginCntrlr_onAppSelect', appName => chosen.pickApp(appName))
  }

  function searchWhenAsked(): void {
    if (configDataSvc.isTerminalTendrik()) return
    appEvents.on('deviceready', () => {
      // A page that a store server sent needs no search: it belongs to that server.
      if (!configDataSvc.amIHostedMAPP()) void searchNetwork()
    })
    appEvents.on('appLogOut', () => void searchNetwork())
  }

  function startOnServersMachine(): void {
    chosen.announce({})
    void askForServer(services, `http://localhost:${APPCONFIG.PORT[APPCONFIG.appName]}`, server => found.addNew(server))
  }

  function startTerminal(): void {
    void tendrikSocktServr.connect2TerminalSocketServer()
    void sweepNetworks(services, server => found.addNew(server))
    navHandler.push('app.servers')
  }

  start()

  return {
    tendrikLocalServerList4MAPP: found.all,
    get tendrikServerList() {
      return appState.tendrikServerList ?? []
    },
    async verifyBrand4ManualIP(address) {
      const [host, port = USUAL_PORT] = address.split(':')
      try {
        return isOurBrand(services, await identityPing(services, `http://${host}:${port}`))
      } catch (failure) {
        return hasAnswer(failure) ? false : 'no answer'
      }
    }
  }
}
