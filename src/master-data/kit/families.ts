/**
 * The families of master data: each has a window with a form to add an entry and the list of
 * those there are. They differ in when the window closes, in what it empties and in their texts.
 */
import type { ModalView } from '../../common/overlays/modalViews'
import type { FormField } from './forms'

export interface Family {
  /** Members of the screen: what opens and closes the window, the window itself, its message line. */
  open: string
  close: string
  modal: string
  message: string
  /** The window's template. */
  view: string
  /** What the form fills; emptied once it is sent. */
  form: readonly FormField[]
  /** The fields that are emptied when the window opens or closes, where that is not the whole form. */
  emptiedByOpen?: readonly FormField[]
  emptiedByClose?: readonly FormField[]
  /** An entry that was just added is still confirmed in the window opened next. */
  keepsMessage?: boolean
  /** Closing leaves the focus where it was, instead of in the item search. */
  keepsFocus?: boolean
  /** When the window closes after somebody added an entry. */
  closes?: 'whenSent' | 'whenAnswered' | 'never'
  added?: string
  updated?: string
  deleted?: string
}

export const families = {
  categories: {
    open: 'showCategoryModel',
    close: 'closeCategoryModel',
    modal: 'CategoryConfigModal',
    message: 'CategoryStructMsg',
    view: 'AppSettingConfig/CategoryConfig',
    form: ['CategoryStruct', 'listOfSubCatInCat'],
    closes: 'whenSent',
    added: 'Category successfully added',
    updated: 'Category successfully updated',
    deleted: 'Category successfully deleted'
  },
  discounts: {
    open: 'showDiscountModel',
    close: 'closeDiscountModel',
    modal: 'DiscountConfigModal',
    message: 'DiscountStructMsg',
    view: 'AppSettingConfig/DiscountConfig',
    form: ['DiscountStruct'],
    closes: 'whenAnswered',
    added: 'Discount successfully added',
    updated: 'Discount successfully updated',
    deleted: 'Discount successfully deleted'
  },
  taxes: {
    open: 'showTaxModel',
    close: 'closeTaxModel',
    modal: 'TaxConfigModal',
    message: 'TaxStructMsg',
    view: 'AppSettingConfig/TaxConfig',
    form: ['TaxStruct'],
    emptiedByClose: [],
    closes: 'whenSent',
    added: 'Tax successfully added',
    updated: 'Tax successfully updated',
    deleted: 'Tax successfully deleted'
  },
  units: {
    open: 'showUnitModel',
    close: 'closeUnitModel',
    modal: 'unitConfigModal',
    message: 'UnitStructMsg',
    view: 'AppSettingConfig/UnitConfig',
    form: ['UnitStruct'],
    closes: 'whenAnswered',
    added: 'Unit successfully added',
    updated: 'Unit successfully updated',
    deleted: 'Unit successfully deleted'
  },
  charges: {
    open: 'showChargesModal',
    close: 'closeChargesModal',
    modal: 'chargesModal',
    message: 'chargesStructMsg',
    view: 'AppSettingConfig/AddCharges',
    form: ['addChargesStruct'],
    closes: 'whenSent',
    added: 'New Charge successfully added',
    updated: 'Charge successfully updated',
    deleted: 'Charge succesfully deleted'
  },
  slabs: {
    open: 'showSlabsModal',
    close: 'closeSlabsModal',
    modal: 'slabsModal',
    message: 'slabsStructMsg',
    view: 'AppSettingConfig/AddSlabs',
    form: ['tempSlabsStruct', 'tempSlabData'],
    closes: 'whenSent',
    added: 'New slab successfully added',
    updated: 'Slab successfully updated',
    deleted: 'slab succesfully deleted'
  },
  taxProfiles: {
    open: 'showProfilesModal',
    close: 'closeProfilesModal',
    modal: 'profilesModal',
    message: 'profilesStructMsg',
    view: 'AppSettingConfig/AddProfiles',
    form: ['addProfilesStruct', 'profileNormalTaxes', 'profilePreparedTaxes', 'profileLiquorTaxes', 'profileCharges'],
    // Picking taxes is long work: the picks wait until the profile is sent.
    emptiedByOpen: ['addProfilesStruct'],
    emptiedByClose: ['addProfilesStruct'],
    closes: 'whenSent',
    added: 'New profile successfully added',
    deleted: 'Profile succesfully deleted'
  },
  priceProfiles: {
    open: 'showPriceProfileModal',
    close: 'closePriceProfileModal',
    modal: 'priceProfileModal',
    message: 'priceProfileStructMsg',
    view: 'AppSettingConfig/addProfile',
    form: ['priceProfileStruct'],
    keepsFocus: true,
    closes: 'never',
    added: 'Price Profile successfully added',
    updated: 'Price Profile successfully updated',
    deleted: 'Price Profile successfully deleted'
  },
  attributes: {
    open: 'showAddAttributeModal',
    close: 'closeAddAttributeModal',
    modal: 'addAttributeModal',
    message: 'attributeStructMsg',
    view: 'AppSettingConfig/AddAttribute',
    form: ['addAttributeStruct', 'attributeValues'],
    keepsMessage: true,
    closes: 'whenSent',
    added: 'Attribute successfully added'
  },
  itemSettings: {
    open: 'showSettingsModal',
    close: 'closeSettingsModal',
    modal: 'settingsModal',
    message: 'settingsUpdateResponse',
    view: 'AppSettingConfig/ItemSettings',
    form: [],
    keepsMessage: true,
    keepsFocus: true
  }
} as const satisfies Record<string, Family>

type Families = typeof families
export type FamilyName = keyof Families

/** The members that the table puts on the screen. */
export type FamilyMembers = { [Name in FamilyName as Families[Name]['open']]: () => Promise<void> } & {
  [Name in FamilyName as Families[Name]['close']]: () => void
} & {
  [Name in FamilyName as Families[Name]['message']]: string | false
} & { [Name in FamilyName as Families[Name]['modal']]?: ModalView }

export const familyNamed = (name: FamilyName): Family => families[name]
