/** What checkout and quick pay send: what the cashier entered, for the sale that the store server has. */
import type { MarketplaceOrder } from '../../common/dataSetGetSvc'
import type { Services } from '../../core/services'
import type { CheckoutRecord, StoredSaleId } from '../../cart/checkoutRecord'
import { timeStampOf } from '../../cart/salesControllerCommonSvc/checkoutDetails'
import type { QuickSaleRequest } from '../../cart/salesServerApis'
import type { CompletionScreen } from './salesTakeAwayCommonSvc'

type SharedFields = Omit<QuickSaleRequest, 'payment_type' | 'amount_tendered' | 'bQuickOrder'>

export interface CheckoutRequest extends CheckoutRecord, SharedFields {
  calledFromTakeaway: true
  bRequestQuorvPay?: boolean
  quorvPaymentId?: string
}

/** `confirmed` comes with the choice "Send SMS". */
export function checkoutRequest(
  screen: CompletionScreen,
  services: Services,
  confirmed?: CheckoutRecord
): CheckoutRequest {
  return {
    ...screen.tmpInvoiceCustomerDetails,
    ...sharedFields(screen, services, confirmed),
    calledFromTakeaway: true,
    state_name: services.appState.sales_address?.state_name,
    bRequestQuorvPay: screen.bRequestQuorvPay,
    quorvPaymentId: screen.quorvPaymentId
  }
}

const ORDER_SCREENS = ['app.purchaseOrders', 'app.quorvaneOrderDetails']

/** The marketplace order that the sale was begun from. */
export function orderBeingBilled({ dataSetGetSvc, navHandler }: Services): MarketplaceOrder | undefined {
  const isFromOrder = ORDER_SCREENS.includes(navHandler.getCheckPoint() ?? '')
  return (isFromOrder && dataSetGetSvc.purchaseOrderDataForSale.get()) || undefined
}

function marketplaceOrder(services: Services) {
  const purchaseOrderDoc = orderBeingBilled(services)
  if (!purchaseOrderDoc) return {}
  const paid = services.quorvPaymentSvc.getPaidAmountFromOrderDoc(purchaseOrderDoc)
  return { purchaseOrderDoc, ...(paid && { paymentType: 'Quorvane App', amount_tendered: paid }) }
}

function quotation({ salesQuotationDataSvc }: Services) {
  const sq_id = salesQuotationDataSvc.getSQData()?._id
  return sq_id ? { sq_id } : {}
}

export function quickSaleRequest(
  screen: CompletionScreen,
  services: Services,
  confirmed?: CheckoutRecord
): QuickSaleRequest {
  return {
    payment_type: 'Cash',
    amount_tendered: screen.tenderedAmt ?? 0,
    bQuickOrder: false,
    ...sharedFields(screen, services, confirmed)
  }
}

function sharedFields(screen: CompletionScreen, services: Services, confirmed?: CheckoutRecord): SharedFields {
  const { bSendSMS, quorvId, saleDateTime } = { ...screen.tmpInvoiceCustomerDetails, ...confirmed }
  const { print_after_sale = screen.tmpObject.print_after_sale } =
    services.salesDataSvc.custTempInfoObj.getCusTempinfo()
  return {
    timeStamp: timeStampOf(saleDateTime),
    print_after_sale,
    bSendSMS,
    ...walkInCustomer(screen),
    ...(quorvId &&
      services.appState.mergedConfigurationsData?.customerApp?.bServerPush && { quorvId, bServerPush: true }),
    ...quotation(services),
    ...marketplaceOrder(services),
    ...storedSaleToReplace(services)
  }
}

function walkInCustomer(screen: CompletionScreen): Pick<SharedFields, 'wcInfo'> {
  const { invoiceCustomerName = '', invoiceCustomerNumber = '', person_id } = screen.tmpInvoiceCustomerDetails
  if (screen.serverSalesDataClone.salesData.customer_id || person_id) return {}
  return { wcInfo: { name: invoiceCustomerName, phone_number: invoiceCustomerNumber } }
}

function storedSaleToReplace({ appState }: Services): Partial<StoredSaleId> & { saleIdToEdit?: number | string } {
  if (!appState.sale_id || !appState.editSalesInfo) return {}
  const { sale_id: saleIdToEdit, invoiceCheckpoint, num, prefix } = appState.editSalesInfo
  return { saleIdToEdit, invoiceCheckpoint, num, prefix }
}
