/** Parked sales: parking the sale in progress, and taking one up again. */
import type { ModalView } from '../../common/overlays/modalViews'
import type { SaleAnswer } from '../serverSale'
import type { SuspendedSale } from '../salesServerApis'

export interface SuspendKit {
  suspendedSalesList: SuspendedSale[]
  /** The window "Sales/suspendedSales". */
  suspendedSalesModal?: ModalView

  suspendSaleConfirm(): void
  suspendSale(): Promise<void>
  openSuspendedSales(): Promise<void>
  getSuspendedSalesSuccs(sales: SuspendedSale[]): void
  closeSusSales(): void
  confirmUnsuspendSale(saleId: number): void
  unSuspendSale(saleId: number): Promise<void>
  unSuspendSuccs(answer: SaleAnswer): Promise<void>
  confirmDeleteSuspendedSale(saleId: number): void
  deleteSuspendedSale(saleId: number): Promise<void>
}
