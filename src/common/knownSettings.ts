import type { ShopSettings } from '../core/appState'
import type { Services } from '../core/services'

/** For work that can't wait for a login: until the device has the settings, those that the store server's link came with. */
export function knownSettings(services: Services): ShopSettings | undefined {
  return (
    services.appState.mergedConfigurationsData ?? services.storeLink.coreData?.restApis.serverConfig.applicationSettings
  )
}
