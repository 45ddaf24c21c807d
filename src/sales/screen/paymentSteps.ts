/** Payments of the sale, and the screen that follows each. */
import type { Services } from '../../core/services'
import type { PaymentParams } from '../../cart/salesServerApis'
import { presetType } from '../../cart/salesControllerCommonSvc/payments'
import { showAnswer } from '../../cart/salesControllerCommonSvc/showAnswer'
import { hasDispatchState } from '../completion/checkout'
import type { SalesScreen } from '../SalesCntrlr'

export interface PaymentSteps {
  /** Pays what is due in cash. */
  quickPay(): void
  choosePaymentType(type: string): void
  callAddPaymentApi(payment: PaymentParams): Promise<void>
  afterPayment2CheckOut(): void
  deletePayment4SalesMAPP(paymentType: string): Promise<void>
  setPrintOfSale(): Promise<void>
}

export function installPaymentSteps(screen: SalesScreen, services: Services): void {
  const { salesServerApis } = services
  const shownSale = () => screen.serverSalesDataClone.salesData

  const members: PaymentSteps = {
    quickPay() {
      if (hasDispatchState(screen, services)) screen.doQuickSale(screen.paymntAmt.value)
    },
    choosePaymentType(type) {
      // The kit empties the amount: what is due, or was typed, is still to be paid.
      const { amount_tendered } = shownSale()
      screen.vaildatePayment(type)
      shownSale().amount_tendered = amount_tendered
      screen.focusOn('payment')
    },
    callAddPaymentApi: payment =>
      screen.runAlone(async () => {
        if (await screen.payOnce(payment)) screen.afterPayment2CheckOut()
        else screen.focusOn('payment')
      }),
    afterPayment2CheckOut() {
      const { payment_options, payments, payments_cover_total } = shownSale()
      if (payments_cover_total) return screen.goToNextScreeen()
      screen.payment_type = presetType(payment_options, payments, '')
      screen.focusOn('payment')
    },
    deletePayment4SalesMAPP: payment_id =>
      screen.runAlone(async () => {
        const isCancelled = await showAnswer(screen, () => salesServerApis.deletePayment4SalesApi({ payment_id }))
        if (isCancelled) screen.backToPayments()
      }),
    async setPrintOfSale() {
      const { print_after_sale } = shownSale()
      // The checkout sends it once more, and a store server may go by that.
      screen.enterDetail({ print_after_sale })
      try {
        await salesServerApis.setPrintAfterSaleApi({ sales_print_after_sale: print_after_sale })
      } catch (error) {
        shownSale().print_after_sale = !print_after_sale
        screen.enterDetail({ print_after_sale: !print_after_sale })
        screen.handleError(error)
      }
    }
  }
  Object.assign(screen, members)
}
