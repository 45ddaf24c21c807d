/** "My Shops": the user picks the shop that the client is to work with. */
import { onScopeDispose, watch } from 'vue'
import type { Services } from '../../core/services'
import type { Popover } from '../../common/overlays/modalViews'
import { NO_ANSWER } from '../../common/restClient'
import { shopNameOf } from './shopChoice'
import { serverOfPage } from './servedPage'
import { tendrikServersCommonFunctions, type ServerScreenKit } from './tendrikServersCommonFunctions'

export interface ServerSelectScreen extends ServerScreenKit {
  popover: Popover
  isAppDevRun: boolean
  isAppRunOnCloud: boolean
  /** For the developers' button: to the login of the server that the build names. */
  connect2LocalHost(): void
  showManualIPEnter(): Promise<void>
  closeManualIPEnter(): void
}

export function ServerSelectCntrlr(screen: ServerSelectScreen, services: Services): void {
  const { APPCONFIG, appEvents, appState, configDataSvc, modalViews, screenRouter } = services
  tendrikServersCommonFunctions(screen, services)
  screen.isAppDevRun = configDataSvc.isAppDevRun()
  screen.isAppRunOnCloud = configDataSvc.isAppRunOnCloud()
  screen.popover = modalViews.createPopover('tendrikServer/LoginSetting', screen)

  screen.selectThisTendrikServer = server => {
    // The login to a "connect" shop turns this client into the CRM. Its server is still found by the name "connect".
    const appType = server.appName === 'connect' ? 'connect' : appState.appType
    configDataSvc.bringOffsiteApp2Live()
    Object.assign(appState, { serverLocation: shopNameOf(server), setType: appType })
    appEvents.emit('onTendrikServerSelect', { ...server, appName: appType })
  }

  screen.connect2LocalHost = () => {
    if (APPCONFIG.appName === 'combo') return screenRouter.go('app.chooseapptype')
    appState.setType = appState.appType = APPCONFIG.appName
    screenRouter.go('app.login')
  }

  screen.showManualIPEnter = async () => {
    await screen.prepareManualIpInput()
    await screen.createInputIpModalInstance()
  }
  screen.closeManualIPEnter = () => screen.modalManualIP?.hide()

  const tellOffline = () => screen.showErrorPopUp(NO_ANSWER)
  appEvents.on('serverUnreachable', tellOffline)
  onScopeDispose(() => appEvents.off('serverUnreachable', tellOffline))

  enter(screen, services)
}

function enter(screen: ServerSelectScreen, services: Services): void {
  const { APPCONFIG, appEvents, appState, configDataSvc } = services
  appState.appType = APPCONFIG.appName
  // Shops are switched on and off while the client runs.
  appEvents.emit('checkIfRecentlyConntdSrvrsAreLive')
  if (APPCONFIG.isTerminalApp) tellWhenNoneIsFound(screen, services)
  if (configDataSvc.amIHostedMAPP() && !configDataSvc.getTendrikServerIp()) chooseServerOfPage(services)
}

/** A terminal opens this screen while its search has only begun. */
function tellWhenNoneIsFound(screen: ServerSelectScreen, { appState }: Services): void {
  function tell(isSearching?: boolean): void {
    if (!isSearching && !appState.tendrikServerList?.length) screen.showAlertPopup('', 'no Terminal Server to select')
  }
  watch(() => appState.isSearchingServers, tell, { immediate: true })
}

function chooseServerOfPage({ APPCONFIG, appEvents, appState }: Services): void {
  const server = serverOfPage(location.href)
  APPCONFIG.PORT[server.appName] = Number(server.port)
  // There the page names the machine only: the user picks the kind of shop.
  const appName = APPCONFIG.appName === 'combo' ? 'combo' : server.appName
  appState.setType = appState.appType = appName
  appEvents.emit('onTendrikServerSelect', { ...server, appName })
}
