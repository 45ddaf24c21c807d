import { defaultSettings, type SettingsDocument } from '../settings/defaultSettings'
import { gstin } from './numbers'

const SHELF_LABEL = [
  { key: 'name', label: 'Name' },
  { key: 'barcodeImage', label: 'Bars' },
  { key: 'mrp', label: 'MRP' },
  { key: 'sellingPrice', label: 'Price' }
]
const SHEET_OF_60_LABELS = { paperWidth: 210, paperHeight: 297, a4: true, a4Right: 8, a4Bottom: 20.5 }

/** One that can be handed to a customer, on one page. */
export const TIDY_RECEIPT = {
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
  footSnippetType: 'none'
}

/** As its owner would have set the shop up. */
export function demoSettings(): SettingsDocument {
  const settings = defaultSettings('Green Basket')
  Object.assign(settings.ownersInfo, { companyAbout: 'Groceries and daily needs', gstin: gstin('29', 'AAGFG4821K') })
  Object.assign(settings.salesConfig, { showOtgPopup: true })
  Object.assign(settings.itemSettings, { enableMultipleUnits: true })
  Object.assign(settings.invoiceSettings, TIDY_RECEIPT, {
    subNote: 'Thank you for shopping with us.',
    returnPolicy: 'Unopened goods are taken back within 7 days, with this receipt.'
  })
  Object.assign(settings.barcode, SHEET_OF_60_LABELS, {
    enable: true,
    // This machine's printers are unknown: the browser's own window lets one be chosen.
    printManually: true,
    designs: [{ data: SHELF_LABEL }],
    currentDesign: 0
  })
  return { ...settings, cloudPrintOnMobile: true }
}
