/** The sale in progress on one screen: reading it, showing it, emptying it. */
import type { ChangeModeParams } from '../salesServerApis'
import type { SaleState } from '../serverSale'

export interface SaleKit {
  /** The sale on show. The retail sales screens share one; other screens put their own here after the kit. */
  serverSalesDataClone: SaleState
  changeModeParams: ChangeModeParams
  /** A completed sale is on show, not the sale in progress. */
  isReceiptMode: boolean
  /** The print choice that checkout begins with. */
  tmpObject: { print_after_sale: boolean }
  /** Customer of the completed sale. */
  customerInfo4Loyality: { customer_id: number | string }

  /** Reads the sale in progress from the store server. */
  initSalesCntlr(): Promise<void>
  /** Works out anew what depends on the sale on show. Runs after every answer. */
  initSalesCart(): void
  clearSalesTxnData(): void
  resetWalkInData(): void
  gotoPayment(): void
  openSaleSettings(): void
}
