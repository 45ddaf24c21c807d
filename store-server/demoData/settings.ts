import { defaultSettings, type SettingsDocument } from '../settings/defaultSettings'
import { gstin } from './numbers'

/** As its owner would have set the shop up: a receipt that can be handed to a customer, on one page. */
export function demoSettings(): SettingsDocument {
  const settings = defaultSettings('Green Basket')
  Object.assign(settings.ownersInfo, { companyAbout: 'Groceries and daily needs', gstin: gstin('29', 'AAGFG4821K') })
  Object.assign(settings.salesConfig, { showOtgPopup: true })
  Object.assign(settings.invoiceSettings, {
    showLogo: false,
    companyNameFontSize: 5,
    companyHeadWidth: 90,
    customerHeadWidth: 70,
    headFontSize: 3.5,
    midFontSize: 3.5,
    footNoteFontSize: 3,
    showUnit: true,
    showDefaultTaxBreak: false,
    showCustomerSign: false,
    signTopMargin: 12,
    showDeclarationNote: false,
    showAdditionalNote: false,
    footSnippetType: 'none',
    subNote: 'Thank you for shopping with us.',
    returnPolicy: 'Unopened goods are taken back within 7 days, with this receipt.'
  })
  return { ...settings, cloudPrintOnMobile: true }
}
