/** Other screens send the user here to pick a customer. */
import type { Services } from '../../core/services'
import type { ListedPerson } from '../../people/personDirectory'
import type { CustomerDocument } from '../customerRecords'
import type { CustomersScreen } from '../CustomersCntrlr'
import { NOT_READABLE } from '../form/customerForm'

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

export function installCustomerPicks(screen: CustomersScreen, { customerDataSvc, pickers }: Services): void {
  const pick = pickers.current('app.customers')

  async function readCustomer({ _id }: ListedPerson): Promise<CustomerDocument> {
    const customer = await customerDataSvc.getFullCustomerDoc(_id)
    if (!customer.person_id) throw NOT_READABLE
    return customer as CustomerDocument
  }

  screen.pickText = pick?.text
  screen.chooseCustomer = customer =>
    pick ? screen.runAlone(async () => pick.choose(await readCustomer(customer))) : screen.showCustomerDetails(customer)
}
