import type { DiscountDocument, PriceProfileDocument, ProfilePrice } from '../../documents'
import type { SettingsDocument } from '../../settings/defaultSettings'
import { derivedPrice, MOST_REFERENCES } from '../../../src/catalogue/sellingPrice'
import { roundFinely } from '../../../src/common/numbers/rounding'
import type { PricedLine } from '../arithmetic/saleAmounts'
import type { Documents } from './saleLine'

type Prices = Record<string, ProfilePrice>

/** The price of one unit in a price profile, with its discount. */
export async function sellingPrice(
  documents: Documents,
  settings: SettingsDocument,
  prices: Prices,
  pProfileId = settings.salesConfig.pProfileId
): Promise<Pick<PricedLine, 'price' | 'discount' | 'discountBy'>> {
  const own = await profilePrice(documents, prices, pProfileId)
  const { sellingPrice: price, discountId } = own ?? Object.values(prices)[0] ?? { sellingPrice: 0 }
  const discount = discountId ? await documents.get<DiscountDocument>(`discount_${discountId}`) : undefined
  const percent =
    discount && !discount.deleted ? discount.discount : Number(settings.discount.defaultSalesDiscount) || 0
  const discountBy = settings.salesConfig.defaultDiscountByMethod === 'value' ? 'value' : 'percent'
  return {
    price,
    discount: discountBy === 'percent' ? percent : roundFinely((price * percent) / 100),
    discountBy
  }
}

/** A profile without a price of its own takes that of the profile it refers to, and adds its difference. */
async function profilePrice(
  documents: Documents,
  prices: Prices,
  profileId: number,
  references = 0
): Promise<ProfilePrice | undefined> {
  if (prices[profileId]) return prices[profileId]
  const profile = await documents.get<PriceProfileDocument>(`pProfile_${profileId}`)
  if (!profile?.refId || references === MOST_REFERENCES) return undefined
  const reference = await profilePrice(documents, prices, profile.refId, references + 1)
  return reference && { ...reference, sellingPrice: derivedPrice(profile, reference.sellingPrice) }
}
