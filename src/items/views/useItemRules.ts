/** What the item forms ask for, by the kind of shop, its settings and the type of the item. */
import { computed } from 'vue'
import { useApp } from '../../core/useScreen'
import { sidesOf, type ItemForm } from '../editor/records'

export function useItemRules(item: ItemForm = {}) {
  const app = useApp()
  return computed(() => {
    const sides = sidesOf(item, app.appType)
    const { itemSettings, HSN } = app.ConfigurationsData ?? {}
    return {
      ...sides,
      hasProfiles: Boolean(itemSettings?.enableIndividualPriceProfiles),
      offersMultipleUnits: Boolean(itemSettings?.enableMultipleUnits),
      hsnLabel: HSN?.[app.appType ?? ''] ?? 'HSN',
      barcodeLabel: sides.isRestaurant ? 'Item Code' : 'Barcode',
      costLabel: sides.isPrepared ? 'Estimated Cost' : 'Purchase Price'
    }
  })
}
