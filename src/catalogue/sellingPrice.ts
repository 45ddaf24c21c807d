/** What one of a unit is sold for at present, as the store server reckons it. */
import type { Services } from '../core/services'
import type { PriceProfileDocument } from '../master-data/masterDocuments'
import type { ProfilePrice, UnitInfo } from './itemDocuments'

type Prices = UnitInfo['pProfilesData']

/** Profiles derive from one another; by mistake also in a circle. */
export const MOST_REFERENCES = 10

/** The last digits that a computer holds are traces of binary fractions: 142.475 comes out as 142.47499999999997. */
const MOST_DIGITS = 12

/** Where the profile gives no price, the first price of the unit holds. */
export function sellingPriceOf(
  { AppSettingDataSvc, itemDataSvc }: Services,
  unit: Pick<UnitInfo, 'pProfilesData'> | undefined,
  pProfileId = itemDataSvc.getDefaultPProfileId()
): ProfilePrice | undefined {
  const prices = unit?.pProfilesData ?? {}
  return profilePrice(prices, pProfileId, AppSettingDataSvc.getPProfile) ?? Object.values(prices)[0]
}

/** A profile without a price of its own takes that of the profile it refers to, and adds its difference. */
function profilePrice(
  prices: Prices,
  id: number | undefined,
  profileWith: (id: number) => PriceProfileDocument | undefined,
  references = 0
): ProfilePrice | undefined {
  if (!id || prices[id]) return prices[id ?? '']
  const profile = profileWith(id)
  if (!profile?.refId || references === MOST_REFERENCES) return undefined
  const reference = profilePrice(prices, profile.refId, profileWith, references + 1)
  return reference && { ...reference, sellingPrice: derivedPrice(profile, reference.sellingPrice) }
}

export function derivedPrice({ delta, deltaPercent }: PriceProfileDocument, price: number): number {
  const derived = delta ? price + delta : price * (1 + (deltaPercent || 0) / 100)
  return Number(derived.toPrecision(MOST_DIGITS))
}
