/**
 * Opens a remembered shop without its server: from the replicas on the device, which the
 * cloud relay may keep current (online view). User, settings and forms are those of the last
 * login through this device.
 */
import type { Services } from '../../app/services'
import { ACCESS_TYPE, type RememberedServer } from '../serverRecords'

/** The databases come first; initRootScopeForOffSiteApp() goes on once they are open. */
export function processOffSiteAccess({ appEvents, appState, configDataSvc }: Services, entry: RememberedServer): void {
  const { appName, applicationSettings, connectionType = ACCESS_TYPE.OFFSITE } = entry.serverInfo
  const isOnline = connectionType === ACCESS_TYPE.ONLINE
  configDataSvc.setConnectionType(connectionType)
  configDataSvc.setOffSiteServerDetails(entry)
  Object.assign(appState, {
    offsiteView: !isOnline,
    cloudOnlineView: isOnline,
    appType: appName,
    ConfigurationsData: applicationSettings,
    mergedConfigurationsData: applicationSettings,
    currency_sym: applicationSettings?.currencySymbol?.value
  })
  appEvents.emit('initPouchSvc', entry.serverInfo)
}

export function initRootScopeForOffSiteApp({ appState, configDataSvc, loginServerApis }: Services): void {
  const entry = configDataSvc.getOffSiteServerDetails()
  if (!entry) return
  const { restaurant, hideMenuAfterLout, RunLocation, isLoggedIn, loggedInEmployeeId, userEntitlements } = entry.userInfo
  Object.assign(appState, { restaurant, hideMenuAfterLout, RunLocation, isLoggedIn, loggedInEmployeeId, userEntitlements })
  configDataSvc.loadOffSiteAppStoredConfig()
  loginServerApis.go2HomeScreen()
}

/** The next login is one to a server again. */
export function leaveView({ appState, configDataSvc }: Services): void {
  configDataSvc.bringOffsiteApp2Live()
  Object.assign(appState, { offsiteView: false, cloudOnlineView: false })
}
