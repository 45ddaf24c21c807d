/** The customers that match what is typed, ten at a time. */
import { computed, ref } from 'vue'
import type { Services } from '../../core/services'
import type { ListedPerson } from '../../people/personDirectory'
import { findPersons } from '../../people/personSearch'
import type { CustomersScreen } from '../CustomersCntrlr'

export interface CustomerListKit {
  search: string
  /** All that match, the best first. */
  foundCustomers(): readonly ListedPerson[]
  /** Those on show. */
  customersList(): readonly ListedPerson[]
  moreLabel(): string
  showAllCustomer(search?: string): void
  /** Shows the next ones. */
  getCustomer(): void
}

const SHOWN_AT_ONCE = 10

export function installCustomerList(screen: CustomersScreen, { customerDataSvc }: Services): void {
  /**
   * To pick a customer, people look for a name, so the list is then sorted by name. Otherwise it has the order in which
   * the customers were entered.
   */
  const everybody = computed(() => {
    const customers = [...customerDataSvc.getAllCustomers()]
    return screen.pickText ? customers.sort(byName) : customers
  })
  const found = computed(() => findPersons(everybody.value, screen.search))
  const shownCount = ref(SHOWN_AT_ONCE)

  const members: CustomerListKit = {
    search: '',
    foundCustomers: () => found.value,
    customersList: () => found.value.slice(0, shownCount.value),
    moreLabel: () => (found.value.length < shownCount.value ? "That's it" : 'Show more'),
    showAllCustomer(search = '') {
      screen.search = search
      shownCount.value = SHOWN_AT_ONCE
    },
    getCustomer: () => void (shownCount.value += SHOWN_AT_ONCE)
  }
  Object.assign(screen, members)
}

/** The search text begins with the name, in lower case. */
const byName = (one: ListedPerson, other: ListedPerson) => (one.searchText < other.searchText ? -1 : 1)
