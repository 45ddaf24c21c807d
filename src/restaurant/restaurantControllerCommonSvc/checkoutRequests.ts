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
  const { chequeNo, comment, saleDateTime } = screen.tmpInvoiceCustomerDetails
  return {
    ...sharedFields(screen, services),
    reservation_id: appState.currentTableOrder?.reservation_id,
    ...(!customerId && walkInCustomer(screen, name, phone)),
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
    ...walkInCustomer(screen),
    ...sharedFields(screen, services),
    ...(sale_id && editSalesInfo && { saleIdToEdit, ...invoice }),
    bSendSMS: confirmed?.bSendSMS
  }
}

function walkInCustomer(
  { serverSalesDataClone, tmpInvoiceCustomerDetails }: OrderScreen,
  name?: string,
  phone?: string
) {
  if (serverSalesDataClone.salesData.customer_id) return {}
  const { invoiceCustomerName = '', invoiceCustomerNumber = '' } = tmpInvoiceCustomerDetails
  return { wcInfo: { name: name ?? invoiceCustomerName, phone_number: phone ?? invoiceCustomerNumber } }
}

function sharedFields(screen: OrderScreen, { appState, orderInHand }: Services) {
  const { invoice_no, prefix } = appState.currentTableOrder ?? {}
  return { ...orderInHand.key(), print_after_sale: screen.tmpObject.print_after_sale, invoice_no, prefix }
}
