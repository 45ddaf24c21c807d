import type { CallContext } from '../../restCalls'
import type { SaleAnswer } from '../openSale/saleAnswer'

interface PrintedSale extends Pick<SaleAnswer, 'cart' | 'print_after_sale'> {
  sale_id: number
  employee: string
  transaction_time: string
  tableNo?: string
  bHomeDelivery?: boolean
}

/** A phone has no printer of the shop: its paper comes out at the server's machine. A desktop prints its own. */
export function printForPhone(
  { push, session, settings }: Pick<CallContext, 'push' | 'session' | 'settings'>,
  sale: PrintedSale
): void {
  if (session.clientType !== 'MobileApp') return
  const isReceiptWanted = !sale.tableNo || settings.invoiceSettings.printInvoiceFromRestaurant
  if (isReceiptWanted && sale.print_after_sale && !settings.cloudPrintOnMobile) push('printSalesReceipt', sale)

  // The kitchen has had the KOTs of a table since they were sent.
  if (sale.tableNo || sale.bHomeDelivery || !settings.kotPrinter.printKOTByDefault) return
  push('printKotReceipt', {
    kotInfo: { kot_items: sale.cart },
    user: sale.employee,
    order_no: sale.sale_id,
    sale_time: sale.transaction_time
  })
}
