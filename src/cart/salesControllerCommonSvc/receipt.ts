/** The receipt after a sale, and where its screen goes from there. */
import type { ModalView } from '../../common/overlays/modalViews'
import type { StoredSale } from '../serverSale'

export interface ReceiptKit {
  /** The sale just completed. */
  recipteDataAfterSales?: StoredSale
  receiptModal?: ModalView
  bReceiptOpen: boolean
  isShowContent: boolean

  showReceipt(sale: StoredSale): void
  createReceiptModalInstance(): Promise<void>
  closeReceipt(): void
  /** Prints the receipt, or the kitchen's, on a phone. */
  printReciptFromPhone(isKot?: boolean): void
}
