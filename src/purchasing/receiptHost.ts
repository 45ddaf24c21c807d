import type { PrintedPurchase } from '../printing/printRecords'

/** All that the window "Receivings/receiptReceivings" needs of the screen that opens it. */
export interface PurchaseReceiptHost {
  serverReceiveDataClone: { receiveData?: PrintedPurchase }
  /** A screen whose holder has an open cart shows a stored purchase by this. */
  purchaseReceipt?: PrintedPurchase
  closeReceipt(): void
}
