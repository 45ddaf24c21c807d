/** A cash sale in two presses, and the way back from a checkout that was not confirmed. */
import type { Services } from '../../core/services'
import { withDecimals } from '../../common/numbers/decimals'
import type { CheckoutRecord } from '../checkoutRecord'
import type { CartScreen } from './salesCartKit'

export interface QuickPayKit {
  /** The amount that the quick cash sale takes. */
  tenderedAmt?: number
  /** A quick sale is being asked about or on its way: its button must not start another. */
  isQuickPayDisabled: boolean
  /** The same for "Check Out". */
  checkOutFlag: boolean

  doQuickSale(amount: number): void
  /** After a refusal too: the cashier can try again. */
  cancelCheckout(): void
}

export function installQuickPay(screen: CartScreen, services: Services): void {
  function question(amount: number): string {
    const { money } = services.displayFilters
    const { payments_total } = screen.serverSalesDataClone.salesData
    const rest = payments_total ? ` of ${money(amount)}\n${money(payments_total)} is paid already.` : ''
    return `Confirm quick payment${rest}`
  }

  const members: QuickPayKit = {
    isQuickPayDisabled: false,
    checkOutFlag: false,

    doQuickSale(amount) {
      if (screen.isQuickPayDisabled) return
      const digits = services.appState.mergedConfigurationsData?.numberFormat?.decimalDigits
      Object.assign(screen, {
        isQuickPayDisabled: true,
        isReceiptMode: true,
        tenderedAmt: Number(withDecimals(amount, digits))
      })
      const pay = async (sale?: CheckoutRecord) => {
        await screen.quickPayConfirmed?.(sale)
        screen.isQuickPayDisabled = false
      }
      screen.confirmSalePopup(question(amount), 'Confirmation', pay, () => screen.cancelCheckout())
    },
    cancelCheckout() {
      Object.assign(screen, {
        isPopupOpen: false,
        checkOutFlag: false,
        isQuickPayDisabled: false,
        isReceiptMode: false
      })
      screen.focusOn('quickPay', 'payment')
    }
  }
  Object.assign(screen, members)
}
