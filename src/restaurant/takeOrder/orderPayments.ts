/** The payments of the bill, and the steps to its checkout. */
import type { Services } from '../../core/services'
import { showAnswer } from '../../cart/salesControllerCommonSvc/showAnswer'
import type { PaymentParams } from '../../cart/salesServerApis'
import { confirmOnce } from '../screenParts'
import type { TakeOrderScreen } from './TakeOrderCntrlr'

export interface OrderPayments {
  /** The last amount that was no gift card's. */
  payedByCash?: number

  gotoPayments(): void
  callAddPaymentApi(payment: PaymentParams): Promise<void>
  deletePayment4Sales(paymentType: string): Promise<void>
  goToNextScreeen(): void
  confirmCompleteSale(): void
  confirmDeliveryCompleteSale(): void
}

const GIFT_CARD = 'Gift Card'
const CHECK_OUT = ['Confirm Check Out', 'Are you sure you want to checkOut?'] as const

export function installOrderPayments(screen: TakeOrderScreen, services: Services): void {
  const { navHandler, salesServerApis, takeOrderDataSvc } = services

  const members: OrderPayments & Partial<TakeOrderScreen> = {
    gotoPayments: () => navHandler.push('app.restaurantpayment'),
    /** The store server alone decides whether it is taken. */
    addPayment(payment_type, amount, giftCardNumber, customersLoyalityAmt = 0) {
      if (!amount) screen.checkPaymentAmtTendered()
      const blank = { ...takeOrderDataSvc.getpaymentParams(), payment_type }
      if (payment_type === GIFT_CARD)
        return screen.callAddPaymentApi({ ...blank, amount_tendered: giftCardNumber ?? 0, customersLoyalityAmt })
      screen.payedByCash = Number(amount || 0)
      return screen.callAddPaymentApi({ ...blank, amount_tendered: screen.payedByCash })
    },
    callAddPaymentApi: payment =>
      screen.runAlone(async () => {
        const { salesData } = screen.serverSalesDataClone
        const typed = { amount_tendered: salesData.amount_tendered }
        const isBooked = await screen.payOnce(payment)
        const sale = screen.serverSalesDataClone.salesData
        // After a refusal the fields get back what was typed, so that the cashier can correct it.
        if (!isBooked && sale.payments_total === salesData.payments_total) {
          Object.assign(sale, typed)
          screen.payment_type = payment.payment_type
        }
        screen.focusOn(sale.payments_cover_total ? 'payment' : 'quantity')
      }),
    deletePayment4Sales: paymentType =>
      screen.runAlone(async () => {
        const payment_id = paymentType.replaceAll(' ', '%20')
        const isCancelled = await showAnswer(screen, () => salesServerApis.deletePayment4SalesApi({ payment_id }))
        if (isCancelled) navHandler.goBackTo('app.restaurantpayment')
      }),
    goToNextScreeen: () => navHandler.push('app.restaurantcheckOut'),
    confirmCompleteSale: () => confirmOnce(screen, ...CHECK_OUT, () => screen.completeSale()),
    confirmDeliveryCompleteSale: () => confirmOnce(screen, ...CHECK_OUT, () => screen.completeDeliverySale())
  }
  Object.assign(screen, members)
}
