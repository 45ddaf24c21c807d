/** Receipts and kitchen tickets that other devices let the server's own machine print. */
import type { Services } from '../core/services'
import type { KotLine, KotPrintRequest } from './printRecords'

/**
 * A kitchen ticket as it arrives: each line has a `categoryId`, its quantity may come as
 * `quantity_purchased`, and the table may be missing.
 */
export interface PushedKot extends Omit<KotPrintRequest, 'kotInfo' | 'tableNo'> {
  kotInfo: { kot_items: (KotLine & { categoryId: number; quantity_purchased?: KotLine['quantity'] })[] }
  tableNo?: string | number
}

export function pushedPrintJobs(services: Services): void {
  const { appEvents, printHelperSvc } = services
  appEvents.on('printSalesReceipt', sale => printHelperSvc.print(sale))
  appEvents.on('printPurchaseReceipt', purchase => printHelperSvc.printReceiveReciept(purchase))
  appEvents.on('printCreditReceipt', payment => printHelperSvc.printCreditReceipt(payment))
  appEvents.on('printKotReceipt', kot => printKotByPrinter(services, kot as PushedKot))
}

/**
 * Splits one ticket into one print call for each printer key that its lines are grouped under.
 */
function printKotByPrinter(
  { COMMONFUNC, printHelperSvc }: Services,
  { kotInfo, user, tableNo, order_no, note }: PushedKot
): void {
  // Settled before the grouping, since the grouped lines are the ones printed. A quantity of 0
  // stays; only null or undefined falls back to `quantity_purchased`.
  const lines = kotInfo.kot_items.map(line => ({ ...line, quantity: line.quantity ?? line.quantity_purchased }))
  const linesByPrinter = COMMONFUNC.getUniqueCategoriesByItemList(lines)
  for (const [printerKey, kot_items] of Object.entries(linesByPrinter)) {
    const printer = COMMONFUNC.getKOTProfilePrinterNameFromPrinterObj(printerKey)
    // The print request needs a `tableNo`, so a missing one becomes the empty text that stands for
    // an order without a table.
    printHelperSvc.printKot({ kotInfo: { kot_items }, user, tableNo: tableNo || '', order_no, note }, printer)
  }
}
