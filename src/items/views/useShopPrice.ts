/** What a unit costs in the price profile that the shop sells by, and the name of that profile beside it. */
import type { UnitInfo } from '../../catalogue/itemDocuments'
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
