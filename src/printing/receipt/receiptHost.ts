/** What the view "Common/receipt" needs of the screen that opens it. */
import type { ReceiptKit } from './receiptCommon'
import type { FuelSale, ReceiptSale } from './receiptSale'

/** Screens put the sale here, then run `receiptCommonFunc`, then open the view. */
export interface ShowsSale {
  serverSalesDataClone?: { salesData?: ReceiptSale }
}

export interface ReceiptHost extends ShowsSale, Partial<ReceiptKit> {
  closeReceipt(): void
  /** Without it the view prints by itself. */
  printReciptFromPhone?(): void
  fuelData?: FuelSale
}
