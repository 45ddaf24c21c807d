import type { Services } from '../../core/services'
import type { CheckoutRecord } from '../../cart/checkoutRecord'
import type { SalesScreen } from '../SalesCntrlr'

export interface CheckoutEntries {
  /** Keeps what was typed over a step back, and over the next answer of the store server. */
  enterDetail(detail: Pick<CheckoutRecord, 'comment' | 'print_after_sale' | 'saleDateTime'>): void
}

export function installCheckoutEntries(screen: SalesScreen, { salesDataSvc }: Services): void {
  screen.enterDetail = detail => {
    Object.assign(screen.tmpInvoiceCustomerDetails, detail)
    Object.assign(salesDataSvc.custTempInfoObj.getCusTempinfo(), detail)
  }
}
