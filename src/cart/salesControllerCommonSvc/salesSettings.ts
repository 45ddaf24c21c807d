/** Settings that the sales screens change in passing. */
import type { Services } from '../../core/services'
import type { SettingsDocument } from '../../settings/settingsDocument'
import type { CartScreen } from './salesCartKit'

export interface SalesSettingsKit {
  /** The next sales are by another price profile. Nothing else of the settings is saved. */
  updateProfileSettings(pProfileId: number): Promise<void>
  /** True when they are stored. Tells either. */
  updateApplicationSettings(settings: SettingsDocument): Promise<boolean>
}

const MESSAGE_MS = 2000

export function installSalesSettings(screen: CartScreen, services: Services): void {
  const { AppSettingDataSvc, appState, itemDataSvc, settingsDataSvc } = services
  const nameOf = AppSettingDataSvc.getProfileName

  const members: SalesSettingsKit = {
    async updateProfileSettings(pProfileId) {
      const settings = appState.mergedConfigurationsData ?? {}
      settings.salesConfig = { ...settings.salesConfig, pProfileId }
      await screen.updateApplicationSettings(settings)
      const ofSale = screen.serverSalesDataClone.salesData.pProfileId ?? pProfileId
      if (itemDataSvc.getDefaultPProfileId() === pProfileId && ofSale !== pProfileId)
        screen.showAlertPopup(
          '',
          `This sale keeps the prices of "${nameOf(ofSale)}". "${nameOf(pProfileId)}" holds from the next sale on.`
        )
    },
    async updateApplicationSettings(settings) {
      try {
        await settingsDataSvc.updateSettings(settings)
        screen.showFlashMessage('Successfully Updated Profile Settings', true, MESSAGE_MS)
        return true
      } catch (error) {
        screen.handleError(error)
        return false
      }
    }
  }
  Object.assign(screen, members)
}
