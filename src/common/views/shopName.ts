import type { AppState } from '../../core/appState'

/** What the shop calls itself; before its settings are here, where its store server stands. */
export function shopName({ mergedConfigurationsData: settings, serverLocation }: AppState): string | undefined {
  return settings?.ownersInfo?.company || settings?.locationName?.value || serverLocation
}
