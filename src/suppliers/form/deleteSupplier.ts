import type { Services } from '../../core/services'
import type { SupplierKit } from '../supplierControllerCommonSvc'

export interface DeleteSupplierKit {
  /** Asks, then deletes the supplier in the form. A supplier to whom the shop owes something can't be deleted. */
  confirmSupplierDelete(): Promise<void>
}

const QUESTION = 'Are you sure you want to delete this Supplier name and details?'

export function installDeleteSupplier(screen: SupplierKit, { supplierDataSvc }: Services): void {
  screen.confirmSupplierDelete = async () => {
    const supplier = screen.ElementStruct
    if (!supplier?.person_id) return
    const { person_id, credit_balance = 0 } = supplier
    if (Number(credit_balance) !== 0) return screen.showErrorPopUp('This supplier is having credit balance', 'Warning')
    if (!(await screen.confirmLoss(QUESTION, 'DELETE'))) return
    await screen.runAlone(async () => {
      const answer = await supplierDataSvc.deleteSupplier({ person_id })
      if (answer !== 'OK') throw refusalIn(answer)
      screen.finishSupplier(supplier, 'Successfully Deleted Supplier')
    })
  }
}

const refusalIn = (answer: unknown) =>
  (answer as { error?: unknown } | null)?.error || answer || 'The store server did not delete the supplier.'
