/** What a unit costs in the price profile that the shop sells by, and the name of that profile beside it. */
import type { ProfilePrice, UnitInfo } from '../../catalogue/itemDocuments'
import { sellingPriceOf } from '../../catalogue/sellingPrice'
import { useFormats } from '../../common/numbers/useFormats'
import { useScreen, useServices } from '../../core/useScreen'
import type { EditorBase } from '../editor/editorBase'

type Unit = Pick<UnitInfo, 'pProfilesData'>

export function useShopPrice() {
  const screen = useScreen<Pick<EditorBase, 'defaultPProfileId' | 'getPProfileName' | 'priceProfiles'>>()
  const services = useServices()
  const { unitFigure } = useFormats()

  /** Also where the profile takes it from another one, as the till does. */
  const shopPrice = (unit?: Unit) => sellingPriceOf(services, unit, screen.defaultPProfileId)
  return {
    shopPrice,
    /** Typing gives the profile a price of its own. One that was derived before is so again when the field is emptied. */
    priceSetter(unit: Unit): (change: Partial<ProfilePrice>) => void {
      const profileId = String(screen.defaultPProfileId)
      const wasDerived = !unit.pProfilesData[profileId] && Boolean(shopPrice(unit))
      return change => {
        const isEmptied = 'sellingPrice' in change && change.sellingPrice === undefined
        if (wasDerived && isEmptied) delete unit.pProfilesData[profileId]
        else Object.assign(unit.pProfilesData, { [profileId]: { discountId: '', ...shopPrice(unit), ...change } })
      }
    },
    /** Stands in the empty field of a unit without a price of its own in the profile. */
    derivedText(unit: Unit): string {
      const price = shopPrice(unit)
      return price && !unit.pProfilesData[screen.defaultPProfileId ?? '']
        ? `${unitFigure(price.sellingPrice)}, derived`
        : ''
    },
    priceLabel: (label = 'Selling Price', profileId?: number | '') =>
      screen.priceProfiles.length > 1
        ? `${label}, ${screen.getPProfileName(profileId || screen.defaultPProfileId)}`
        : label
  }
}
