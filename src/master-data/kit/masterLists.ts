/** The shop's master data as screens see it. */
import { toRaw } from 'vue'
import type { Services } from '../../core/services'
import type { AllCategories } from '../../catalogue/categoryRegistry'
import type { AppSettingDataSvc } from '../AppSettingDataSvc'

/**
 * Resolves to what a service method returns, provided it can be called without arguments. A method
 * that needs an argument does not match `() => …` and gives `never`.
 */
type List<Get extends keyof AppSettingDataSvc> = AppSettingDataSvc[Get] extends () => infer Listed ? Listed : never

export interface MasterLists {
  allCategories: List<'getAllCategory'>
  allSubCategoryList: List<'getAllSubCategory'>
  allTaxes: List<'getAllTaxes'>
  allUnits: List<'getAllUnits'>
  allDiscounts: List<'getAllDiscounts'>
  allVariantList: List<'getAllVariant'>
  allChargesList: List<'getAllCharges'>
  allSlabsList: List<'getAllSlabs'>
  allProfilesList: List<'getAllProfiles'>
  allPriceProfiles: List<'getAllPriceProfiles'>
  priceProfiles: List<'getAllPriceProfiles'>
}

export interface CategoryList {
  /** Categories by their number, with the count of their items. */
  allCategoryList: AllCategories['categoryList']
}

export function installMasterLists(screen: MasterLists & CategoryList, services: Services): void {
  const { AppSettingDataSvc: data } = services
  // The service's functions are handed over unbound. As getters they run with the screen as
  // `this`, so they must not rely on `this` being the service.
  const lists: { [Name in keyof (MasterLists & CategoryList)]: () => (MasterLists & CategoryList)[Name] } = {
    allCategories: data.getAllCategory,
    allCategoryList: services.itemDataSvc.getCategoryItemList,
    allSubCategoryList: data.getAllSubCategory,
    allTaxes: data.getAllTaxes,
    allUnits: data.getAllUnits,
    allDiscounts: data.getAllDiscounts,
    allVariantList: data.getAllVariant,
    allChargesList: data.getAllCharges,
    allSlabsList: data.getAllSlabs,
    allProfilesList: data.getAllProfiles,
    allPriceProfiles: data.getAllPriceProfiles,
    priceProfiles: data.getAllPriceProfiles
  }
  for (const [name, read] of Object.entries(lists)) installLive(toRaw(screen), name, read)
}

/** Read anew at each look, or screens would not follow the list. A later kit may put its own value there. */
export function installLive(screen: object, name: string, read: () => unknown): void {
  // Without `configurable`, `replace` could not turn the getter into a plain value:
  // `defineProperty` would throw.
  const common = { configurable: true, enumerable: true }
  // The first assignment ends the live reading. After `screen.allTaxes = []` the property is an
  // ordinary writable one that keeps that array, and `read` is no longer called for it until
  // `installLive` runs again.
  const replace = (value: unknown) => void Object.defineProperty(screen, name, { ...common, writable: true, value })
  // The setter is needed because assigning to a property that has only a getter throws in a
  // module.
  Object.defineProperty(screen, name, { ...common, get: read, set: replace })
}
