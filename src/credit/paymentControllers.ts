/** The home of credit payments, and the two screens of one payment: its bills, then its money. */
import type { Services } from '../core/services'
import { usualPaymentType } from '../cart/salesControllerCommonSvc/payments'
import { paymentOptionsOf } from './paymentRows'
import type { PaymentsKit } from './paymentsControllerCommonSvc'

export function paymentsHome(screen: PaymentsKit, { GOBACK, paymentsControllerCommonSvc }: Services): void {
  paymentsControllerCommonSvc.getPaymentsCommonFunction(screen)
  GOBACK.backButtonHandle()
}

export interface PaymentScreen extends PaymentsKit {
  paymentOptions: Record<string, string>
  payment_type: string
  /** The step on show. There is no way back from one step to the one before. */
  step: 'creditPaymentList' | 'creditPaymentDetails' | 'creditPaymentCheckout'
  displayCreditPaymentList(): void
  displayCreditPaymentDetails(): void
  displayCreditPaymentCheckout(): void
}

export function PaymentCntrlr(screen: PaymentScreen, services: Services): void {
  paymentsHome(screen, services)
  screen.paymentOptions = paymentOptionsOf(services)
  const usual = usualPaymentType(services)
  // A shop that usually sells on credit can't be paid a debt so.
  screen.payment_type = usual in screen.paymentOptions ? usual : Object.keys(screen.paymentOptions)[0]
  screen.displayCreditPaymentList = () => void (screen.step = 'creditPaymentList')
  screen.displayCreditPaymentDetails = () => void (screen.step = 'creditPaymentDetails')
  screen.displayCreditPaymentCheckout = () => void (screen.step = 'creditPaymentCheckout')
  screen.displayCreditPaymentList()
  services.GOBACK.askBeforeLeaving(() => mayDropPayment(screen, services))

  if (screen.currentView) {
    if (services.appState.currentState === 'app.paymentsView') leadBackToPicker(screen, services)
    return void screen.readDues()
  }
  screen.showPopUp('Please choose a customer or a supplier first.', 'Message')
  services.navHandler.leaveFor('app.payments')
}

/**
 * Asks before money that was entered is dropped. After a payment is stored no person is chosen any more, so there is
 * nothing to ask.
 */
async function mayDropPayment(screen: PaymentScreen, { displayFilters: { money } }: Services): Promise<boolean> {
  const { currentView, totalPaidAmount } = screen
  if (!currentView || !totalPaidAmount) return true
  return screen.confirmLoss(`${money(totalPaidAmount)} is not checked out. Leave the payment and drop it?`, 'Warning')
}

/**
 * Back opens the picker again, for a user who has picked the wrong person. The picker is no longer on the navigation
 * stack.
 */
function leadBackToPicker(screen: PaymentScreen, { GOBACK, navHandler }: Services): void {
  const isCustomer = screen.currentView?.person === 'customer'
  GOBACK.backButtonHandle(() => {
    navHandler.leaveFor('app.payments')
    if (isCustomer) screen.openCustomerSelect()
    else screen.openSupplierSelect()
  })
}
