import { defaultSettings } from '../../settings/defaultSettings'
import { TIDY_RECEIPT } from '../settings'
import { categoriesPrintedAt, TAX_PROFILE } from './menuDocuments'

export function restaurantSettings() {
  const settings = defaultSettings('Saffron Table')
  const categoryProfiles = ['Kitchen', 'Bar'].map(printer => ({ printer, categories: categoriesPrintedAt(printer) }))
  return {
    ...settings,
    taxProfile: { ...settings.taxProfile, id: TAX_PROFILE.id },
    tableReservations: { ...settings.tableReservations, MinReservationDuration: 90 },
    returnPolicy: { ...settings.returnPolicy, policyMessage: 'Food that was served is not taken back.' },
    salesConfig: { ...settings.salesConfig, showOtgPopup: true },
    itemSettings: { ...settings.itemSettings, enablePriceProfiles: false },
    kotPrinter: { ...settings.kotPrinter, enablePrint: true, kotCopy: 1, categoryProfiles },
    invoiceSettings: {
      ...settings.invoiceSettings,
      ...TIDY_RECEIPT,
      printInvoiceFromRestaurant: true,
      showTableNo: true,
      showOrderNo: true,
      showSign: false,
      showReturnPolicy: false,
      subNote: 'Thank you for dining with us.'
    }
  }
}
