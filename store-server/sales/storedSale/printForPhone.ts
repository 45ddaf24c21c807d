import type { CallContext } from '../../restCalls'

/** A phone has no printer of the shop: its receipts come out at the server's machine. A desktop prints its own. */
export function printForPhone(
  { push, session, settings }: Pick<CallContext, 'push' | 'session' | 'settings'>,
  sale: { print_after_sale: boolean; tableNo?: string }
): void {
  if (sale.tableNo && !Reflect.get(settings.invoiceSettings, 'printInvoiceFromRestaurant')) return
  if (session.clientType === 'MobileApp' && sale.print_after_sale && !settings.cloudPrintOnMobile)
    push('printSalesReceipt', sale)
}
