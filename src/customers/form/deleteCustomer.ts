import type { Services } from '../../core/services'
import type { CustomerKit } from '../customerControllerCommonSvc'

export interface DeleteCustomerKit {
  /** Asks, then deletes the customer in the form. A customer who owes something can't be deleted. */
  showconfirm(): Promise<void>
}

export function installDeleteCustomer(screen: CustomerKit, { customerDataSvc }: Services): void {
  const members: DeleteCustomerKit = {
    async showconfirm() {
      const customer = screen.ElementStruct!
      const { person_id, credit_balance } = customer
      if (!person_id) return
      if (!isSettled(credit_balance)) return screen.showErrorPopUp('This customer is having credit balance', 'Warning')
      if (!(await screen.confirmLoss('Are you sure you want to delete this customer name and details?', 'DELETE')))
        return
      await screen.runAlone(async () => {
        const { message } = await customerDataSvc.deleteCustomer({ person_id })
        screen.finish(customer, message)
      })
    }
  }
  Object.assign(screen, members)
}

/** A balance that is not a number, such as null, may mean a debt. So it does not count as settled. */
const isSettled = (balance: unknown) => balance === undefined || (balance !== null && Number(balance) === 0)
