import type { Services } from '../../core/services'
import { presentDocument } from '../../store-link/databases/presentData'
import type { SupplierKit } from '../supplierControllerCommonSvc'
import type { SupplierDocument } from '../supplierRecords'

export interface DeleteSupplierKit {
  /** Asks, then deletes the supplier in the form. A supplier to whom the shop owes something can't be deleted. */
  confirmSupplierDelete(): Promise<void>
}

const QUESTION = 'Are you sure you want to delete this Supplier name and details?'
const IN_DEBT = 'This supplier is having credit balance'

export function installDeleteSupplier(screen: SupplierKit, services: Services): void {
  screen.confirmSupplierDelete = async () => {
    const supplier = screen.ElementStruct
    if (!supplier?.person_id) return
    const { _id = '', person_id } = supplier
    if (!isSettled(supplier)) return screen.showErrorPopUp(IN_DEBT, 'Warning')
    if (!(await screen.confirmLoss(QUESTION, 'DELETE'))) return
    await screen.runAlone(async () => {
      // Since the form was opened, something may have been bought on credit.
      if (!isSettled(await presentDocument<SupplierDocument>(services, _id))) throw IN_DEBT
      const answer = await services.supplierDataSvc.deleteSupplier({ person_id })
      if (answer !== 'OK') throw refusalIn(answer)
      screen.finishSupplier(supplier, 'Successfully Deleted Supplier')
    })
  }
}

const isSettled = ({ credit_balance = 0 }: Pick<SupplierDocument, 'credit_balance'>) => Number(credit_balance) === 0

const refusalIn = (answer: unknown) =>
  (answer as { error?: unknown } | null)?.error || answer || 'The store server did not delete the supplier.'
