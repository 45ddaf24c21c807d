/** A tax profile is picked together from the shop's taxes and charges. */
import type { Services } from '../../core/services'
import type { CommonUtils, CommonValidationKit } from '../../common/screenKit'
import type { ChargeDocument, ProfileDocument, TaxDocument } from '../masterDocuments'
import type { FamilyRequests } from './familyRequests'
import type { FamilyForms } from './forms'

/**
 * Hides TypeScript's built-in `Pick` within this module.
 */
type Pick = TaxDocument | ChargeDocument

/**
 * Serves both as the starting texts and, through its keys, as the list of fields that
 * `addDataToProfile` accepts for a refusal.
 */
const refusals = {
  normalTaxExistMessage: '',
  preparedTaxExistMessage: '',
  liquorTaxExistMessage: '',
  chargeExistMessage: ''
}
type Refusals = typeof refusals

export interface TaxProfileMembers extends Refusals {
  /** Adds the pick to the list, or says in that field that it is there already. */
  addDataToProfile(pick: Pick | undefined, list: Pick[], refusalField: keyof Refusals): void
  removeDataFromProfile(position: number, list: Pick[]): void
  AddProfilesData(profile: FamilyForms['addProfilesStruct']): void
  DeletProfileData(profile: ProfileDocument): void
}

type Screen = TaxProfileMembers & FamilyForms & CommonValidationKit

const REFUSAL_MS = 5000

export function installTaxProfiles(
  screen: Screen,
  commonUtils: CommonUtils,
  services: Services,
  { server, add, remove }: FamilyRequests
): void {
  const { appState, COMMONFUNC } = services

  // Compared as text, so an id of 3 matches a stored "3". With no default in the settings the left
  // side is "undefined", which no numeric id equals.
  const isDefault = ({ id }: ProfileDocument) => String(appState.ConfigurationsData?.taxProfile?.id) === String(id)

  const members: TaxProfileMembers = {
    ...refusals,
    addDataToProfile(pick, list, refusalField) {
      if (!pick) return
      // Either match is enough. With GST listed as id 3, a pick named GST with id 7 is refused
      // too.
      const isListed = list.some(({ id, name }) => name === pick.name || id === pick.id)
      if (isListed) commonUtils.showFlashMessage(`${pick.name} is already added `, REFUSAL_MS, refusalField)
      else list.push(pick)
    },
    // Changes the given array in place, so the caller must pass the screen's own list and not a
    // copy. A position past the end removes nothing.
    removeDataFromProfile: (position, list) => void list.splice(position, 1),
    // Only the name, description and slab come from the argument. The taxes and charges are read
    // from the screen's four lists, which must therefore be filled before this is called. The slab
    // may be held as an object or as a bare id, hence the conversion.
    AddProfilesData({ name, description, slab }) {
      const profile = {
        name,
        description,
        slab: COMMONFUNC.getIdFromObj(slab),
        normalTaxes: COMMONFUNC.formatTaxinput(screen.profileNormalTaxes),
        preparedTaxes: COMMONFUNC.formatTaxinput(screen.profilePreparedTaxes),
        liquorTaxes: COMMONFUNC.formatTaxinput(screen.profileLiquorTaxes),
        charges: COMMONFUNC.formatTaxinput(screen.profileCharges)
      }
      void add('taxProfiles', profile, server.createProfiles)
    },
    DeletProfileData(profile) {
      // The settings refer to the default profile by its id, so for that one no request is made
      // and only the alert appears.
      if (!isDefault(profile)) return void remove('taxProfiles', profile, server.deleteProfiles)
      screen.showAlertPopup(
        'Alert',
        'This profile is using in settings. Change the default tax profile in settings to delete.'
      )
    }
  }
  Object.assign(screen, members)
}
