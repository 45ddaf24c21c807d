/**
 * What the server screen begins and others end: these events come after it has been left. Made
 * on its first visit, so that each is handled once, however often the screen is visited.
 */
import type { Services } from '../../app/services'
import type { RememberedServer } from '../serverRecords'
import { locationOf } from './chosenServer'
import { initRootScopeForOffSiteApp, leaveView, processOffSiteAccess } from './offSiteAccess'

export interface ServerScreenSvc {
  /** Opens the view of a remembered shop that doesn't answer here. */
  processOffSiteAccess(entry: RememberedServer): void
}

export function serverScreenSvc(services: Services): ServerScreenSvc {
  const { appEvents, appState, configDataSvc, loginServerApis } = services
  const demoLogin = () => loginServerApis.demoLogin(appState.appType)

  appEvents.on('offSitePouchSvcInitDone', () => initRootScopeForOffSiteApp(services))
  appEvents.on('appLogOut', () => leaveView(services))
  // Typed addresses and the server's own page name no shop: the server does.
  appEvents.on('initPouchSvc', shop => void (appState.serverLocation = locationOf(shop) ?? appState.serverLocation))
  if (configDataSvc.isDemoApp()) {
    appEvents.on('onAppSelectDone', demoLogin)
    appEvents.on('appLogOut', demoLogin)
  }
  return { processOffSiteAccess: entry => processOffSiteAccess(services, entry) }
}
