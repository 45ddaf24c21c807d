import type { SettingsDocument } from './defaultSettings'

/** Devices list the shop by it. */
export function withLocationName(settings: SettingsDocument): SettingsDocument {
  const { locationName, ownersInfo } = settings
  return { ...settings, locationName: { ...locationName, value: ownersInfo.company || locationName.value } }
}

/** Some settings have no screen because they only repeat what the owner has entered elsewhere. */
export function followOwner(settings: SettingsDocument): SettingsDocument {
  const { invoiceSettings, returnPolicy } = settings
  return {
    ...withLocationName(settings),
    invoiceSettings: { ...invoiceSettings, returnPolicy: returnPolicy.policyMessage }
  }
}
