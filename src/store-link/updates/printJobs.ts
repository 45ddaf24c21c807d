/** Receipts and kitchen tickets that other devices let the server's own machine print. */
import type { Services } from '../../app/services'
import type { KotPrintRequest, PrintedReceipt } from '../../printing/printHelperSvc'
import type { LinkHandlers } from './linkHandlers'

export interface PushedKot extends Omit<KotPrintRequest, 'kotInfo' | 'tableNo'> {
  kotInfo: { kot_items: { categoryId: number }[] }
  tableNo?: string | number
}

export function printJobs(services: Services): LinkHandlers {
  const { printHelperSvc } = services
  return {
    printSalesReceipt: (sale: PrintedReceipt) => printHelperSvc.print(sale),
    printPurchaseReceipt: (purchase: PrintedReceipt) => printHelperSvc.printReceiveReciept(purchase),
    printCreditReceipt: (payment: PrintedReceipt) => printHelperSvc.printCreditReceipt(payment),
    printKotReceipt: (kot: PushedKot) => printKotByPrinter(services, kot)
  }
}

function printKotByPrinter(
  { COMMONFUNC, printHelperSvc }: Services,
  { kotInfo, user, tableNo, order_no }: PushedKot
): void {
  const linesByPrinter = COMMONFUNC.getUniqueCategoriesByItemList(kotInfo.kot_items)
  for (const [printerKey, kot_items] of Object.entries(linesByPrinter)) {
    const printer = COMMONFUNC.getKOTProfilePrinterNameFromPrinterObj(printerKey)
    printHelperSvc.printKot({ kotInfo: { kot_items }, user, tableNo: tableNo || '', order_no }, printer)
  }
}
