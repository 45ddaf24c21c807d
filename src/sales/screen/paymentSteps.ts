/** Payments of the sale, and the screen that follows each. */
import type { Services } from '../../core/services'
import type { PaymentParams } from '../../cart/salesServerApis'
import type { SaleAnswer } from '../../cart/serverSale'
import type { SalesScreen } from '../SalesCntrlr'

export interface PaymentSteps {
  /** A payment is on its way: a second press must not pay twice. */
  isPaying: boolean
  /** Cash for what is due. */
  quickPay(): Promise<void>
  choosePaymentType(type: string): void
  callAddPaymentApi(payment: PaymentParams): Promise<void>
  afterPayment2CheckOut(answer: SaleAnswer): Promise<void>
  deletePayment4SalesMAPP(paymentType: string): Promise<void>
  setPrintOfSale(): Promise<void>
}

export function installPaymentSteps(screen: SalesScreen, { salesServerApis }: Services): void {
  const shownSale = () => screen.serverSalesDataClone.salesData

  const members: PaymentSteps = {
    isPaying: false,
    async quickPay() {
      // Pressed with a quantity just typed: what is due changes with it.
      await screen.lineSaved
      if (!screen.isPopupOpen) screen.doQuickSale(screen.paymntAmt.value)
    },
    choosePaymentType(type) {
      // The kit empties the amount: what is due, or was typed, is still to be paid.
      const { amount_tendered } = shownSale()
      screen.vaildatePayment(type)
      shownSale().amount_tendered = amount_tendered
      screen.focusOn('payment')
    },
    async callAddPaymentApi(payment) {
      if (screen.isPaying) return
      screen.isPaying = true
      try {
        await screen.afterPayment2CheckOut(await salesServerApis.addPaymentApi(payment))
      } catch (error) {
        screen.handleError(error)
      } finally {
        screen.isPaying = false
        // A payment that was refused can be mended instead of typed again.
        if (shownSale().amount_due > 0) shownSale().amount_tendered ||= Number(payment.amount_tendered)
      }
    },
    async afterPayment2CheckOut(answer) {
      await screen.syncServerResult(answer)
      if (typeof answer === 'object' && answer.payments_cover_total) screen.goToNextScreeen()
      else screen.focusOn('payment')
    },
    async deletePayment4SalesMAPP(payment_id) {
      try {
        await screen.syncServerResult(await salesServerApis.deletePayment4SalesApi({ payment_id }))
        screen.backToPayments()
      } catch (error) {
        screen.handleError(error)
      }
    },
    async setPrintOfSale() {
      try {
        await salesServerApis.setPrintAfterSaleApi({ sales_print_after_sale: shownSale().print_after_sale })
      } catch (error) {
        shownSale().print_after_sale = !shownSale().print_after_sale
        screen.handleError(error)
      }
    }
  }
  Object.assign(screen, members)
}
