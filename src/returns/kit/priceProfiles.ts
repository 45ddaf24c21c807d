/**
 * @unused The price of a unit under a price profile, which may derive from another profile. A return has the prices of
 * its bill, and what a sale asks is decided in `store-server/sales/openSale/sellingPrice.ts`.
 */
import type { ProfilePrice } from '../../catalogue/itemDocuments'
import type { Services } from '../../core/services'
import type { PriceProfileDocument } from '../../master-data/masterDocuments'

type Profile = Pick<PriceProfileDocument, 'id' | 'refId' | 'delta' | 'deltaPercent'>
type Prices = Record<string, ProfilePrice>

export interface PriceProfilesKit {
  /** Without a profile, the shop's own. Throws where the settings want that for a profile without a price. */
  getPProfileData(pProfilesData: Prices, profile?: Profile): ProfilePrice | undefined
  /** Both give the ids of the profiles that have a price, lowest first. */
  findItemProfile(pProfilesData?: Prices): string[]
  itemPriceProfileFun(pProfilesData?: Prices): string[]
}

export function installPriceProfiles(screen: PriceProfilesKit, { AppSettingDataSvc, appState }: Services): void {
  const salesConfig = () => appState.mergedConfigurationsData?.salesConfig
  const ownProfile = () => AppSettingDataSvc.getPProfile(salesConfig()?.pProfileId ?? 0)

  function priceOf(
    prices: Prices,
    profile: Profile | undefined = ownProfile(),
    visited: number[] = []
  ): ProfilePrice | undefined {
    if (!profile || visited.includes(profile.id)) return undefined
    if (prices[profile.id]) return prices[profile.id]
    if (!profile.refId) return priceOfOrphan(prices)
    const reference =
      prices[profile.refId] ?? priceOf(prices, AppSettingDataSvc.getPProfile(profile.refId), [...visited, profile.id])
    return reference && convertPProfileData(reference, profile)
  }

  function priceOfOrphan(prices: Prices): ProfilePrice | undefined {
    const action = salesConfig()?.pProfileSettings?.orphanAction
    if (action === 'throwError') throw 'Profile Not exists'
    if (action === 'checkOtherUnitsForProfile') throw 'Not Implemented'
    return action === 'selectDefaultProfile' ? Object.values(prices)[0] : undefined
  }

  screen.getPProfileData = (prices, profile) => priceOf(prices, profile)
  screen.findItemProfile = screen.itemPriceProfileFun = (prices = {}) => Object.keys(prices)
}

function convertPProfileData(entry: ProfilePrice, { delta, deltaPercent = 0 }: Profile): ProfilePrice {
  const price = entry.sellingPrice
  return { ...entry, sellingPrice: delta ? price + delta : price * (1 + deltaPercent * 0.01) }
}
