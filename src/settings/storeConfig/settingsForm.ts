/** The settings as a form edits them: a copy, of which nobody sees anything before it is saved. */
import type { SettingsDocument, SettingsSections } from '../settingsDocument'

const emptySections = () =>
  ({
    ownersInfo: {},
    tableReservations: {},
    tax: {},
    returnPolicy: {},
    discount: {},
    numberFormat: {},
    enableSMS: {},
    enableEmail: {},
    easyProcess: {},
    taxProfile: {},
    currencySymbol: {},
    currencySide: {},
    thousandsSeparator: {},
    decimalPoint: {},
    language: {},
    dateTime: {},
    invoiceSettings: {},
    barcode: {},
    backUpLocation: {}
  }) satisfies SettingsSections

/** Has every section that forms edit, also those that the shop lacks. */
export type SettingsForm = SettingsDocument & Required<Pick<SettingsDocument, keyof ReturnType<typeof emptySections>>>

export function settingsForm(settings: SettingsDocument): SettingsForm {
  return { ...emptySections(), ...settings }
}
