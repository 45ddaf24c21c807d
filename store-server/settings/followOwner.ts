import type { SettingsDocument } from './defaultSettings'

/** Some settings have no screen because they only repeat what the owner has entered elsewhere. */
export function followOwner(settings: SettingsDocument): SettingsDocument {
  const { invoiceSettings, locationName, ownersInfo, returnPolicy } = settings
  return {
    ...settings,
    locationName: { ...locationName, value: ownersInfo.company || locationName.value },
    invoiceSettings: { ...invoiceSettings, returnPolicy: returnPolicy.policyMessage }
  }
}
