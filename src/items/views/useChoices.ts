/** The entries of the drop-downs in the item forms. They follow the shop's lists. */
import { computed } from 'vue'
import { useScreen } from '../../core/useScreen'
import type { VariantDocument } from '../../master-data/masterDocuments'
import type { EditorBase } from '../editor/editorBase'
import type { Id } from '../editor/records'

export interface Choice<Value = Id> {
  label: string
  value: Value
}

export const byName = (list: readonly { id: number; name: string }[]): Choice[] =>
  list.map(({ id, name }) => ({ label: name, value: id }))

export const orNone = (choices: readonly Choice[], label = 'None'): Choice[] => [{ label, value: '' }, ...choices]

/** Withdrawn values are not offered. */
export const valuesOf = ({ values }: VariantDocument): Choice<string>[] =>
  Object.entries(values).flatMap(([value, { name, deleted }]) => (deleted ? [] : { label: name, value }))

export function useChoices() {
  const screen = useScreen<EditorBase>()
  return {
    units: computed(() => byName(screen.getAllUnits)),
    profiles: computed(() => byName(screen.priceProfiles)),
    discounts: computed(() =>
      orNone(screen.allDiscounts.map(({ id }) => ({ label: screen.getDiscountName(id), value: id })))
    ),
    /** A purchase also has discounts that its supplier gives. */
    discountLabel: screen.bPurchaseOn ? 'Customers’ discount' : 'Discount',
    /** Of the units that an item has. */
    unitsAmong: (ids: readonly (number | string)[]): Choice[] =>
      ids.filter(Boolean).map(id => ({ label: screen.getUnitName(id), value: Number(id) }))
  }
}
