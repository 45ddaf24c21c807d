import { defaultSettings, type SettingsDocument } from '../../settings/defaultSettings'
import { DEMO_CONTACT } from '../settings'
import { TAX_PROFILE } from './menuDocuments'

/** Only what an owner enters on the settings screen, so that every restaurant can do what this one does. */
export function restaurantSettings(): SettingsDocument {
  const settings = defaultSettings('Saffron Table', 'restaurant')
  Object.assign(settings.ownersInfo, DEMO_CONTACT)
  settings.taxProfile.id = TAX_PROFILE.id
  return settings
}
