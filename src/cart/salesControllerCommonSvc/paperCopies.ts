/** A stored sale once more on paper or by mail, and the sale of a filling station. */
import type { Services } from '../../core/services'
import { writeOnce } from '../../common/writeOnce'
import type { MailedDocument } from '../../printing/mail/html2PdfSvc'
import { mailShownInvoice } from '../../printing/mail/mailShownInvoice'
import type { PackageDetails } from '../../printing/packageDetails'
import type { FuelSale } from '../../printing/receipt/receiptSale'
import type { CheckoutRecord } from '../checkoutRecord'
import type { ServerSale, StoredSale } from '../serverSale'
import type { CartScreen } from './salesCartKit'

export interface PaperCopiesKit {
  /** The last sale as the store server sent it, for another print. */
  receiptData_backup?: { salesData: ServerSale & Partial<StoredSale> }
  /** What a manufacturer packs for it. */
  varInfo?: PackageDetails
  /** The filling that the receipt shows. */
  fuelData?: FuelSale

  reprintReceipt(): void
  /** @unused */
  reprintPackageDetails(details: PackageDetails): void
  /** Mails the receipt on the screen, unless it has gone out already. */
  print2pdf(isResend?: boolean): void
  /** The same for a sale that is just completed, where the shop mails its invoices. */
  mailAfterSale(): void
  /** @unused Empties the form once the sale is stored. */
  quickPayForfuel(form: FuelSale & CheckoutRecord, amount: number): Promise<unknown>
}

export function installPaperCopies(screen: CartScreen, services: Services): void {
  const { appState, printHelperSvc, salesServerApis } = services

  const members: PaperCopiesKit = {
    reprintReceipt() {
      const sale = screen.receiptData_backup?.salesData
      if (sale) printHelperSvc.print({ ...sale, print_after_sale: 1, bRePrint: true }, 1)
    },
    reprintPackageDetails: details => printHelperSvc.printPackageDetails(details),
    print2pdf(isResend) {
      const sale: MailedDocument | undefined = screen.receiptSale
      const isJustSold = sale?.sale_id === screen.receiptData_backup?.salesData.sale_id
      mailShownInvoice(services, { sale, isResend, packageDetails: isJustSold ? screen.varInfo : undefined })
    },
    mailAfterSale() {
      if (appState.mergedConfigurationsData?.enableEmail?.value) screen.print2pdf()
    },
    quickPayForfuel: (form, amount) =>
      screen.runAlone(async () => {
        const fuel = { ...form }
        Object.assign(screen, { fuelData: fuel, tenderedAmt: amount })
        const sale = await writeOnce<StoredSale, StoredSale>(services, {
          what: 'The sale',
          send: () => salesServerApis.completeSaleApi(fuel)
        })
        screen.clearSalesTxnData()
        screen.createReceiptModalInstance(sale)
        printHelperSvc.printFuelReceipt(fuel)
        for (const field of Object.keys(form)) Reflect.deleteProperty(form, field)
      })
  }
  Object.assign(screen, members)
}
