/** From "Check Out" or "Quick Pay" to the stored sale. */
import type { Services } from '../../core/services'
import type { CheckoutRecord } from '../../cart/checkoutRecord'
import { SALE_ON_CREDIT, type StoredSale } from '../../cart/serverSale'
import { checkoutRequest, quickSaleRequest } from './saleRequests'
import type { CompletionScreen } from './salesTakeAwayCommonSvc'

export interface CheckoutKit {
  /** Checks what the device can check, then asks. */
  confirmCompleteSale(): void
  /** Both take what the cashier confirmed; in easy process nothing was asked. */
  completeSale(confirmed?: CheckoutRecord): Promise<void>
  quickPayConfirmed(confirmed?: CheckoutRecord): Promise<void>
}

export function installCheckout(screen: CompletionScreen, services: Services): void {
  const { appState, salesServerApis } = services
  const shownSale = () => screen.serverSalesDataClone.salesData

  const isAddressMissing = () => !shownSale().bLocalTax && !appState.sales_address?.state_name

  /** Who buys on credit may not owe more than was bought. */
  function isCreditTooHigh(): boolean {
    const { payments, total } = shownSale()
    return payments.some(
      ({ payment_amount, payment_type }) => payment_type === SALE_ON_CREDIT && payment_amount > total
    )
  }

  async function finish(send: () => Promise<StoredSale | string>): Promise<void> {
    const stored = await screen.completeOnce(send)
    if (stored) await screen.afterCompleteSale(stored)
  }

  const members: CheckoutKit = {
    confirmCompleteSale() {
      if (screen.checkOutFlag) return
      if (isAddressMissing()) {
        return screen.showErrorPopUp(
          'Please fill address detail in address tab and try again. ',
          'Error:Interstate sale'
        )
      }
      screen.checkOutFlag = true
      screen.confirmSalePopup<CheckoutRecord>(
        'Are you sure you want to checkout?',
        'Confirm Checkout',
        sale => screen.completeSale(sale),
        () => screen.cancelCheckout()
      )
    },
    async completeSale(confirmed) {
      if (isCreditTooHigh()) {
        screen.cancelCheckout()
        return screen.showErrorPopUp(
          'Sale on credit should be less or equal to total payable amount',
          'Invalid Payment'
        )
      }
      screen.isReceiptMode = true
      await finish(() => salesServerApis.completeSaleApi(checkoutRequest(screen, services, confirmed)))
    },
    async quickPayConfirmed(confirmed) {
      await finish(() => salesServerApis.quickSaleApi(quickSaleRequest(screen, services, confirmed)))
    }
  }
  Object.assign(screen, members)
}
