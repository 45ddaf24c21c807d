/** What the shop's settings and the screen on show leave out of the item lists. */
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import type { ItemType } from '../itemDocuments'

const EXCLUDED_IN_RESTAURANTS: Partial<Record<StateName, ItemType>> = {
  'app.takeAway': 'Ingredient',
  'app.sales': 'Ingredient',
  'app.takeOrder': 'Ingredient',
  'app.abstractSales': 'Ingredient',
  'app.receivings': 'Prepared'
}

const WITH_SUB_CATEGORY_VIEW: (StateName | undefined)[] = [
  'app.takeAway',
  'app.sales',
  'app.items',
  'app.abstractSales'
]

export function excludedType({ appState }: Services): ItemType | undefined {
  const { appType, currentState } = appState
  return appType === 'restaurant' && currentState ? EXCLUDED_IN_RESTAURANTS[currentState] : undefined
}

export const isBarcodeStrict = ({ appState }: Services): boolean =>
  appState.mergedConfigurationsData?.salesConfig?.bEnableBarcodeStrictMatch === true

/** Sub-categories have lists of their own, and a category's list holds only the items outside of them. */
export function isItSubCategoryView({ appState }: Services): boolean {
  const { clientType, currentState, mergedConfigurationsData } = appState
  const isWanted = mergedConfigurationsData?.itemSettings?.showSubCategoryWiseItems === true
  return isWanted && clientType !== 'MobileApp' && WITH_SUB_CATEGORY_VIEW.includes(currentState)
}
