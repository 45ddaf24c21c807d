/** What checkout and quick pay of an order send. The bill itself is in the store server's cart. */
import type { Services } from '../../core/services'
import type { CheckoutRecord } from '../../cart/checkoutRecord'
import type { QuickSaleRequest } from '../../cart/salesServerApis'
import type { OrderKey } from '../tableDocument'
import type { OrderCheckout } from '../takeOrderServerApis'
import type { OrderScreen } from './restaurantControllerCommonSvc'

export function orderCheckout(
  screen: OrderScreen,
  services: Services,
  name?: string,
  phone?: string,
  customerId?: number
): OrderCheckout {
  const { appState } = services
  const { chequeNo, comment, invoiceCustomerName, invoiceCustomerNumber, saleDateTime } =
    screen.tmpInvoiceCustomerDetails
  const wcInfo = { name: name ?? invoiceCustomerName ?? '', phone_number: phone ?? invoiceCustomerNumber ?? '' }
  return {
    ...sharedFields(screen, services),
    reservation_id: appState.currentTableOrder?.reservation_id,
    ...(!customerId && !screen.serverSalesDataClone.salesData.customer_id && { wcInfo }),
    timeStamp: String(saleDateTime ?? new Date()),
    state_name: appState.sales_address?.state_name,
    checkNo: chequeNo || undefined,
    comment
  }
}

export function orderQuickSale(
  screen: OrderScreen,
  services: Services,
  confirmed?: CheckoutRecord
): QuickSaleRequest & OrderKey {
  const { editSalesInfo, sale_id } = services.appState
  const { sale_id: saleIdToEdit, ...invoice } = editSalesInfo ?? {}
  return {
    payment_type: 'Cash',
    amount_tendered: screen.tenderedAmt ?? 0,
    bQuickOrder: true,
    ...sharedFields(screen, services),
    ...(sale_id && editSalesInfo && { saleIdToEdit, ...invoice }),
    bSendSMS: confirmed?.bSendSMS
  }
}

function sharedFields(screen: OrderScreen, { appState, orderInHand }: Services) {
  const { invoice_no, prefix } = appState.currentTableOrder ?? {}
  return { ...orderInHand.key(), print_after_sale: screen.tmpObject.print_after_sale, invoice_no, prefix }
}
