/** The switches for all items stand in the shop's settings. Each change is saved at once. */
import type { Services } from '../../core/services'
import type { CommonValidationKit } from '../../common/screenKit'
import type { SettingsDocument } from '../../settings/settingsDocument'
import { checkPriceProfilesCard, type Cards } from './cards'
import type { FamilyMessages } from './familyRequests'

export interface ItemSettingsMembers {
  /** Set while the last save was accepted. */
  settingsSaveResult?: string
  /** Changes the shop's settings on the device and saves them whole. */
  changeSettings(change: (settings: SettingsDocument) => void): void
  updateItemSettings(settings: SettingsDocument): Promise<void>
}

type Screen = ItemSettingsMembers & CommonValidationKit & FamilyMessages & Cards

export function installItemSettings(screen: Screen, services: Services): void {
  const { appState, settingsDataSvc } = services
  const members: ItemSettingsMembers = {
    changeSettings(change) {
      const settings = appState.ConfigurationsData
      if (!settings) return
      change(settings)
      void screen.updateItemSettings(settings)
    },
    async updateItemSettings(settings) {
      screen.settingsSaveResult = undefined
      try {
        const { statusText } = await settingsDataSvc.updateSettings(settings)
        checkPriceProfilesCard(screen, appState)
        if (statusText === 'OK') screen.settingsSaveResult = 'Successfully Saved Item Settings'
        if (screen.settingsSaveResult)
          screen.displayMessage('settingsUpdateResponse', JSON.stringify(screen.settingsSaveResult))
      } catch (error) {
        screen.handleError(error)
      }
    }
  }
  Object.assign(screen, members)
}
