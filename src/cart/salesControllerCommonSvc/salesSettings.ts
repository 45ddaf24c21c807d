/** Settings that the sales screens change in passing. */
import type { Services } from '../../core/services'
import type { SettingsDocument } from '../../settings/settingsDocument'
import type { CartScreen } from './salesCartKit'

export interface SalesSettingsKit {
  /** Sells by another price profile from now on. Nothing else of the settings is saved. */
  updateProfileSettings(pProfileId: number): Promise<void>
  updateApplicationSettings(settings: SettingsDocument): Promise<void>
}

const MESSAGE_MS = 2000

export function installSalesSettings(screen: CartScreen, services: Services): void {
  const { appState, settingsDataSvc } = services

  const members: SalesSettingsKit = {
    async updateProfileSettings(pProfileId) {
      settingsDataSvc.restoreSettings()
      const settings = appState.mergedConfigurationsData ?? {}
      settings.salesConfig = { ...settings.salesConfig, pProfileId }
      await screen.updateApplicationSettings(settings)
    },
    async updateApplicationSettings(settings) {
      try {
        await settingsDataSvc.updateSettings(settings)
        screen.showFlashMessage('Successfully Updated Profile Settings', true, MESSAGE_MS)
      } catch (error) {
        settingsDataSvc.restoreSettings()
        screen.handleError(error)
      }
    }
  }
  Object.assign(screen, members)
}
