/** What all jobs of the item editor share: the two items, the shop's lists and the folding sections. */
import { toRaw } from 'vue'
import type { Services } from '../../core/services'
import type { CommonValidationKit } from '../../common/screenKit'
import type { Listed } from '../../master-data/AppSettingDataSvc'
import { installLive } from '../../master-data/kit/masterLists'
import type { ItemForm, ShownItem } from './records'

interface EditorLists {
  allCategoryItem: readonly Listed<'category'>[]
  getAllUnits: readonly Listed<'unit'>[]
  getAllTaxes: readonly Listed<'tax'>[]
  allSlabs: readonly Listed<'slab'>[]
  allDiscounts: readonly Listed<'discount'>[]
  allVariantList: readonly Listed<'variant'>[]
  priceProfiles: readonly Listed<'pProfile'>[]
}

type SectionKey = string | number

interface OwnMembers {
  /** The item in hand: the one being created, or received on a purchase screen. */
  ItemStruct: ItemForm
  /** The same record while the new-item form is open. */
  itemsCommonStruct: ItemForm
  myItem: ShownItem
  /** The view of the details; none of the three is the overview. */
  viewItem: { edit: boolean; inventory: boolean; invDetails: boolean }
  /** The forms work on `myItem`, not on `ItemStruct`. */
  editingExistingItem: boolean
  /** Whose prices the forms, cards and labels show. */
  defaultPProfileId: number | undefined
  /** Where a price without a profile is stored: this terminal may sell by a profile of its own. */
  shopPProfileId: number | undefined
  g_itemType: Record<string, string>

  getUnitName(id?: number | string): string
  getPProfileName(id?: number | string): string
  getDiscountName(id?: number | string): string

  /** The open section and the open one inside it; -1 for none. Naming the open one closes it. */
  toggleCartVariable: SectionKey
  toggleSubCart: SectionKey
  toggleCart(key: SectionKey): void
  toggleSubCartFun(key: SectionKey): void
}

export interface EditorBase extends CommonValidationKit, EditorLists, OwnMembers {
  /** Set by the purchase screens. */
  bPurchaseOn?: boolean
}

/** How long a refusal stands at its field. */
export const REFUSAL_MS = 5000

export function installEditorBase(screen: EditorBase, services: Services): void {
  const { AppSettingDataSvc: masterData, appState, itemDataSvc } = services
  const lists: { [Name in keyof EditorLists]: () => EditorLists[Name] } = {
    allCategoryItem: masterData.getAllCategory,
    getAllUnits: masterData.getAllUnits,
    getAllTaxes: masterData.getAllTaxes,
    allSlabs: masterData.getAllSlabs,
    allDiscounts: masterData.getAllDiscounts,
    allVariantList: masterData.getAllVariant,
    priceProfiles: masterData.getAllPriceProfiles
  }
  for (const [name, read] of Object.entries(lists)) installLive(toRaw(screen), name, read)

  const members: OwnMembers = {
    ItemStruct: {},
    itemsCommonStruct: {},
    myItem: {},
    viewItem: { edit: false, inventory: false, invDetails: false },
    editingExistingItem: false,
    defaultPProfileId: itemDataSvc.getDefaultPProfileId(),
    shopPProfileId: appState.ConfigurationsData?.salesConfig?.pProfileId || masterData.getDefaultProfileId(),
    g_itemType: appState.mergedConfigurationsData?.itemType ?? {},
    getUnitName: masterData.getUnitName,
    getPProfileName: masterData.getProfileName,
    getDiscountName: masterData.getDiscountName,
    toggleCartVariable: -1,
    toggleSubCart: -1,
    toggleCart: key => void (screen.toggleCartVariable = screen.toggleCartVariable === key ? -1 : key),
    toggleSubCartFun: key => void (screen.toggleSubCart = screen.toggleSubCart === key ? -1 : key)
  }
  Object.assign(screen, members)
}
