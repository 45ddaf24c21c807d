import { DEFAULT_PRICE_PROFILE_ID } from '../baseIds'
import type { ProfilePrice, UnitsInfo } from '../documents'
import { roundTo } from '../../src/common/numbers/rounding'
import type { Special } from './catalogue'
import type { Goods } from './goods'
import { discounts, idOf, priceProfiles, units } from './masterData'

/** A box costs a little less than its single pieces. */
const BOX_PRICE_SHARE = 0.97

const toCents = roundTo(2)

/** What one of each unit costs: of the unit that the stock is counted in, of a box, of a carton of boxes. */
export function unitsInfo({ shelf, special, purchasePrice, mrp }: Goods, sellingPrice: number): UnitsInfo {
  const { box, carton } = special
  const baseUnitId = idOf(units, shelf.unit ?? 'Nos')
  const boxId = idOf(units, 'Box')
  const entry = (refUnitId: number, factor: number, pieces: number, priceShare = 1) => ({
    refUnitId,
    factor,
    purchasePrice: toCents(purchasePrice * pieces),
    mrp: toCents(mrp * pieces),
    pProfilesData: profilePrices(special, sellingPrice, pieces * priceShare)
  })
  return {
    ...(box && carton && { [idOf(units, 'Carton')]: entry(boxId, carton, box * carton, BOX_PRICE_SHARE) }),
    ...(box && { [boxId]: entry(baseUnitId, box, box, BOX_PRICE_SHARE) }),
    [baseUnitId]: entry(baseUnitId, 1, 1)
  }
}

function profilePrices(
  { discount, wholesalePrice }: Special,
  sellingPrice: number,
  times: number
): Record<string, ProfilePrice> {
  const discountId = discount ? idOf(discounts, discount) : ''
  const price = (amount: number): ProfilePrice => ({ sellingPrice: toCents(amount * times), discountId })
  return {
    [DEFAULT_PRICE_PROFILE_ID]: price(sellingPrice),
    ...(wholesalePrice && { [idOf(priceProfiles, 'Wholesale')]: price(wholesalePrice) })
  }
}
