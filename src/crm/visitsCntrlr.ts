/** The visit book: who came on which day, and for how much. */
import { computed, shallowRef } from 'vue'
import { changesOf } from '../common/asText'
import { CHANGES_WILL_GO } from '../common/screenKit/popupKit'
import type { Services } from '../core/services'
import type { CustomerDocument } from '../customers/customerRecords'
import { overPresent } from '../store-link/databases/presentData'
import { creation, installCrmKit, type CrmKit } from './crmKit'
import type { Visit, VisitFields } from './crmRecords'
import { installCustomerChoice, type CustomerChoice } from './customerChoice'
import { startOfDay } from '../common/numbers/dates'
import { atTimeOf, dayAfter, isWithin } from './days'
import { ROWS_A_LOAD } from './lists/rowLimit'

/**
 * While a stored visit is corrected, `create` and `confirmEdit` run the same saving step; what is
 * sent depends on whether a visit was opened, not on which of the two was called.
 */
interface VisitForm {
  /** While a stored visit is corrected, a copy with all its fields. */
  visit: VisitFields & { isEdit?: boolean }
  /** Keeps a time of day: at midnight the visit would be found under the day before too. */
  setDay(day?: Date): void
  create(): Promise<void>
  edit(visit: Visit): Promise<void>
  confirmEdit(): Promise<void>
  cancel(): void
  /** The loyalty points of the customers who were chosen through `addLytPnts`. */
  lytPnts: number
  /** @unused */
  addLytPnts(customer: CustomerDocument): void
  customerLimit: number
  load30MoreCus(): void
}

interface VisitHistory {
  readonly visits: readonly Visit[]
  /**
   * Choosing dates changes nothing in the list until `filter` is called, and that needs both of
   * them.
   */
  days: { startDate?: Date; endDate?: Date }
  filter(): void
  clear(): void
  delete(visit: Visit): Promise<void>
  visitLimit: number
  load30MoreVisit(): void
}

export interface VisitsScreen extends CrmKit, CustomerChoice, VisitForm, VisitHistory {}

/**
 * The two kits come first, because setting up the form at once calls `choose` and reads
 * `chosenIds`. The customers are read without waiting, so the form can be used meanwhile.
 */
export function visitsCntrlr(screen: VisitsScreen, services: Services): void {
  installCrmKit(screen, services)
  installCustomerChoice(screen, services)
  installForm(screen, services)
  installHistory(screen, services)
  void screen.readCustomers()
}

function installForm(screen: VisitsScreen, services: Services): void {
  const { campaignServerApis, campaignSvc } = services
  let opened: Visit | undefined
  // The chosen customers count as typed input too, beside the fields of the visit.
  const typed = changesOf(() => [screen.visit, [...screen.chosenIds]])
  // Noting comes last: the state just put into the form is the one that later changes are measured
  // against.
  function open(visit: VisitForm['visit'], customers: readonly { _id: string }[] = []): void {
    screen.visit = visit
    screen.choose(customers)
    typed.note()
  }

  async function save(success: string): Promise<void> {
    // The customers are sent in the order of the list, not in the order of choosing. The first of
    // them matters below, where a stored visit is compared with the sent one.
    const chosen = screen.customersListTemp.filter(({ _id }) => screen.chosenIds.has(_id))
    if (chosen.length === 0) return screen.showPopUp('Please select the customers', 'No customers selected')
    // The flag belongs to the form and is not sent.
    const { isEdit, ...fields } = screen.visit
    const customers = chosen.map(({ _id, first_name }) => ({ _id, name: first_name }))
    const edited: VisitFields = { ...fields, customers }
    const isLikeSent = (stored: Visit) => stored.customers?.[0]?._id === customers[0]._id
    await screen.send({
      creates: isEdit ? undefined : creation('The visit', campaignSvc.getAllVisits, isLikeSent),
      // A correction passes on the visit as it was opened and as it is now; a new visit goes out
      // as it was typed.
      call: async () =>
        campaignServerApis.visitApi(opened ? await overPresent(services, { id: opened._id }, opened, edited) : edited),
      accepted() {
        screen.cancel()
        screen.showPopUp(success, 'Success')
      }
    })
  }

  const members: VisitForm = {
    visit: {},
    // A newly picked day takes over the time already in the form, or the present time when there
    // is none. Without a day the date becomes null.
    setDay: day => void (screen.visit.date = day ? atTimeOf(day, new Date(screen.visit.date ?? Date.now())) : null),
    create: () => save('Visit added!'),
    async edit(visit) {
      if (typed.isChanged() && !(await screen.confirmLoss(CHANGES_WILL_GO, 'Warning'))) return
      // The form gets a copy, so that `opened` keeps the field values from before the correction.
      open({ ...visit, isEdit: true }, visit.customers)
      opened = visit
    },
    confirmEdit: () => save('Visit updated!'),
    cancel() {
      screen.lytPnts = 0
      open({ date: new Date() })
      opened = undefined
    },
    lytPnts: 0,
    addLytPnts(customer) {
      screen.toggleCustomer(customer)
      screen.lytPnts += (screen.chosenIds.has(customer._id) ? 1 : -1) * (Number(customer.loyaltyPnts) || 0)
    },
    customerLimit: ROWS_A_LOAD,
    load30MoreCus: () => void (screen.customerLimit += ROWS_A_LOAD)
  }
  Object.assign(screen, members)
  // This must follow the assignment, which would otherwise replace today's date with an empty
  // visit.
  screen.cancel()
  screen.keepUnsaved(typed.isChanged)
}

function installHistory(screen: VisitsScreen, { campaignServerApis, campaignSvc }: Services): void {
  /** The filter settles which visits are listed; their rows still show what is stored. */
  const filteredIds = shallowRef<Set<string>>()
  // No set means no filter, while an empty set lists nothing. A visit that arrives after filtering
  // stays out until the filter is applied again.
  const visits = computed(() => campaignSvc.getAllVisits().filter(({ _id }) => filteredIds.value?.has(_id) ?? true))

  const members: Omit<VisitHistory, 'visits'> = {
    days: {},
    filter() {
      const { startDate, endDate } = screen.days
      if (!startDate || !endDate) return screen.showPopUp('Please select both dates', 'Warning')
      const [from, to] = [startOfDay(startDate), dayAfter(endDate, { days: 1 })]
      // A missing date becomes NaN, which lies in no range. When the dates are reversed, the first
      // check fails for all visits and the list is empty.
      const isInRange = ({ date }: Visit) => from < to && isWithin(+new Date(date ?? NaN), from, to)
      filteredIds.value = new Set(campaignSvc.getAllVisits().flatMap(visit => (isInRange(visit) ? visit._id : [])))
    },
    clear() {
      screen.days = {}
      filteredIds.value = undefined
    },
    delete: visit => screen.showConfirm(() => remove(visit), 'DELETE'),
    visitLimit: ROWS_A_LOAD,
    load30MoreVisit: () => void (screen.visitLimit += ROWS_A_LOAD)
  }
  Object.assign(screen, members, { visits })

  function remove(visit: Visit): Promise<void> {
    return screen.send({
      // Deleting sends the whole visit again with a mark, by the same call that creates and
      // corrects.
      call: () => campaignServerApis.visitApi({ ...visit, deleted: '1' }),
      accepted() {
        filteredIds.value = undefined
        screen.showPopUp('Visit deleted!', 'Success')
      }
    })
  }
}
