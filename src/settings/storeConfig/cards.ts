/** The cards of the store settings, top to bottom. */
import type { AppState } from '../../core/appState'
import type { BuildConfig } from '../../core/buildConfig'
import { dateText } from '../../common/numbers/dates'
import { currencyText } from '../../common/numbers/money'
import { isAdministrator } from '../../common/rights'
import type { SettingsDocument } from '../settingsDocument'
import type { WindowOpener } from './windows'

export interface SettingsCardRow {
  key: string
  title: string
  text: string
  buttonText: string
  icon: string
  /** What is set at present. */
  now?: (settings: SettingsDocument) => string | undefined
  /** What its button does. */
  open: WindowOpener
  isShown?: (app: AppState, build: BuildConfig) => boolean
  isEnabled?: (app: AppState) => boolean
}

const isForShopOwners = (_app: AppState, { bMarketing }: BuildConfig) => bMarketing
const isForRetail = (app: AppState, { bMarketing }: BuildConfig) => bMarketing && app.appType !== 'restaurant'
const never = () => false

const cards: SettingsCardRow[] = [
  {
    key: 'general',
    title: 'General Settings',
    text: 'Configure General settings here Like Company name,Logo, phone number, etc.',
    buttonText: 'Change Settings',
    icon: 'storefront',
    now: settings => settings.ownersInfo?.company,
    open: 'generalConfModal'
  },
  {
    key: 'locale',
    title: 'Localization settings',
    text: 'Configure Localization settings here For eg, set language,timezone, date format, etc.',
    buttonText: 'Change Settings',
    icon: 'language',
    now: settings => `${currencyText(1234.5, settings)} · ${dateText(new Date(), settings)}`,
    open: 'localeConfModal'
  },
  {
    key: 'adminProfile',
    title: 'About Me',
    text: 'About Me, Check free available space on your device.',
    buttonText: 'About Me',
    icon: 'info',
    open: 'openAboutMeModal',
    isEnabled: isAdministrator
  },
  {
    key: 'reset',
    title: 'Factory Reset',
    text: 'Reset Database will reset all your data ...',
    buttonText: 'Open to Reset',
    icon: 'restart_alt',
    open: 'openFactoryResetModal',
    isShown: isForShopOwners
  },
  {
    key: 'stock',
    title: 'Stock settings',
    text: 'Add Stock locations here You can add multiple stock locations if any.',
    buttonText: 'Change Settings',
    icon: 'warehouse',
    open: 'stockConfModal',
    isEnabled: never,
    isShown: isForShopOwners
  },
  {
    key: 'receipt',
    title: 'Receipt settings',
    text: 'Configure Receipt Printer Settings here Like margin , format of receipt etc.',
    buttonText: 'Change Settings',
    icon: 'receipt_long',
    open: 'printerConfModal'
  },
  {
    key: 'barcode',
    title: 'Barcode settings',
    text: 'Configure Barcode settings here Like length of barcode, type of barcode etc.',
    buttonText: 'Change Settings',
    icon: 'qr_code_scanner',
    open: 'barcodeConfModal',
    isEnabled: never,
    isShown: isForRetail
  },
  {
    key: 'backUp',
    title: 'Backup and Restore Settings',
    text: 'Backup Settings Here Like set backup folder, take backup, list restore points',
    buttonText: 'Backup and Restore Settings',
    icon: 'backup',
    open: 'openBackupSettingModal',
    isShown: isForRetail
  },
  {
    key: 'smsStats',
    title: 'SMS Status',
    text: 'Here you can get SMS status , Total SMS count & granted SMS.',
    buttonText: 'SMS Status',
    icon: 'sms',
    open: 'openSmsStatusModal'
  }
]

/** Those that the CRM application offers. */
const CRM_CARDS = ['general', 'adminProfile', 'smsStats']

export function settingsCards(app: AppState, build: BuildConfig, isFromCrm: boolean): SettingsCardRow[] {
  return cards.filter(({ key, isShown }) => (!isFromCrm || CRM_CARDS.includes(key)) && (isShown?.(app, build) ?? true))
}
