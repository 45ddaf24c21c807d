/**
 * What the server screen begins and others end: these events come after it has been left. Made
 * on its first visit, so that each is handled once, however often the screen is visited.
 */
import type { Services } from '../../core/services'
import { ACCESS_TYPE, type RememberedServer } from '../serverRecords'
import { shopNameOf, type ShopChoice } from './shopChoice'

export interface ServerScreenSvc {
  /**
   * Opens the view of a remembered shop that doesn't answer here: from the replicas on the device,
   * which the cloud relay may keep current. User, settings and forms are those of the last login.
   */
  processOffSiteAccess(entry: RememberedServer): void
}

export function serverScreenSvc(services: Services): ServerScreenSvc {
  const { appEvents, appState, configDataSvc } = services

  function enterView(): void {
    const entry = configDataSvc.getOffSiteServerDetails()
    if (!entry) return
    // Nobody has signed in: the role of an earlier session must not count.
    Object.assign(appState, { userRole: undefined }, entry.userInfo)
    configDataSvc.loadOffSiteAppStoredConfig()
    appEvents.emit('homeScreenWanted')
  }

  const nameShop = (shop: ShopChoice) => void (appState.serverLocation = shopNameOf(shop) ?? appState.serverLocation)
  const demoLogin = () => appEvents.emit('demoLoginWanted')

  appEvents.on('offSitePouchSvcInitDone', enterView)
  // The next login is one to a server again.
  appEvents.on('appLogOut', () => configDataSvc.bringOffsiteApp2Live())
  // Typed addresses and the server's own page name no shop: the server does.
  appEvents.on('initPouchSvc', nameShop)
  if (configDataSvc.isDemoApp()) {
    appEvents.on('onAppSelectDone', () => {
      // "My Shops" may have named another shop before the user picked the kind that is linked already.
      const { coreData } = services.storeLink
      if (coreData) nameShop(coreData.restApis.serverConfig)
      demoLogin()
    })
    appEvents.on('appLogOut', demoLogin)
  }

  return {
    processOffSiteAccess(entry) {
      const { appName: appType, applicationSettings: settings, connectionType } = entry.serverInfo
      configDataSvc.setConnectionType(connectionType ?? ACCESS_TYPE.OFFSITE)
      configDataSvc.setOffSiteServerDetails(entry)
      const currency_sym = settings?.currencySymbol?.value
      Object.assign(appState, {
        appType,
        ConfigurationsData: settings,
        mergedConfigurationsData: settings,
        currency_sym
      })
      // The databases come first; enterView() goes on once they are open.
      appEvents.emit('initPouchSvc', entry.serverInfo)
    }
  }
}
