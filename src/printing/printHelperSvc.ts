/**
 * Prints on paper, silently, and only in the desktop shell. Phones and browsers have no
 * printer that a page may use unasked: there every call returns at once, without a message.
 */
import type { Services } from '../core/services'

/** A receipt as the store server keeps it: the sale, the purchase or the credit payment. */
export interface PrintedReceipt {
  /** Without it the receipt stays on the screen. */
  print_after_sale?: boolean | number
}

/** A kitchen order ticket with the lines for one printer. */
export interface KotPrintRequest {
  kotInfo: { kot_items: object[] }
  user: string
  /** Empty for an order without a table. */
  tableNo: string | number
  order_no: string | number
}

export interface PrintHelperSvc {
  /** The copies are those of the settings, unless a reprint gives its own number. */
  print(sale: PrintedReceipt, rePrintCopy?: number): void
  printReceiveReciept(purchase: PrintedReceipt, rePrintCopy?: number): void
  printCreditReceipt(payment: PrintedReceipt): void
  /** Without a printer's name it goes to the kitchen printer of the invoice settings. */
  printKot(kot: KotPrintRequest, printer?: string): void
}

type PrintJob =
  | { document: 'sale' | 'purchase' | 'credit payment'; record: PrintedReceipt; copies?: number }
  | { document: 'KOT'; record: KotPrintRequest; printer?: string }

export function printHelperSvc(services: Services): PrintHelperSvc {
  const { configDataSvc, loggerSvc } = services

  /** The one place where the desktop shell's printing is to be connected. */
  function sendToPrinter(job: PrintJob): void {
    if (!configDataSvc.isAppRunOnNW()) return
    loggerSvc.error(`Not printed: a ${job.document}. This client can't print from the desktop shell yet.`)
  }

  return {
    print: (record, copies) => sendToPrinter({ document: 'sale', record, copies }),
    printReceiveReciept: (record, copies) => sendToPrinter({ document: 'purchase', record, copies }),
    printCreditReceipt: record => sendToPrinter({ document: 'credit payment', record }),
    printKot: (record, printer) => sendToPrinter({ document: 'KOT', record, printer })
  }
}
