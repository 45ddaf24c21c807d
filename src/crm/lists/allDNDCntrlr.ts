/** The numbers that must not be disturbed, each with the customer who has it. */
import { computed } from 'vue'
import type { Services } from '../../core/services'
import type { ShortPerson } from '../../people/personDocument'
import { installCrmKit, type CrmKit } from '../crmKit'
import { currentDndList } from './currentDndList'
import { installRowLimit, type RowLimit } from './rowLimit'

export interface DndRow {
  number: string
  customer: string
}

export interface DndScreen extends CrmKit, RowLimit {
  readonly rows: readonly DndRow[]
}

/** Such a number begins with its country's two digits. */
const LENGTH_WITH_PREFIX = 12

export function allDNDCntrlr(screen: DndScreen, services: Services): void {
  installCrmKit(screen, services)
  installRowLimit(screen)
  const rows = computed(() => {
    const owners = byPhoneNumber(services.customerDataSvc.getAllCustomers())
    const numbers = currentDndList(services.campaignSvc.getCrmDNDArr())?.numberArr ?? []
    return numbers.map(number => {
      const owner = owners.get(number.length === LENGTH_WITH_PREFIX ? number.slice(2) : number)
      return { number, customer: owner?.first_name ?? '' }
    })
  })
  Object.assign(screen, { rows })
}

/** Of two with one number, the one whose id comes first. */
function byPhoneNumber(customers: readonly ShortPerson[]): Map<string | undefined, ShortPerson> {
  const owners = new Map<string | undefined, ShortPerson>()
  for (const customer of customers) {
    const other = owners.get(customer.phone_number)
    if (!other || customer._id < other._id) owners.set(customer.phone_number, customer)
  }
  return owners
}
