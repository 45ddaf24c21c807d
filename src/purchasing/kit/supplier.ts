/** From whom the goods are, and what the shop owes them already. */
import type { Services } from '../../core/services'
import { creditBindsSupplier, hasCredit, pickSupplier } from '../pickSupplier'
import { shownPurchase, type PurchaseKit } from './purchaseKit'

export interface SupplierOfPurchaseKit {
  /** Without the credit of the purchase under edit. Absent while it is not known. */
  creditUsedAmount?: number
  openSupplierSelect(): void
  /** @unused */
  removeSupplier(): Promise<unknown>
  isPurchaseOnCredit(): boolean
  getPendingPaymentsForSupplier(supplierId: number): Promise<void>
}

export function installSupplier(screen: PurchaseKit, services: Services): void {
  const { appState, paymentsQuerySvc, receivingsServerApis, supplierServerApis } = services
  let creditor: number | undefined

  const members: SupplierOfPurchaseKit = {
    openSupplierSelect: () => pickSupplier(screen, services),
    async removeSupplier() {
      if (screen.isPurchaseOnCredit()) return screen.showAlertPopup('Message', creditBindsSupplier('remove'))
      return screen.changeCart(async () => {
        await supplierServerApis.addSupplier2RecApi({ supplier_id: null })
        return receivingsServerApis.getReceivingsApi()
      })
    },
    isPurchaseOnCredit: () => hasCredit(shownPurchase(screen)),
    async getPendingPaymentsForSupplier(supplierId) {
      if (creditor !== supplierId) screen.creditUsedAmount = undefined
      creditor = supplierId
      const dues = await paymentsQuerySvc.getPendingPaymentsForSupplier(supplierId).catch(() => undefined)
      if (creditor !== supplierId) return
      screen.creditUsedAmount = dues && Math.max(0, (dues.pendingAmount ?? 0) - (appState.editRecvCredit ?? 0))
    }
  }
  Object.assign(screen, members)
}
