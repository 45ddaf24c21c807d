/** Other screens send the user here to pick a customer. */
import type { Services } from '../../core/services'
import type { ListedPerson } from '../../people/personDirectory'
import type { CustomerDocument } from '../customerRecords'
import type { CustomersScreen } from '../CustomersCntrlr'
import { readCustomer } from '../form/customerForm'

declare module '../../common/navigation/pickers' {
  interface Pickable {
    'app.customers': CustomerDocument
  }
}

export interface CustomerPicksKit {
  /** On the button that picks; none while the user only looks. */
  pickText?: string
  /** For a tap or Enter. Picks the customer when another screen waits for one, or else opens the record. */
  chooseCustomer(customer: ListedPerson): Promise<void>
}

export function installCustomerPicks(screen: CustomersScreen, services: Services): void {
  const pick = services.pickers.current('app.customers')
  screen.pickText = pick?.text
  screen.chooseCustomer = customer =>
    pick
      ? screen.runAlone(async () => pick.choose(await readCustomer(services, customer)))
      : screen.showCustomerDetails(customer)
}
