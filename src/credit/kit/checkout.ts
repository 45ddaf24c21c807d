/** The one call of a credit payment, and its receipt. */
import { payable } from '../../common/numbers/money'
import { roundFinely } from '../../common/numbers/rounding'
import type { Services } from '../../core/services'
import type { PrintedCreditPayment } from '../../printing/printRecords'
import { bookOnce, type Counter } from '../../cart/bookOnce'
import { completionMark } from '../../cart/completionMark'
import type { StoredPayment } from '../../transactions/documents/transDoc'
import { amountOf } from '../paymentRows'
import type { PaymentsKit } from '../paymentsControllerCommonSvc'
import type { CreditPaymentRequest } from '../paymentsServerApis'
import { paymentOf, type Payee, type PaymentInProgress } from './paymentInProgress'
import { billFigures, type PendingBill } from './viewElements'

/**
 * What the checkout adds to the payment screen. A payment goes from gotToCreditPayments through
 * confirmCompletePayment to the receipt, and closing the receipt leads back to the payments.
 */
export interface CheckoutKit {
  print_after_sale: boolean
  /** The receipt's own record. */
  creditPaymentData: PrintedCreditPayment

  setPrintOfSale(isPrinted: boolean): void
  /** Checks out, for the customer or the supplier who is picked. */
  gotToCreditPayments(comment: string, isPrinted: boolean): Promise<void>
  showCreditPaymentReceiptModal(): void
  closeCreditPaymentReceiptModal(): void
  reprintCreditReceipt(): void
}

const TOO_MUCH = 'Payment more then credit amount is not allowed, please pay exact amount and try again!'

const CHANGED_MEANWHILE = 'This debt was changed elsewhere just now. Please try again.'

/** Of an older bill less than this may be owed: nobody can pay it. */
const COIN = 0.01

/** No screen takes a payment back, so the books are put right by the money that is still to move. */
const REMEDIES = {
  customer: (name: string) =>
    `Take the money once. ${name} owes that much more than "Payments" shows: tell the owner, and collect it later without entering it again.`,
  supplier: (name: string) =>
    `Pay the money once. ${name} is owed that much more than "Payments" shows: tell the owner, and pay it later without entering it again.`
}

/** What was paid at the checkout of a bill is no part of it. */
const paidOff = (payments: readonly StoredPayment[]) => amountOf(payments.filter(({ dp }) => dp))

export function installCheckout(screen: PaymentsKit, services: Services, payment: PaymentInProgress): void {
  const { appState, modalViews, navHandler, paymentsQuerySvc, paymentsServerApis, printHelperSvc } = services
  const { printInvoice, printReceiptByDefault } = appState.mergedConfigurationsData?.invoiceSettings ?? {}
  const receipt = modalViews.create('Payments/creditPaymentReceipt', screen)
  void completionMark(services, 'payment').tellIfLeft(screen)

  // An error can also arrive inside an answer. Throwing it makes such a call fail like any other,
  // instead of passing for a stored payment.
  async function send({ kind }: Payee, request: CreditPaymentRequest): Promise<string | undefined> {
    const { completeCustomerCreditPaymentApi: ofCustomer, completeSupplierCreditPaymentApi: ofSupplier } =
      paymentsServerApis
    const { error, employee } = await (kind === 'customer' ? ofCustomer : ofSupplier)(request)
    if (error) throw error
    return employee
  }

  /** By what was paid off of these bills since they were read. New sales and returns don't disturb this. */
  function counterOf(bills: PendingBill[], paid: number): Counter {
    // The ids and the sum paid so far are fixed here, before anything is sent. The function
    // returned may run later and compares the books with this state.
    const ids = bills.map(bill => billFigures(bill).id)
    const paidBefore = paidOff(bills.flatMap(({ payments }) => payments))
    return async books => {
      // Say 300 was paid off before and 200 is paid now. Books that hold 500 give 1, and 700 gives
      // 2. With 350 the difference of 50 is no multiple of 200, so somebody else has paid on these
      // bills and no count can be given.
      const since = paidOff(await paymentsQuerySvc.paymentsOf(ids, books)) - paidBefore
      const times = Math.round(since / paid)
      if (Math.abs(since - times * paid) >= COIN) throw new Error(CHANGED_MEANWHILE)
      return times
    }
  }

  async function confirmCompletePayment(payee: Payee, comment: string, print_after_sale: boolean): Promise<void> {
    // Read out before the call, because onStored empties the payment that the screen's figures are
    // derived from.
    const {
      paymentList: payments,
      paymentsView,
      payingBills: pendingTransactions,
      totalPaidAmount: paidAmount
    } = screen
    // All that the person owes, not just the bills being paid: the receipt shows the balance
    // before and after.
    const balanceCredit = payable(screen.paymentResp.pendingAmount ?? 0, appState.mergedConfigurationsData)
    // Goes into both the request and the receipt, so the two agree on payee, payments and comment.
    // The key becomes customerId or supplierId.
    const told = { [`${payee.kind}Id`]: payee.id, payments, comment }
    const { company_name, first_name, last_name } = payee.document
    await bookOnce(services, {
      kind: 'payment',
      amount: services.displayFilters.money(paidAmount),
      send: () => send(payee, { ...told, pendingTransactions, print_after_sale, paymentsView }),
      count: counterOf(pendingTransactions, paidAmount),
      doubt: payment,
      remedy: REMEDIES[payee.kind](screen.paymentResp.name ?? ''),
      // Without an employee in the answer, the one logged in here stands on the receipt. With a
      // balance of 500 and 200 paid, it shows 300 as still owed.
      onStored({ answer: employee = appState.loggedInEmployeeId, isAsSent }) {
        const currentCreditAmt = roundFinely(balanceCredit - paidAmount)
        const person = { [payee.kind]: { company_name, first_name, last_name } }
        screen.creditPaymentData = { ...told, ...person, employee, balanceCredit, paidAmount, currentCreditAmt }
        // Or the browser's back button would offer the same bills again.
        Object.assign(payment, paymentOf())
        // A receipt would show this try's figures, so there is none when something else was
        // stored.
        if (isAsSent) showAndPrintReceipt()
        else navHandler.goBackTo('app.payments')
      }
    })
  }

  // Takes the amount from before the dues were renewed. If it has changed since, the cashier is
  // told both figures, as the payment typed in may have been right for the old one.
  function tooMuch(shown: number): string {
    const { money } = services.displayFilters
    if (screen.payingAmount === shown) return TOO_MUCH
    return `${money(screen.payingAmount)} is owed now: another till has changed it from ${money(shown)}.\n${TOO_MUCH}`
  }

  // Printing follows the screen's own switch. The isPrinted given to gotToCreditPayments goes only
  // into the request.
  function showAndPrintReceipt(): void {
    screen.showCreditPaymentReceiptModal()
    if (screen.print_after_sale) screen.reprintCreditReceipt()
  }

  const members: CheckoutKit = {
    print_after_sale: Boolean(printReceiptByDefault && printInvoice),
    creditPaymentData: {},

    setPrintOfSale: isPrinted => void (screen.print_after_sale = isPrinted),
    gotToCreditPayments: (comment, isPrinted) =>
      screen.runAlone(async () => {
        if (!payment.payee) return
        // Kept from before the renewal, so that tooMuch can tell whether the debt has changed.
        const shown = screen.payingAmount
        await screen.renewDues()
        // Has to come after renewDues: a payment that fitted the old dues may exceed the new ones.
        // Nothing has been sent at this point.
        if (screen.amount_due < 0) return screen.showPopUp(tooMuch(shown), 'ERROR')
        // Failures end here as a message. Both thrown strings and Error objects are expected.
        await confirmCompletePayment(payment.payee, comment, isPrinted).catch((failure: Error | string) =>
          screen.showPopUp(typeof failure === 'string' ? failure : failure.message, 'ERROR')
        )
      }, 'Storing the payment...'),
    showCreditPaymentReceiptModal: () => receipt.show(),
    // The way back to the payments after a stored payment leads through here, so hiding the
    // receipt by itself would leave the cashier on the emptied checkout.
    closeCreditPaymentReceiptModal() {
      receipt.hide()
      navHandler.goBackTo('app.payments')
    },
    reprintCreditReceipt() {
      // Set on the receipt's record before it is handed to the printer, for the first print as
      // well as for later ones.
      screen.creditPaymentData.print_after_sale = 1
      printHelperSvc.printCreditReceipt(screen.creditPaymentData)
    }
  }
  Object.assign(screen, members)
}
