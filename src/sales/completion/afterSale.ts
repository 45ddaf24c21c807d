/**
 * What the device does once a sale is stored: make room for the next customer, show the receipt,
 * print. A step that fails must not look like a failed sale, or the cashier sells the goods twice:
 * the other steps go on, and what failed is told apart.
 */
import type { Services } from '../../core/services'
import type { StoredSale } from '../../cart/serverSale'
import { printCategoryWise } from './kitchenTickets'
import { mergedLines, packageDetails } from '../../printing/packageDetails'
import { orderBeingBilled } from './saleRequests'
import type { CompletionScreen } from './salesTakeAwayCommonSvc'

export interface AfterSaleKit {
  afterCompleteSale(sale: StoredSale): Promise<void>
}

/** Of a sale that the store server made up itself: nothing is packed or cooked for it. */
const NO_REAL_SALE = 'POS -1'

export function installAfterSale(screen: CompletionScreen, services: Services): void {
  const { appState, COMMONFUNC, loggerSvc, printHelperSvc, salesControllerCommonSvc, salesDataSvc, utilsSvc } = services

  function forgetCustomer(): void {
    salesDataSvc.custTempInfoObj.resetCusttempInfo()
    screen.resetAddress()
    screen.tmpInvoiceCustomerDetails = { saleDateTime: new Date() }
  }

  function forgetOrigin(): void {
    services.salesQuotationDataSvc.setSQData()
    const order = orderBeingBilled(services)
    if (order) order.bSaleDone = true
  }

  function showReceipt(sale: StoredSale): void {
    screen.recipteDataAfterSales = sale
    screen.receiptData_backup = { salesData: utilsSvc.clone(sale) }
    screen.clearSalesTxnData()
    screen.showReceipt(sale)
  }

  /** The receipt lists the goods, the package details each piece of them. */
  function packGoods(sale: StoredSale): void {
    if (!appState.mergedConfigurationsData?.ownersInfo?.manufacturer) return
    screen.varInfo = packageDetails(sale)
    screen.receiptSale = { ...sale, cart: mergedLines(sale.cart) }
  }

  function orderFromKitchen(sale: StoredSale): void {
    if (COMMONFUNC.isPrintKOTWithReceipt() && !sale.bHomeDelivery && !sale.bSalesOrder)
      printCategoryWise(services, sale)
  }

  screen.afterCompleteSale = async sale => {
    const isReal = Boolean(sale.sale_id) && String(sale.sale_id) !== NO_REAL_SALE
    // The driver takes the receipt along.
    if (sale.bHomeDelivery) sale.print_after_sale = true
    const steps: [name: string, run: () => unknown][] = [
      ['closing its order', forgetOrigin],
      ['the customer’s details', forgetCustomer],
      ['the receipt', () => showReceipt(sale)],
      ['printing the receipt', () => printHelperSvc.print(sale)],
      ['the package details', () => isReal && packGoods(sale)],
      ['the invoice by e-mail', () => isReal && screen.mailAfterSale()],
      ['the kitchen order', () => isReal && orderFromKitchen(sale)],
      ['the customer’s name', () => salesControllerCommonSvc.resetCustomerdata()]
    ]
    const failed: string[] = []
    for (const [name, run] of steps) {
      try {
        await run()
      } catch (error) {
        loggerSvc.error(error)
        failed.push(name)
      }
    }
    if (failed.length)
      screen.showErrorPopUp(
        `The sale is stored: please do not enter it again.\nThis did not work: ${failed.join(', ')}.`,
        'Sale stored'
      )
    if (!screen.bReceiptOpen) screen.closeReceipt()
  }
}
