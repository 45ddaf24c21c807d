/** What the view "Common/receipt" needs of the screen that opens it. */
import type { ReceiptKit } from './receiptCommon'
import type { FuelSale, ReceiptSale } from './receiptSale'

/** Screens put the sale here, then run `receiptCommonFunc`, then open the view. */
export interface ShowsSale {
  serverSalesDataClone?: { salesData?: ReceiptSale }
  /** Takes its place on screens whose cart goes on while the receipt is open. */
  receiptSale?: ReceiptSale
}

export const saleOfReceipt = (screen: ShowsSale): ReceiptSale | undefined =>
  screen.receiptSale ?? screen.serverSalesDataClone?.salesData

export interface ReceiptHost extends ShowsSale, Partial<ReceiptKit> {
  closeReceipt(): void
  /** Without it the view prints by itself. */
  printReciptFromPhone?(): void
  fuelData?: FuelSale
  /** Drawn for a printer only: no small screen has to hold it. */
  isPrintPage?: boolean
}
