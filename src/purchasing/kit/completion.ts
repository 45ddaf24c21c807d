/** Storing the purchase, and its receipt and invoice. */
import type { Services } from '../../core/services'
import { backToStep, isAfterPicker, leaveSteps } from '../purchaseSteps'
import type { Completion } from '../receivingsServerApis'
import {
  amountPaidBy,
  emptyPurchase,
  PURCHASE_ON_CREDIT,
  type PurchaseLine,
  type PurchaseReceipt
} from '../serverPurchase'
import { shownPurchase, type PurchaseKit, type PurchaseViews } from './purchaseKit'
import { purchaseWrites } from './purchaseWrites'

/** Only on the cart and the payments: other hosts of the kit close their receipts their own way. */
interface ReceiptWindows {
  checkOut(): void
  closeReceipt(): void
  showInvoice(): void
  closeInvoice(): void
  /** @unused */
  scrollReceipt2Bottom(): void
}

export interface CompletionKit extends Partial<ReceiptWindows> {
  /** From the question to the answer, and for good once the purchase is stored. */
  checkOutFlag: boolean
  /** The stored purchase. It never shares a record with the next cart. */
  purchaseReceipt?: PurchaseReceipt
  bReceiptOpen: boolean
  /** Takes the place of the invoice number in the answer. */
  explicitInvoiceNumber?: string

  confirmCompleteReceive(): void
  completeReceive(): Promise<void>
  afterCompleteReceive(receipt: PurchaseReceipt): void
  /** After the cart was read: warns of a completion whose end this device has not seen. */
  tellOfLastCompletion(): Promise<unknown>
  reprintReceipt(receipt: PurchaseReceipt): void
  /** @unused Takes "REC 12". */
  goToBulkPrintForRec(displayId: string): void
}

const QUESTION = "Are you sure you want to submit this Transaction? \n This Can't be Undone"

export function installCompletion(screen: PurchaseKit, services: Services, views: PurchaseViews): void {
  const { appState, navHandler, printHelperSvc, receivingDataSvc: shared, receivingsServerApis } = services
  let wasEdit = false

  function completeReceiveParams(): Completion {
    const { checkNo, comment, invoiceNumber, print_after_sale } = screen.paymentParams
    const { editDateAndTime, givenTime } = shared.details
    const purchaseDateTime = givenTime ?? (editDateAndTime ? undefined : new Date())
    if (!purchaseDateTime) throw 'Please enter date and time'
    return {
      ...{ checkNo, comment, print_after_sale, purchaseDateTime },
      invoice_number: invoiceNumber,
      timeStamp: purchaseDateTime.toISOString(),
      bLocalTax: shownPurchase(screen).bLocalTax,
      ...(appState.receiving_id && { purchaseIdToEdit: appState.receiving_id })
    }
  }

  async function complete(): Promise<void> {
    const completion = completeReceiveParams()
    wasEdit = completion.purchaseIdToEdit !== undefined
    const stored = await purchaseWrites(screen, services).complete(() =>
      receivingsServerApis.completeReceiveApi(completion)
    )
    if (stored !== true) return screen.afterCompleteReceive(stored)
    // Stored, but there is no receipt to show.
    endPurchase()
    leave()
  }

  function endPurchase(): void {
    shared.clearEditData()
    shared.show(emptyPurchase())
    screen.forgetPurchase()
  }

  function leave(): void {
    if (views.isVisitOver()) return
    if (wasEdit) leaveSteps(services)
    else backToStep(services, 'app.receivings')
  }

  function print(receipt: PurchaseReceipt, copies?: number): void {
    try {
      printHelperSvc.printReceiveReciept(receipt, copies)
    } catch (error) {
      services.loggerSvc.error(error)
      screen.showErrorPopUp('The purchase is stored, but its receipt could not be printed.', 'Not printed')
    }
  }

  const windows: ReceiptWindows = {
    checkOut() {
      screen.bReceiptOpen = true
      views.open('receipt')
    },
    closeReceipt() {
      views.close('receipt')
      leave()
    },
    showInvoice: () => views.open('invoice'),
    closeInvoice: () => views.close('invoice'),
    scrollReceipt2Bottom: () => globalThis.document?.querySelector('#receiptScroll')?.scrollIntoView({ block: 'end' })
  }

  const members: CompletionKit = {
    checkOutFlag: false,
    bReceiptOpen: false,

    confirmCompleteReceive() {
      if (screen.checkOutFlag) return
      screen.checkOutFlag = true
      screen.confirmPopup(
        QUESTION,
        'Confirm Check Out',
        () => screen.completeReceive(),
        () => (screen.checkOutFlag = false)
      )
    },
    async completeReceive() {
      const purchase = shownPurchase(screen)
      if (Math.abs(amountPaidBy(purchase, PURCHASE_ON_CREDIT)) > Math.abs(purchase.total ?? 0))
        screen.showErrorPopUp('Purchase on credit should be less or equal to total payable amount', 'Invalid Payment')
      else await screen.runAlone(() => shared.inTurn(complete), 'Storing the purchase...')
      // What was wrong can be mended, and the purchase tried again.
      screen.checkOutFlag = screen.bReceiptOpen
    },
    afterCompleteReceive(answer) {
      const lines = answer.cart?.length ? answer.cart : shownPurchase(screen).cart
      const invoice_number = screen.explicitInvoiceNumber || answer.invoice_number
      screen.purchaseReceipt = { ...answer, invoice_number, cart: lines.map(withTaxTotals) }
      screen.only_sale_check = false
      endPurchase()
      windows.checkOut()
      if (invoice_number) windows.showInvoice()
      print(screen.purchaseReceipt)
    },
    tellOfLastCompletion: () => shared.inTurn(() => purchaseWrites(screen, services).tellOfLastCompletion()),
    reprintReceipt: receipt => print({ ...receipt, print_after_sale: true }, 1),
    goToBulkPrintForRec: displayId => navHandler.push('app.items', { receivingId: displayId.split(' ')[1] })
  }
  Object.assign(screen, members, isAfterPicker(appState.currentState) && windows)
}

/** For the printed receipt, whose `taxableValue` is the tax. */
function withTaxTotals(line: PurchaseLine) {
  const taxableValue = Object.values(line.itemTaxList ?? {}).reduce((sum, { Amt }) => sum + Amt, 0)
  return { ...line, taxableValue, totalWithTax: taxableValue + line.subTotal }
}
