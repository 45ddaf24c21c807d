/**
 * The kit that edits master data: the lists of the shop and a window for each family. It works
 * on the screen "Application Configurations" and on the items screen, whose "New" buttons open
 * the same windows; kits installed after it may replace its members.
 */
import type { Services } from '../../core/services'
import type { CommonUtils, CommonValidationKit } from '../../common/screenKit'
import type { SubCategoryMembers } from './ApplicatioSettingsCommonCntrlrSvcExt'
import { installAttributes, type AttributeMembers } from './attributes'
import { installCards, type Cards } from './cards'
import { installCategories, type CategoryMembers } from './categories'
import { entryRequests, type EntryRequests } from './entryRequests'
import type { FamilyMembers } from './families'
import { familyRequests, type FamilyMessages } from './familyRequests'
import { installFamilyWindows, type ItemSearchFocus } from './familyWindows'
import { emptyForm, type FamilyForms } from './forms'
import { installInlineEdit, type InlineEdit } from './inlineEdit'
import { installItemSettings, type ItemSettingsMembers } from './itemSettings'
import { installMasterLists, type CategoryList, type MasterLists } from './masterLists'
import { installPriceProfiles, type PriceProfileMembers } from './priceProfiles'
import { installSlabs, type SlabMembers } from './slabs'
import { installTaxes, type TaxMembers } from './taxes'
import { installTaxProfiles, type TaxProfileMembers } from './taxProfiles'

/**
 * Label lookups for the templates; the number may be missing, and the label is then empty.
 */
interface Labels {
  getTaxName(id?: number): string
  getSlabName(id?: number): string
  getChargesName(id?: number): string
}

/**
 * The whole screen once all parts are installed; each `install…` function supplies some of these
 * members.
 */
export interface MasterDataKit
  extends
    CommonValidationKit,
    MasterLists,
    CategoryList,
    Cards,
    Labels,
    FamilyForms,
    FamilyMessages,
    InlineEdit,
    ItemSearchFocus,
    CategoryMembers,
    SubCategoryMembers,
    TaxMembers,
    SlabMembers,
    TaxProfileMembers,
    PriceProfileMembers,
    AttributeMembers,
    ItemSettingsMembers,
    FamilyMembers,
    EntryRequests {}

export interface ApplicationCommonSettingsSvc {
  loadScopeWithApplicationCommonSettingsSvc(screen: Partial<MasterDataKit>): void
}

/**
 * How long a flash message stays, in ms.
 */
const MESSAGE_MS = 2000

export function applicationCommonSettingsSvc(services: Services): ApplicationCommonSettingsSvc {
  return {
    loadScopeWithApplicationCommonSettingsSvc(partial) {
      // The cast runs ahead of the facts: the screen is complete only at the end of this method.
      // An installer may keep the screen for later, but must not read at once a member that a
      // later step adds.
      const screen = partial as MasterDataKit
      // Starts empty and is filled by the next call. Messages, family windows and tax profiles get
      // this same object, so that call has to stay ahead of them.
      const commonUtils = {} as CommonUtils
      services.commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen, commonUtils)
      installCards(screen, services.appState)
      installMasterLists(screen, services)
      services.ApplicatioSettingsCommonCntrlrSvcExt.ApplicatioSettingsCommonCntrlrSvcFuncExt(screen)
      installInlineEdit(screen, services)
      installMessages(screen, commonUtils)
      installLabels(screen, services)
      installFamilyWindows(screen, commonUtils, services)

      // Made once and shared by the families below, which send their changes through it;
      // `entryRequests` turns the same object into members of the screen.
      const requests = familyRequests(screen, services)
      Object.assign(screen, entryRequests(requests))
      installCategories(screen, requests)
      installTaxes(screen, requests)
      installSlabs(screen)
      installTaxProfiles(screen, commonUtils, services, requests)
      installPriceProfiles(screen, requests)
      installAttributes(screen, services, requests)
      installItemSettings(screen, services)
    }
  }
}

function installMessages(screen: FamilyMessages & FamilyForms, commonUtils: CommonUtils): void {
  const members: FamilyMessages = {
    displayMessage: (field, text) => commonUtils.showFlashMessage(text, MESSAGE_MS, field),
    // Any status other than "OK" leaves the form as typed, so the user can correct it and try
    // again. Message and form are independent: without a text nothing is shown, without a form
    // nothing is emptied.
    displayMsg({ statusText }, form, messageField, text) {
      if (statusText !== 'OK') return
      // Goes through the screen and not the local object, so a kit that replaces `displayMessage`
      // later is heeded here too.
      if (text) screen.displayMessage(messageField, text)
      if (form) emptyForm(screen, [form])
    }
  }
  Object.assign(screen, members)
}

function installLabels(screen: Labels, { AppSettingDataSvc }: Services): void {
  // The functions can be taken off the service because they work without `this`. They read the
  // live lists at each call, so a label such as "GST-18%" follows a changed rate.
  const { getTaxName, getSlabName, getChargesName } = AppSettingDataSvc
  // `satisfies` lets the compiler check that no label is left out, which `Object.assign` alone
  // would not.
  Object.assign(screen, { getTaxName, getSlabName, getChargesName } satisfies Labels)
}
