import type { AppState } from '../../core/appState'

/**
 * The name of the shop. Until its settings have arrived, it is the name of the place where its store server stands:
 * before a login the settings may still be those of another shop.
 */
export function shopName({ isLoggedIn, mergedConfigurationsData: settings, serverLocation }: AppState) {
  const place = settings?.locationName?.value
  const isOfThisShop = isLoggedIn || !serverLocation || place === serverLocation
  return (isOfThisShop && (settings?.ownersInfo?.company || place)) || serverLocation
}
