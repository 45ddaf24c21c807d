/** From "Check Out" or "Quick Pay" to the stored sale. */
import type { Services } from '../../core/services'
import type { CheckoutRecord } from '../../cart/checkoutRecord'
import { takeTimeOfCompletion } from '../../cart/salesControllerCommonSvc/checkoutDetails'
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

type Completion = () => Promise<StoredSale | string>

export function installCheckout(screen: CompletionScreen, services: Services): void {
  const { salesServerApis } = services

  const members: CheckoutKit = {
    confirmCompleteSale() {
      if (!beginCheckout(screen, services)) return
      screen.confirmSalePopup<CheckoutRecord>(
        'Are you sure you want to checkout?',
        'Confirm Checkout',
        sale => screen.completeSale(sale),
        () => screen.cancelCheckout()
      )
    },
    completeSale: confirmed =>
      checkOut(screen, () => salesServerApis.completeSaleApi(checkoutRequest(screen, services, confirmed))),
    quickPayConfirmed: confirmed =>
      finish(screen, () => salesServerApis.quickSaleApi(quickSaleRequest(screen, services, confirmed)))
  }
  Object.assign(screen, members)
}

/** Locks the button, and shows the time that the sale gets. False for a second press, and for a sale that lacks its address. */
export function beginCheckout(screen: CompletionScreen, services: Services): boolean {
  if (screen.checkOutFlag || screen.elementAddCall || !hasDispatchState(screen, services)) return false
  screen.checkOutFlag = true
  takeTimeOfCompletion(screen, services)
  return true
}

/** Tells what an interstate sale lacks. */
export function hasDispatchState(screen: CompletionScreen, { appState }: Services): boolean {
  if (screen.serverSalesDataClone.salesData.bLocalTax || appState.sales_address?.state_name) return true
  screen.showErrorPopUp('Please fill address detail in address tab and try again. ', 'Error:Interstate sale')
  return false
}

export async function checkOut(screen: CompletionScreen, send: Completion): Promise<void> {
  if (isCreditTooHigh(screen)) {
    screen.cancelCheckout()
    return screen.showErrorPopUp('Sale on credit should be less or equal to total payable amount', 'Invalid Payment')
  }
  screen.isReceiptMode = true
  await finish(screen, send)
}

/** Who buys on credit may not owe more than was bought. */
function isCreditTooHigh(screen: CompletionScreen): boolean {
  const { payments, total } = screen.serverSalesDataClone.salesData
  return payments.some(({ payment_amount, payment_type }) => payment_type === SALE_ON_CREDIT && payment_amount > total)
}

async function finish(screen: CompletionScreen, send: Completion): Promise<void> {
  let stored: StoredSale | undefined
  await screen.runAlone(async () => (stored = await screen.completeOnce(send)))
  // Outside the guard: a slow printer must not lock the receipt's buttons.
  if (stored) await screen.afterCompleteSale(stored)
}
