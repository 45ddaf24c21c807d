import type { Services } from '../../core/services'
import { presentDocument } from '../../store-link/databases/presentData'
import type { CustomerKit } from '../customerControllerCommonSvc'
import type { CustomerDocument } from '../customerRecords'

export interface DeleteCustomerKit {
  /** Asks, then deletes the customer in the form. A customer who owes something can't be deleted. */
  showconfirm(): Promise<void>
}

const IN_DEBT = 'This customer is having credit balance'

export function installDeleteCustomer(screen: CustomerKit, services: Services): void {
  const members: DeleteCustomerKit = {
    async showconfirm() {
      const customer = screen.ElementStruct!
      const { _id = '', person_id, credit_balance } = customer
      if (!person_id) return
      if (!isSettled(credit_balance)) return screen.showErrorPopUp(IN_DEBT, 'Warning')
      if (!(await screen.confirmLoss('Are you sure you want to delete this customer name and details?', 'DELETE')))
        return
      await screen.runAlone(async () => {
        // Since the form was opened, something may have been sold on credit.
        const present = await presentDocument<CustomerDocument>(services, _id)
        if (!isSettled(present.credit_balance)) throw IN_DEBT
        const { message } = await services.customerDataSvc.deleteCustomer({ person_id })
        screen.finish(customer, message)
      })
    }
  }
  Object.assign(screen, members)
}

/** A balance that is not a number, such as null, may mean a debt. So it does not count as settled. */
const isSettled = (balance: unknown) => balance === undefined || (balance !== null && Number(balance) === 0)
