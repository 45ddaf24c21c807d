import { defaultSettings, type SettingsDocument } from '../settings/defaultSettings'
import { followOwner } from '../settings/followOwner'
import { gstin } from './numbers'

/** Only what an owner enters on the settings screen, so that every shop can do what this one does. */
export function demoSettings(): SettingsDocument {
  const settings = defaultSettings('Green Basket')
  settings.ownersInfo.gstin = gstin('29', 'AAGFG4821K')
  return followOwner(settings)
}
