/** All customers, read when the screen opens, and which of them are chosen. */
import { markRaw } from 'vue'
import type { Services } from '../core/services'
import type { CustomerDocument } from '../customers/customerRecords'
import type { CrmKit } from './crmKit'

export interface CustomerChoice {
  /** In the order of their ids. It does not follow later changes. */
  customersListTemp: readonly CustomerDocument[]
  isReadingCustomers: boolean
  /** False when it fails, and shows why. */
  readCustomers(): Promise<boolean>
  /** Replaced at each change: thousands of reactive entries would be slow to set. */
  chosenIds: ReadonlySet<string>
  choose(customers: readonly { _id: string }[]): void
  toggleCustomer(customer: CustomerDocument): void
}

export function installCustomerChoice(screen: CustomerChoice & CrmKit, { customerDataSvc }: Services): void {
  const members: CustomerChoice = {
    customersListTemp: [],
    isReadingCustomers: false,
    async readCustomers() {
      screen.isReadingCustomers = true
      try {
        screen.customersListTemp = markRaw(await customerDataSvc.getCustomersWithCallBack())
        return true
      } catch (error) {
        screen.handleError(error)
        return false
      } finally {
        screen.isReadingCustomers = false
      }
    },
    chosenIds: markRaw(new Set()),
    choose: customers => void (screen.chosenIds = markRaw(new Set(customers.map(({ _id }) => _id)))),
    toggleCustomer({ _id }) {
      const ids = new Set(screen.chosenIds)
      if (!ids.delete(_id)) ids.add(_id)
      screen.chosenIds = markRaw(ids)
    }
  }
  Object.assign(screen, members)
}
