/**
 * The form of customers and suppliers: the record in it, what may be done with it, and what its
 * fragments (Common/basicDetails and its neighbours) call. A screen installs it with its kind.
 */
import type { Services } from '../core/services'
import { asText } from '../common/asText'
import type { GstUtils } from '../common/gstUtils'
import type { KnownPerson } from '../common/screenKit'
import type { PersonKit } from '../common/screenKit/personKit'
import { CHANGES_WILL_GO, type PopupKit } from '../common/screenKit/popupKit'
import { overPresent } from '../store-link/databases/presentData'
import type { PersonFields } from './personDocument'

/** What the form is open for. */
export const STATE = { CREATE: 0, EDIT: 1, VIEW: 2 } as const
export type FormMode = (typeof STATE)[keyof typeof STATE]

/** A section of the form: one is open at a time. */
export interface FormGroup {
  name: string
  /** Template. */
  form: string
  show: boolean
}

export interface PersonRecord extends PersonFields {
  _id?: string
  /** Empty until the store server has given one. */
  person_id?: number | ''
}

export interface PersonKind {
  type: 'Customer' | 'Supplier'
  /** Sections behind the five that all persons have: name to template. */
  ownGroups: Record<string, string>
  /** Whose phone numbers are taken. */
  others(): readonly KnownPerson[]
}

export interface PersonForm<Person extends PersonRecord = PersonRecord> {
  ElementType: PersonKind['type']
  /** A copy of the stored person, or a new one; nothing while the form is closed. */
  ElementStruct?: Person
  currentState: FormMode
  isDisabled: boolean
  formTitle: string
  groups: FormGroup[]
  stateList: ReturnType<GstUtils['getStateList']>

  openForm(person: Person, mode: FormMode): void
  closeModal(): void
  /** Closes it too, but asks before edits are lost. */
  leaveForm(): Promise<void>
  /** Between reading and editing. Edits are thrown away only after a question. */
  showEditScreen(isEditing: boolean): Promise<void>
  /** False when somebody wants to go on with what was typed. */
  mayLeaveForm(): Promise<boolean>

  toggleGroup(group: FormGroup): void
  showBasicDetails(): void
  /** The stored record with what was changed in the form. Another device may have changed other fields meanwhile. */
  withEdits(): Promise<Person>
  checkPhoneNumber(): void
  fillPanNumber(): void
  /** Empty for a GSTIN that may be stored, and for none. */
  problemOfGstin(gstin?: string): string
  /** True when the GSTIN was given out by this state; its first two digits are enough. */
  validateStateByGSTINStateCode(gstin?: string, stateName?: string): boolean
}

/** What the fragments see of their screen. */
export interface PersonFormHost extends PersonForm, Pick<PersonKit, 'phoneNoRestrictLim' | 'numberExistMessage'> {
  /** Only where phone numbers are checked by a one-time password. */
  canGetOtp?(): boolean
  openModalCustOtp?(): void
}

export const COMMON_GROUPS = {
  'Basic Details': 'Common/basicDetails',
  'Personal Details': 'Common/personalDetails',
  'Bank Details': 'Common/bankDetails',
  'Statutory Info': 'Common/StatutoryInfo',
  'Credit Details': 'Common/creditDetails'
}

/** Behind the code of a state, this makes a valid GSTIN. */
const ANY_OWNER = '12345678901Za'

type Host<Person extends PersonRecord> = PersonForm<Person> & PersonKit & PopupKit

export function installPersonForm<Person extends PersonRecord>(
  partial: Partial<Host<Person>>,
  services: Services,
  kind: PersonKind
): void {
  const screen = partial as Host<Person>
  const { gstUtils, utilsSvc } = services
  let asOpened = {} as Person

  function setMode(mode: FormMode, title: string): void {
    Object.assign(screen, { currentState: mode, isDisabled: mode === STATE.VIEW, formTitle: title })
  }

  const nameOf = (person: Person) => person.first_name ?? ''

  const members: PersonForm<Person> = {
    ElementType: kind.type,
    currentState: STATE.VIEW,
    isDisabled: true,
    formTitle: '',
    groups: Object.entries({ ...COMMON_GROUPS, ...kind.ownGroups }).map(([name, form]) => ({
      name,
      form,
      show: false
    })),
    stateList: gstUtils.getStateList(),

    openForm(person, mode) {
      asOpened = utilsSvc.clone(person)
      screen.ElementStruct = person
      screen.numberExistMessage = ''
      if (mode === STATE.CREATE) screen.checkPhoneNumber()
      setMode(mode, mode === STATE.CREATE ? `New ${kind.type}` : `Details of ${nameOf(person)}`)
      screen.showBasicDetails()
    },
    closeModal: () => void (screen.ElementStruct = undefined),
    async leaveForm() {
      if (await screen.mayLeaveForm()) screen.closeModal()
    },
    async showEditScreen(isEditing) {
      if (isEditing) setMode(STATE.EDIT, `Editing ${nameOf(asOpened)}`)
      else if (screen.currentState === STATE.EDIT) {
        if (!(await screen.mayLeaveForm())) return
        screen.ElementStruct = utilsSvc.clone(asOpened)
        setMode(STATE.VIEW, `Detail of ${nameOf(asOpened)}`)
      }
      screen.showBasicDetails()
    },
    async mayLeaveForm() {
      if (!screen.ElementStruct || asText(screen.ElementStruct) === asText(asOpened)) return true
      return screen.confirmLoss(CHANGES_WILL_GO, 'Warning')
    },

    toggleGroup({ name, show }) {
      for (const group of screen.groups) group.show = group.name === name && !show
    },
    showBasicDetails() {
      screen.groups.forEach((group, position) => void (group.show = position === 0))
    },
    async withEdits() {
      const person = await overPresent(services, { id: asOpened._id ?? '' }, asOpened, screen.ElementStruct!)
      // They may be stored in another form than the one that every store server takes.
      return screen.dateConvertion(person)
    },
    checkPhoneNumber() {
      const { phone_number, person_id } = screen.ElementStruct ?? {}
      screen.checkIfNumberExists(phone_number, person_id, phone_number ? kind.others() : [])
    },
    fillPanNumber() {
      const person = screen.ElementStruct
      if (person) person.pan_number = (person.gstin_number ?? '').slice(2, 12)
    },
    problemOfGstin(gstin) {
      const owner = gstin ? gstUtils.validateGSTIN(gstin) : ''
      return typeof owner === 'string' ? owner : ''
    },
    validateStateByGSTINStateCode(gstin = '', stateName = '') {
      if (gstin.length < 2 || gstin.length > 15) return false
      const owner = gstUtils.validateGSTIN(gstin.slice(0, 2) + ANY_OWNER)
      return typeof owner === 'object' && owner.state === stateName
    }
  }
  Object.assign(screen, members)
  services.GOBACK.askBeforeLeaving(() => screen.mayLeaveForm())
}
