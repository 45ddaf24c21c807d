import type { ShopSettings } from '../core/appState'
import type { Services } from '../core/services'

/**
 * For work that can't wait for a login. Until the device has the shop's settings, it gets those that came with the link
 * to the store server.
 */
export function knownSettings(services: Services): ShopSettings | undefined {
  return (
    services.appState.mergedConfigurationsData ?? services.storeLink.coreData?.restApis.serverConfig.applicationSettings
  )
}
