import { defaultSettings, type SettingsDocument } from '../settings/defaultSettings'
import { followOwner } from '../settings/followOwner'
import { gstin } from './numbers'

export const DEMO_CONTACT = {
  address: '12 Market Road, Bengaluru',
  website: 'www.example.com',
  email: 'shop@example.com',
  phone: '08000000000'
}

/** Only what an owner enters on the settings screen, so that every shop can do what this one does. */
export function demoSettings(): SettingsDocument {
  const settings = defaultSettings('Green Basket')
  Object.assign(settings.ownersInfo, DEMO_CONTACT, { gstin: gstin('29', 'AAGFG4821K'), state: 'Karnataka' })
  return followOwner(settings)
}
