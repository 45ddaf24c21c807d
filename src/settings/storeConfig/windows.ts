/** The windows of the store settings. They belong to the screen for the time of its visit. */
import type { Services } from '../../core/services'
import { settingsForm, type SettingsForm } from './settingsForm'

const windows = [
  { template: 'Settings/generalSettings', open: 'generalConfModal', close: 'closegeneralConfModal' },
  { template: 'Settings/localeSettings', open: 'localeConfModal', close: 'closelocaleConfModal' },
  { template: 'Settings/receiptSettings', open: 'printerConfModal', close: 'closeprinterConfModal' },
  { template: 'Settings/barcodeSettings', open: 'barcodeConfModal', close: 'closebarcodeConfModal' },
  { template: 'Settings/stockSettings', open: 'stockConfModal', close: 'closestockConfModal' },
  { template: 'Settings/aboutMe', open: 'openAboutMeModal', close: 'closeAboutMeModal' },
  { template: 'Settings/smsStatus', open: 'openSmsStatusModal', close: 'closeSmsStatusModal' },
  { template: 'Settings/backupSetting', open: 'openBackupSettingModal', close: 'closeBackupSettingModal' },
  { template: 'Settings/factoryReset', open: 'openFactoryResetModal', close: 'closeFactoryResetModal' }
] as const

export type WindowOpener = (typeof windows)[number]['open']
export type WindowCloser = (typeof windows)[number]['close']

export interface SettingsWindows extends Record<WindowOpener | WindowCloser, () => void> {
  /** The settings as the open window has changed them. */
  newConfigData: SettingsForm
  /** As it was opened. Another device may have changed them since. */
  openedConfigData: SettingsForm
  closeAllModals(): void
}

export function installWindows(screen: SettingsWindows, { modalViews, settingsDataSvc }: Services): void {
  const views = windows.map(({ template, open, close }) => {
    const view = modalViews.create(template, screen)
    screen[open] = () => {
      screen.newConfigData = settingsForm(settingsDataSvc.getFullSettingsJsonCopy())
      screen.openedConfigData = settingsForm(settingsDataSvc.getFullSettingsJsonCopy())
      view.show()
    }
    screen[close] = view.hide
    return view
  })
  screen.closeAllModals = () => views.forEach(view => view.hide())
}
