/** The screen where the shop keeps its master data: a card for each family opens its window. */
import type { Services } from '../core/services'
import type { MasterDataKit } from './kit/applicationCommonSettingsSvc'

export interface AppSettingConfigScreen extends MasterDataKit {
  AppConfigCardClick(cardName: string): void
}

const WINDOWS = {
  Categories: 'showCategoryModel',
  Discount: 'showDiscountModel',
  Tax: 'showTaxModel',
  Unit: 'showUnitModel',
  Attributes: 'showAddAttributeModal',
  Charges: 'showChargesModal',
  'Tax Slabs': 'showSlabsModal',
  PriceProfiles: 'showPriceProfileModal',
  Profiles: 'showProfilesModal',
  Settings: 'showSettingsModal'
} as const

export function AppSettingConfigCntrlr(screen: AppSettingConfigScreen, services: Services): void {
  services.applicationCommonSettingsSvc.loadScopeWithApplicationCommonSettingsSvc(screen)
  screen.AppConfigCardClick = cardName => {
    if (Object.hasOwn(WINDOWS, cardName)) void screen[WINDOWS[cardName as keyof typeof WINDOWS]]()
  }
  leadBack(services)
}

/** Back leads to the screen that was on show before, also when the menu opened this one. */
function leadBack({ appState, GOBACK, navHandler }: Services): void {
  const { previousState } = appState
  GOBACK.backButtonHandle()
  GOBACK.closeFirst(() => {
    navHandler.pop()
    if (previousState && navHandler.getCurrentState() !== previousState) navHandler.push(previousState)
  })
}
