/** The sales options of the shop's settings. The form has a copy: only a save changes anything. */
import { withDifference } from '../common/withDifference'
import type { Services } from '../core/services'
import type { SalesConfig } from '../settings/sections/salesSettings'
import { SalesCntrlr, type SalesScreen } from './SalesCntrlr'

export interface SalesSettingScreen extends SalesScreen {
  salesConfig: Pick<SalesConfig, 'discountMethod' | 'showOtgPopup' | 'showPriceConversion'>
  saveSalesSettings(): Promise<void>
}

export function SalesSettingCntrlr(screen: SalesSettingScreen, services: Services): void {
  const { appState } = services
  SalesCntrlr(screen, services)

  const {
    discountMethod,
    showOtgPopup = false,
    showPriceConversion = false
  } = appState.mergedConfigurationsData?.salesConfig ?? {}
  let opened: SalesSettingScreen['salesConfig'] = { discountMethod, showOtgPopup, showPriceConversion }
  screen.salesConfig = { ...opened }
  screen.saveSalesSettings = () =>
    screen.runAlone(async () => {
      // This very object: only by it does the save know which sections are this terminal's own.
      const settings = appState.mergedConfigurationsData
      if (!settings) throw 'The settings are still on their way to this device. Please try again in a moment.'
      settings.salesConfig = withDifference(settings.salesConfig ?? {}, opened, screen.salesConfig)
      const saved = { ...screen.salesConfig }
      if (await screen.updateApplicationSettings(settings)) opened = saved
    })
}
