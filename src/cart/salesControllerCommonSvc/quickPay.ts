/** A cash sale in two presses, and the way back from a checkout that was not confirmed. */
import { moneyRounding } from '../../common/numbers/rounding'
import type { Services } from '../../core/services'
import type { CheckoutRecord } from '../checkoutRecord'
import { needsCheckout } from './checkoutDetails'
import type { CartScreen } from './salesCartKit'

export interface QuickPayKit {
  /** The amount that the quick cash sale takes. */
  tenderedAmt?: number
  /** True from the question of "Check Out" until the next sale begins. The button is locked meanwhile. */
  checkOutFlag: boolean

  doQuickSale(amount: number): void
  /** Unlocks the checkout after a "No" and after a refusal, so that the cashier can try again. */
  cancelCheckout(): void
}

export function installQuickPay(screen: CartScreen, services: Services): void {
  function question(amount: number): string {
    const { money } = services.displayFilters
    const { payments_total } = screen.serverSalesDataClone.salesData
    const paid = payments_total ? `\n${money(payments_total)} is paid already.` : ''
    return `Confirm quick payment of ${money(amount)} in Cash${paid}`
  }

  async function payAndCheckOut(): Promise<void> {
    const payment = { payment_type: 'Cash', amount_tendered: screen.tenderedAmt ?? 0 }
    let isPaid = false
    await screen.runAlone(async () => (isPaid = await screen.payOnce(payment)))
    if (isPaid) await screen.completeSale?.()
    else screen.cancelCheckout()
  }

  const members: QuickPayKit = {
    checkOutFlag: false,

    doQuickSale(amount) {
      if (screen.isPopupOpen || screen.elementAddCall) return
      Object.assign(screen, { isReceiptMode: true, tenderedAmt: moneyRounding(services)(amount) })
      const pay = (sale?: CheckoutRecord) =>
        needsCheckout(screen) ? payAndCheckOut() : screen.quickPayConfirmed?.(sale)
      screen.confirmSalePopup(question(amount), 'Confirmation', pay, () => screen.cancelCheckout())
    },
    cancelCheckout() {
      Object.assign(screen, { isPopupOpen: false, checkOutFlag: false, isReceiptMode: false })
      screen.focusOn('quickPay', 'payment')
    }
  }
  Object.assign(screen, members)
}
