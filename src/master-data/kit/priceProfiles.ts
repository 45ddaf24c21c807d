/** The window of price profiles has three views; a price profile that items have prices in cannot go. */
import type { PriceProfileDocument } from '../masterDocuments'
import type { FamilyMessages, FamilyRequests } from './familyRequests'

export type PriceProfileView = 'addPriceProfile' | 'viewPriceProfile' | 'priceProfileSetting'

export interface PriceProfileMembers {
  /** Which view is on show. When neither is true, it is the one with the settings. The choice lasts for the visit. */
  pricrProfileAdd: boolean
  priceProfileView: boolean
  priceProfileSelectButton(view: PriceProfileView): void
  DeletePriceProfile(profile: PriceProfileDocument): void
}

export function installPriceProfiles(
  screen: PriceProfileMembers & FamilyMessages,
  { server, remove }: FamilyRequests
): void {
  screen.priceProfileSelectButton = view => {
    screen.pricrProfileAdd = view === 'addPriceProfile'
    screen.priceProfileView = view === 'viewPriceProfile'
  }
  screen.priceProfileSelectButton('addPriceProfile')

  screen.DeletePriceProfile = profile => {
    const { name, itemCount = 0 } = profile
    if (itemCount <= 0) return void remove('priceProfiles', profile, server.deletePriceProfile)
    screen.displayMessage(
      'priceProfileStructMsg',
      `profile = '${name}' has ${itemCount} item, please delete item before deleting the profile`
    )
  }
}
