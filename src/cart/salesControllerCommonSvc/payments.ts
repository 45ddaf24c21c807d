/** Payments, and what is checked before one goes to the store server. */
import { moneyRounding } from '../../common/numbers/rounding'
import type { Services } from '../../core/services'
import type { PaymentParams } from '../salesServerApis'
import { SALE_ON_CREDIT, type SalePayment } from '../serverSale'
import type { CartScreen } from './salesCartKit'

export interface PaymentKit {
  /** The chosen type; empty until somebody says how the rest is paid. */
  payment_type: string
  /** The chosen payment type can't take an amount at the moment. */
  isNotValidPayment: boolean
  /** The amount due, and the bill without its delivery charge. */
  paymntAmt: { value: number; customerHasToPay: number }

  /** Called each time a payment type is chosen. */
  vaildatePayment(paymentType?: string): boolean
  validateCreditLimit(paymentType: string, amount: number): boolean
  /** Checks one payment and hands it to the screen's `callAddPaymentApi`. */
  addPayment(
    paymentType: string,
    amount?: number | '',
    giftCardNumber?: string,
    giftCardAmount?: number,
    reference?: string
  ): Promise<void>
  checkPaymentAmtTendered(): void
  amtTenderedPopup(): void
  handlePayableAmt(): void
}

const GIFT_CARD = 'Gift Card'

export const usualPaymentType = ({ appState }: Services): string =>
  appState.ConfigurationsData?.defaultPaymantTerms?.defaultPayTerm || 'Cash'

/**
 * What is chosen before anybody chooses. How a part was paid says nothing of the rest, and a guess would book a second
 * card as cash. Where there is only one way to pay, nobody is asked.
 */
export function presetType(options: Record<string, string>, payments: readonly unknown[], usual: string): string {
  const types = Object.keys(options)
  if (types.length === 1) return types[0]
  const isTaken = !types.length || types.includes(usual)
  return isTaken && !payments.length ? usual : ''
}

/** Also by a payment that this screen did not make, or forgot when it was loaded anew. */
export const isPaidFurther = (before: { payments_total?: number }, now: { payments_total?: number }): boolean =>
  Math.abs(now.payments_total ?? 0) > Math.abs(before.payments_total ?? 0)

export function installPayments(screen: CartScreen, services: Services): void {
  const { appState } = services
  const shownSale = () => screen.serverSalesDataClone.salesData
  const { payment_options, payments } = shownSale()
  /** A sum of amounts can be wrong by a tiny fraction of a coin. That must not count as being over a limit. */
  const rounded = moneyRounding(services)
  const sumOf = (payments: SalePayment[]) =>
    payments.reduce((sum, { payment_amount }) => sum + Math.abs(payment_amount), 0)

  function refuse(text: string): false {
    screen.showAlertPopup('Warning', text)
    return false
  }

  /** With a payment on credit, the payments can't be more than the total, because no change is given on a debt. */
  function validateTotalPayment(paymentType: string, amount: number): boolean {
    const { payments, total } = shownSale()
    const hasCredit = paymentType === SALE_ON_CREDIT || screen.isSaleOnCredit()
    if (!hasCredit || rounded(sumOf(payments) + amount) <= Math.abs(total)) return true
    screen.showErrorPopUp('Sale on credit should be less or equal to total payable amount', 'Invalid Payment')
    return false
  }

  const members: PaymentKit = {
    payment_type: appState.g_paymentType || presetType(payment_options, payments, usualPaymentType(services)),
    isNotValidPayment: false,
    paymntAmt: { value: 0, customerHasToPay: 0 },

    vaildatePayment(paymentType) {
      screen.isNotValidPayment = true
      if (!paymentType) return false
      const { customer = '', customer_id, customer_isCreditAllowed } = shownSale()
      screen.payment_type = appState.g_paymentType = paymentType
      shownSale().amount_tendered = ''
      if (paymentType === SALE_ON_CREDIT && !customer_id) {
        screen.openCustomerSelect()
        return true
      }
      if (paymentType === SALE_ON_CREDIT && !customer_isCreditAllowed) {
        const text = [
          'Credit on sale is not allowed for Customer (',
          { bold: customer },
          '). Please update the credit permission and try again.'
        ]
        screen.showAlertPopup('Message', text)
        return false
      }
      if (paymentType !== 'Quorvane App') screen.cancelQuorvanePayments?.()
      screen.isNotValidPayment = false
      return true
    },
    validateCreditLimit(paymentType, amount) {
      if (paymentType !== SALE_ON_CREDIT) return true
      const { customer_credit_limit = 0, customer_id, payments } = shownSale()
      if (!customer_id) return refuse('Please select customer for sale on credit transaction')
      if (screen.creditUsedAmount === undefined) {
        return refuse(
          'What this customer owes could not be read, so nothing can be sold on credit. Please try again in a moment.'
        )
      }
      const credit = sumOf(payments.filter(({ payment_type }) => payment_type === SALE_ON_CREDIT)) + amount
      return (
        rounded(credit + screen.creditUsedAmount) <= customer_credit_limit || refuse('Maximum credit limit exceeded')
      )
    },
    async addPayment(paymentType, typedAmount, giftCardNumber = '', giftCardAmount, ref_no) {
      if (screen.elementAddCall) return
      if (!paymentType) {
        refuse('Please choose how the rest is paid.')
        return screen.focusOn('payment')
      }
      const { customer_id } = shownSale()
      if (paymentType === SALE_ON_CREDIT && customer_id && screen.creditUsedAmount === undefined)
        await screen.runAlone(() => screen.getPendingPaymentsByCustomer(customer_id))
      const amount = Number(typedAmount || 0)
      const isAllowed =
        screen.vaildatePayment(paymentType) &&
        screen.validateCreditLimit(paymentType, amount) &&
        validateTotalPayment(paymentType, amount)
      // Choosing a type has emptied the field. A payment that is refused is to be mended, not typed again.
      shownSale().amount_tendered = typedAmount
      if (!isAllowed) return screen.focusOn('payment')

      if (!amount) screen.checkPaymentAmtTendered()
      const payment: PaymentParams =
        paymentType === GIFT_CARD
          ? { payment_type: paymentType, amount_tendered: giftCardNumber, customersLoyalityAmt: giftCardAmount }
          : { payment_type: paymentType, amount_tendered: amount, ref_no }
      screen.callAddPaymentApi(payment)
      if (paymentType === 'Redeem') screen.payment_type = 'Cash'
    },
    checkPaymentAmtTendered() {
      if (shownSale().payments_total === 0) screen.amtTenderedPopup()
    },
    amtTenderedPopup: () => void screen.confirmStep('Amount not Entered', 'Please Enter Amount Tendered '),
    handlePayableAmt() {
      const { cart, deliveryCharge, total } = shownSale()
      screen.paymntAmt.customerHasToPay = cart.length ? total - Math.max(0, deliveryCharge || 0) : 0
    }
  }
  Object.assign(screen, members)
}
