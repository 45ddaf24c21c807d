/** Opens the form for a new customer or a stored one, and saves what is in it. */
import type { Services } from '../../core/services'
import { arrivalOf, writeOnce } from '../../common/writeOnce'
import { fullName } from '../../people/fullName'
import type { ListedPerson } from '../../people/personDirectory'
import { isEmail } from '../../common/isEmail'
import { STATE, type PersonForm } from '../../people/personForm'
import { textOfNobody } from '../../people/personSearch'
import type { CustomerKit } from '../customerControllerCommonSvc'
import type { CustomerDocument, CustomerRecord } from '../customerRecords'
import type { SavedCustomer } from '../customersServerApis'
import { customerFromSearch } from './customerFromSearch'
import { fillFromMarketplace } from './marketplaceCustomer'
import { sendWelcomeSms } from './welcomeSms'

export interface CustomerFormKit extends PersonForm<CustomerRecord> {
  /** The form begins with what was typed to find the customer, when it finds nobody. */
  openModal(typed?: string): Promise<void>
  showCustomerDetails(customer: { _id: string }): Promise<void>
  /** Saves what is in the form. */
  doAction(): Promise<void>
  /** A screen that has something to do once a new customer is stored. */
  afterCreation?(customer: CustomerRecord): void
}

export function installCustomerForm(screen: CustomerKit, services: Services): void {
  const { customerDataSvc, utilsSvc } = services

  const members: Pick<CustomerFormKit, 'openModal' | 'showCustomerDetails' | 'doAction'> = {
    async openModal(typed = '') {
      if (!(await screen.mayLeaveForm())) return
      // The blank record comes from the configuration, so the form gets a clone and editing cannot
      // alter the original. Later spreads win: the typed text "anna lee", if it finds nobody,
      // replaces the blank names with Anna and Lee.
      const blank = (await customerDataSvc.getCustomerElementJson())?.CustStructur
      screen.openForm(
        {
          ...utilsSvc.clone(blank ?? {}),
          gender: '0',
          tags: [],
          ...customerFromSearch(textOfNobody(customerDataSvc.getAllCustomers(), typed))
        },
        STATE.CREATE
      )
    },
    async showCustomerDetails(listed) {
      if (!(await screen.mayLeaveForm())) return
      try {
        const customer = await readCustomer(services, listed)
        screen.openForm({ ...customer, tags: customer.tags ?? [] }, STATE.VIEW)
      } catch (error) {
        screen.handleError(error)
      }
    },
    doAction: () => screen.runAlone(save)
  }
  Object.assign(screen, members)

  async function save(): Promise<void> {
    const customer = screen.ElementStruct
    if (!customer || screen.isDisabled) return
    // Read before the first await, so the later branches do not depend on the state the screen has
    // by then.
    const isNew = screen.currentState === STATE.CREATE
    // Runs before the checks and the phone comparison below, because it may put the marketplace
    // number into an empty phone_number. It changes the form's record itself and throws when no
    // name can be found.
    fillFromMarketplace(customer)
    if (!(await mayBeSaved(customer))) return
    // A tag left in the box is saved too. The test comes first because addTag() would show a popup
    // for a tag the customer already has; blank text adds nothing.
    if (!customer.tags?.includes(screen.tempTag.value.trim())) screen.addTag(screen.tempTag.value)
    customer.bOtpVerified = screen.isPhoneVerified(customer)
    const { message, data, error } = await (isNew ? create(customer) : update())
    // Success is judged by `message` alone. Without one, save() ends here, so the form is not
    // finished and no greeting is sent.
    if (!message) return screen.resposePopup(error ?? 'The store server did not save the customer.')
    screen.finish(customer, message)
    if (!isNew) return
    screen.afterCreation?.(customer)
    // The next customer needn't wait for it.
    void sendWelcomeSms(screen, services, customer.phone_number, data)
  }

  const update = async () => customerDataSvc.updateCustomer(await screen.withEdits())

  /** An update that is sent again does no harm; a second creation makes a second customer. */
  function create(customer: CustomerRecord): Promise<SavedCustomer> {
    const namesakes = () => customerDataSvc.getAllCustomers().filter(listed => isNamesake(listed, customer))
    // Must be counted before sending. With two namesakes already listed, countBefore is 2 and
    // namesakes()[2] stays undefined until a third arrives, which check() takes as proof that this
    // customer was stored.
    const countBefore = namesakes().length
    return writeOnce(services, {
      what: 'The customer',
      send: () => customerDataSvc.createCustomer(customer),
      async check() {
        await arrivalOf(() => namesakes()[countBefore])
        // Shaped like a server reply: `message` lets save() go on as after a success, and `name`
        // fills the welcome text.
        return { message: 'The customer is stored', data: { name: fullName(customer) } }
      }
    })
  }

  // Bad input is thrown as text, whereas a marketplace number that is taken shows its own popup
  // and gives false.
  async function mayBeSaved({ email, gstin_number, quorvId, person_id }: CustomerRecord): Promise<boolean> {
    const problem = email && !isEmail(email) ? 'email format is not correct' : screen.problemOfGstin(gstin_number)
    if (problem) throw problem
    const owner = await customerDataSvc.getCustomerByQuorvNumber(quorvId)
    // Compared as text, since an id may be a number or ''. Customer 17 may keep their own number;
    // a new customer, with '' or no id, differs from any owner.
    const isTaken = owner !== undefined && String(owner.person_id) !== String(person_id)
    if (isTaken)
      screen.showErrorPopUp(`Customer with Quorv Number ${quorvId} already exists.`, 'Duplicate Quorv Number')
    return !isTaken
  }
}

/**
 * A missing phone number counts as '', so two customers without one match by name alone.
 */
const isNamesake = (listed: ListedPerson, typed: CustomerRecord) =>
  fullName(listed) === fullName(typed) && (listed.phone_number ?? '') === (typed.phone_number ?? '')

/** Throws what to tell the user when the document has not come yet. */
export async function readCustomer({ customerDataSvc }: Services, { _id }: { _id: string }): Promise<CustomerDocument> {
  const customer = await customerDataSvc.getFullCustomerDoc(_id)
  if (!customer.person_id) throw 'This customer can’t be read on this device yet. Please try again in a moment.'
  return customer as CustomerDocument
}
