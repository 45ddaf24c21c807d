/** The shop's settings: a card for each group of them, which opens its window. */
import type { BuildConfig } from '../core/buildConfig'
import type { Services } from '../core/services'
import { NO_ANSWER } from '../common/restClient'
import type { CommonUtils, CommonValidationKit } from '../common/screenKit'
import { LostAnswer } from '../common/writeOnce'
import type { SettingsDocument } from './settingsDocument'
import { installBackups, type BackupKit } from './storeConfig/backups'
import { settingsCards, type SettingsCardRow } from './storeConfig/cards'
import { installResets, type ResetKit } from './storeConfig/resets'
import { readSmsOffer, type SmsOfferKit } from './storeConfig/smsOffer'
import { installWindows, type SettingsWindows } from './storeConfig/windows'

export interface StoreConfigScreen extends CommonValidationKit, SettingsWindows, BackupKit, ResetKit, SmsOfferKit {
  menus: SettingsCardRow[]
  /** "app.promo" when the CRM application has opened the screen. */
  goBackTo: string
  aboutMe: BuildConfig
  configSaveResultMsg: string
  /** @unused An empty row for the shop's list of taxes. */
  addNewTax(): void
  addStockLocation(location: { stock_location: string }): void
  /** Saves the whole document and closes its window; a refused one stays open with what was typed. */
  updateApplicationSettings(settings: SettingsDocument): Promise<void>
}

const MESSAGE_TIME_MS = 2000

export function StoreconfigCntrlr(screen: StoreConfigScreen, services: Services): void {
  const { APPCONFIG, appState, commonControllerValidationSvc, screenRouter } = services
  const commonUtils = {} as CommonUtils
  commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen, commonUtils)
  leadBack(services)
  tellOfMissingServer(screen, services)

  screen.goBackTo = screenRouter.visit.value?.parameters.from === 'app.promo' ? 'app.promo' : ''
  screen.menus = settingsCards(appState, APPCONFIG, screen.goBackTo !== '')
  screen.aboutMe = APPCONFIG
  screen.configSaveResultMsg = ''
  screen.addNewTax = () => {
    const { tax } = screen.newConfigData
    tax.taxes = { ...tax.taxes, '': 0 }
  }
  screen.addStockLocation = ({ stock_location }) =>
    screen.handleError(`"${stock_location}" is not added: the store server keeps all stock in one location.`)
  installWindows(screen, services)
  installBackups(screen, services)
  installResets(screen, services)
  installSaving(screen, commonUtils, services)
  void readSmsOffer(screen, services)
}

function installSaving(screen: StoreConfigScreen, commonUtils: CommonUtils, services: Services): void {
  const { gstUtils, settingsDataSvc, settingsServerApis } = services

  function showSuccess(): void {
    commonUtils.showFlashMessage('"Successfully Updated Application Settings"', MESSAGE_TIME_MS, 'configSaveResultMsg')
  }

  screen.updateApplicationSettings = async settings => {
    const { openedConfigData: opened } = screen
    const { invoiceSettings, ownersInfo, returnPolicy } = settings
    if (ownersInfo?.gstin) {
      const owner = gstUtils.validateGSTIN(ownersInfo.gstin)
      if (typeof owner === 'string') return screen.handleError(owner)
      // Purchases from other states are taxed by it.
      ownersInfo.state = owner.state
    }
    // Receipts have a text of their own for it, which no screen sets.
    const policy = returnPolicy?.policyMessage
    if (policy !== opened.returnPolicy.policyMessage)
      settings.invoiceSettings = { ...invoiceSettings, returnPolicy: policy }
    await screen.runAlone(async () => {
      const { statusText } = await settingsDataSvc.updateSettings(settings, opened)
      if (statusText === 'OK') showSuccess()
      // Somebody may have closed this form and opened another one meanwhile.
      if (screen.newConfigData === settings) screen.closeAllModals()
      // Reads them back: a store server that can't give them any more is noticed at once.
      await settingsServerApis.getApplicationSettingsApi()
    })
  }
}

/** Whatever went wrong: without the store server nothing on this screen can be saved. */
function tellOfMissingServer(screen: CommonValidationKit, { appState }: Services): void {
  const { handleError, showErrorPopUp } = screen
  // The message of a lost answer is kept, because it says whether the work is stored.
  screen.handleError = error => (error instanceof LostAnswer ? showErrorPopUp(error.message) : handleError(error))
  screen.showErrorPopUp = (text, title) =>
    showErrorPopUp(appState.isTendrikServerAvailable === false ? NO_ANSWER : text, title)
}

/** In the CRM application back always leads to its home. */
function leadBack({ APPCONFIG, GOBACK, navHandler }: Services): void {
  GOBACK.backButtonHandle()
  if (APPCONFIG.appName === 'crm') GOBACK.closeFirst(() => navHandler.goToRoot())
}
