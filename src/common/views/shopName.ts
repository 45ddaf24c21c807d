import type { AppState } from '../../core/appState'

/** The name of the shop. Until its settings have arrived, it is the name of the place where its store server stands. */
export function shopName({ mergedConfigurationsData: settings, serverLocation }: AppState): string | undefined {
  return settings?.ownersInfo?.company || settings?.locationName?.value || serverLocation
}
