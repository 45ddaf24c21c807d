/** Receipts of stored sales and purchases. They have holders of their own: a stored bill never gets into an open cart. */
import type { ModalView } from '../common/overlays/modalViews'
import { restClient } from '../common/restClient'
import type { Services } from '../core/services'
import { mailShownInvoice } from '../printing/mail/mailShownInvoice'
import type { PrintedPurchase, PrintedSale, ReportRows, ReportSummary } from '../printing/printRecords'
import type { ReceiptSale } from '../printing/receipt/receiptSale'
import type { ReportKitScreen } from './reportKit'
import { storedPurchaseCalls } from './storedPurchaseCalls'

export interface StoredReceipts {
  enableReprint: boolean
  serverSalesDataClone: { salesData?: ReceiptSale }
  serverReceiveDataClone: { receiveData?: PrintedPurchase }

  showReceipt(sale: ReceiptSale): void
  createReceiptModalInstance(): void
  showPurchaseReceipt(purchase: PrintedPurchase): void
  createPurchaseReceiptModalInstance(): void
  /** Closes the receipt of a sale or of a purchase. Unlike at the till, no next sale begins. */
  closeReceipt(): void

  /** Both take the id of the document ("sale_12", "receiving_3") and show its receipt. */
  rePrintThisSaleReceipt(saleId: string): Promise<void>
  reprintPurchase(purchaseId: string): Promise<void>
  /** One copy on paper, where the client has a printer. */
  reprintReceipt(bill?: PrintedSale | PrintedPurchase): void
  /** The same for each selected sale. */
  multipleReprint(): Promise<void>
  /** Mails the sale on show as a PDF, unless it went out before. */
  print2pdf(isResend?: boolean): void
  printReport(summary: ReportSummary, rows: ReportRows): void
}

const SALE_RECEIPT = 'Common/receipt'
const PURCHASE_RECEIPT = 'Receivings/receiptReceivings'

export function installStoredReceipts(screen: ReportKitScreen, services: Services): void {
  const { appState, modalViews, printHelperSvc, receiptCommon, salesServerApis } = services
  const { rePrintPurchase } = restClient(services, storedPurchaseCalls)
  const views = new Map<string, ModalView>()

  function open(template: string): void {
    views.get(template)?.remove()
    const view = modalViews.create(template, screen)
    views.set(template, view)
    view.show()
  }

  /** An answer that comes after the screen was left opens nothing over the next one. */
  async function withAnswer<Answer>(answer: Promise<Answer>, use: (answer: Answer) => void): Promise<void> {
    const visit = services.screenRouter.visit.value
    try {
      const answered = await answer
      if (visit === services.screenRouter.visit.value) use(answered)
    } catch (error) {
      screen.handleError(error)
    }
  }

  const members: StoredReceipts = {
    enableReprint: true,
    serverSalesDataClone: {},
    serverReceiveDataClone: {},

    showReceipt(sale) {
      screen.serverSalesDataClone.salesData = sale
      receiptCommon.receiptCommonFunc(screen)
      screen.createReceiptModalInstance()
    },
    createReceiptModalInstance: () => open(SALE_RECEIPT),
    showPurchaseReceipt(purchase) {
      screen.serverReceiveDataClone.receiveData = purchase
      screen.createPurchaseReceiptModalInstance()
    },
    createPurchaseReceiptModalInstance: () => open(PURCHASE_RECEIPT),
    closeReceipt: () => views.forEach(view => view.remove()),

    rePrintThisSaleReceipt(saleId) {
      appState.bSendMail = false
      return withAnswer(salesServerApis.rePrintSale({ saleId }), sale => screen.showReceipt(sale))
    },
    reprintPurchase: purchaseId =>
      withAnswer(rePrintPurchase({ purchaseId }), purchase => screen.showPurchaseReceipt(purchase)),
    reprintReceipt(bill) {
      if (!bill) return
      bill.print_after_sale = 1
      if ('receiving_id' in bill && bill.receiving_id) printHelperSvc.printReceiveReciept(bill, 1)
      else printHelperSvc.print(bill, 1)
    },
    print2pdf: isResend => mailShownInvoice(services, { sale: screen.serverSalesDataClone.salesData, isResend }),
    printReport: (summary, rows) => printHelperSvc.printReport(summary, rows),
    multipleReprint: () =>
      withAnswer(salesServerApis.multipleReprint({ ...screen.saleIdsArray }), sales => {
        for (const sale of sales) {
          screen.serverSalesDataClone.salesData = sale
          screen.reprintReceipt(sale)
        }
        screen.checkThisRow(false)
      })
  }
  Object.assign(screen, members)
}
