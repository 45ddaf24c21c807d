/** The calls of the store server's sales module. Most are answered with the whole sale. */
import { asBill } from '../common/billTexts'
import type { EditedSale, EditEmployee } from '../bills/saleEditHost'
import type { Services } from '../core/services'
import { call, refusalOr, restClient, wholeReply, type HttpReply, type RestClient } from '../common/restClient'
import type { UnitId, UniqueDetails } from '../common/screenKit'
import type { CheckoutRecord, StoredSaleId } from './checkoutRecord'
import type { CartLine, SaleAnswer, ServerSale, StoredSale } from './serverSale'

/** Fields that are absent leave the choice to the server. */
export interface Add2CartParams {
  item: number
  stockKey?: string
  unitId?: UnitId
  /** The serialised unit that is sold. */
  uniqueDetails?: UniqueDetails
  price?: number
  discount?: number
  discountBy?: 'percent' | 'value'
}

export interface PaymentParams {
  payment_type: string
  /** For "Gift Card" the number of the card. */
  amount_tendered: number | string
  /** The amount taken from a gift card. */
  customersLoyalityAmt?: number
  ref_no?: string
}

export interface ChangeModeParams {
  mode: string
  stock_location: string
}

export interface SuspendedSale {
  sale_id: number
  sale_time: string
  customer_id?: number
  customer: string
  employee: string
  /** Not every store server tells these. */
  payments_total?: number
  total?: number
  goods?: string
}

/** Where an interstate sale goes. */
export type Dispatch = Pick<CheckoutRecord, 'shippingDetails' | 'state_name'>

export interface QuickSaleRequest extends Partial<StoredSaleId> {
  payment_type: string
  amount_tendered: number
  bQuickOrder: boolean
  print_after_sale?: boolean
  timeStamp?: string
  saleIdToEdit?: number | string
  wcInfo?: CheckoutRecord['wcInfo']
  bSendSMS?: boolean
  quorvId?: string
  bServerPush?: boolean
}

/** Today's sales, the newest first. */
export interface Takings {
  manageData: { sale_id: number; sale_time: string; customer_name?: string; amount_due: number | string }[]
  rowtotal: number
  paysummary: { payment_type: string; payment_amount: number; count: number }[]
}

/** A saved delivery, in the form of a sale. */
export type SavedOrder = Pick<StoredSale, keyof ServerSale | 'sale_id' | 'employee' | 'transaction_time'> & {
  _id: string
}

/** The lines may be a map, by their numbers. */
export type LoadedOrder = Omit<SavedOrder, 'cart'> & { cart: SavedOrder['cart'] | Record<string, CartLine> }

type TaxOfItem = CartLine['itemTaxList'][number] & { item_id: number }

type Id = number | string

const text = (operation: string) => ({ fails: refusalOr(operation) })
const reply = { resolves: 'reply' } as const
const replyOrText = (operation: string) => ({ ...reply, ...text(operation) })

const calls = {
  getSalesApi: call<void, SaleAnswer>('GET', 'sales/getSalesRestApi'),
  /** Without an id the customer is taken off. */
  addCustomer2SaleApi: call<{ customer_id?: Id }, SaleAnswer>(
    'POST',
    'sales/addCustomer2SaleRestApi',
    text('addCustomerApi')
  ),
  addEmployee2SaleRestApi: call<{ employee_id: Id }, unknown>(
    'POST',
    'sales/addEmployee2SaleRestApi',
    text('addEmployee2SaleRestApi')
  ),
  getQuorvPendingSales: call<void, unknown>('GET', 'sales/getQuorvPendingSales', text('getQuorvPendingSales')),

  // Lines
  addItem2CartApi: call<Add2CartParams, SaleAnswer>('POST', 'sales/additemRestApi', text('addItem2CartApi')),
  removeItemfromCartApi: call<{ item: number; stockKey?: string }, SaleAnswer>(
    'POST',
    'sales/removeitemRestApi',
    text('removeItemfromCartApi')
  ),
  /** `item` is the number of the line. */
  DeleteItemFromCartApi: call<{ item: number; stockKey?: string }, SaleAnswer>(
    'POST',
    'sales/DeleteItemFromCartRestApi'
  ),
  saveUnitApi: call<{ line: number; unitId: UnitId }, HttpReply<SaleAnswer>>('POST', 'sales/updateUnit', reply),
  saveItemEditApi: call<CartLine, HttpReply<SaleAnswer>>('POST', 'sales/editItemRestApi', reply),
  addPOItem2CartApi: call<object, HttpReply>('POST', 'salesPO/addPOtoCart', replyOrText('poItems2CartApi')),

  // The bill
  getTaxesInfoApi: call<void, { taxAmount: number }>('GET', 'sales/getCartTaxes', text('getTaxesInfoApi')),
  setGlobalDiscount: call<{ value: number; bPercent: boolean }, SaleAnswer>('POST', 'sales/setGlobalDiscount'),
  saveGlobalDiscount: call<object, SaleAnswer>('POST', 'sales/saveGlobalDiscount'),
  setLocalTax: call<{ bLocalTax: boolean }, unknown>('POST', 'sales/setLocalTax'),
  onChangeSaleModeApi: call<ChangeModeParams, SaleAnswer>(
    'PUT',
    'sales/changeModeRestApi',
    text('onChangeSaleModeApi')
  ),

  // Payments and completion
  addPaymentApi: call<PaymentParams, SaleAnswer>('POST', 'sales/add_paymentRestApi', text('addPaymentApi')),
  /** `payment_id` is the payment's type. */
  deletePayment4SalesApi: call<{ payment_id: string }, SaleAnswer>('GET', 'sales/delete_paymentRestApi', {
    ...text('deletePayment4SalesApi'),
    writes: true
  }),
  setPrintAfterSaleApi: call<{ sales_print_after_sale: boolean }, HttpReply>(
    'POST',
    'sales/setPrintAfterSaleRestApi',
    replyOrText('setPrintAfterSaleApi')
  ),
  setInvoiceNumberEnabledApi: call<{ sales_invoice_number_enabled: boolean }, HttpReply>(
    'POST',
    'sales/setInvoiceNumberEnabledRestApi',
    replyOrText('setInvoiceNumberEnabledApi')
  ),
  setInvoiceNumberApi: call<{ sales_invoice_number: Id }, HttpReply>('GET', 'sales/setInvoiceNumberRestApi', {
    ...replyOrText('setInvoiceNumberApi'),
    writes: true
  }),
  completeSaleApi: call<CheckoutRecord, StoredSale>('POST', 'sales/completeSaleRestApi', {
    ...text('completeSaleApi'),
    ...asBill
  }),
  quickSaleApi: call<QuickSaleRequest, StoredSale>('POST', 'sales/quickSaleRestApi', asBill),

  // The sale as a whole
  cancelSalesApi: call<void, SaleAnswer>('POST', 'sales/cancel_saleRestApi', text('cancelSalesApi')),
  suspendSalesApi: call<Dispatch | void, SaleAnswer>('PUT', 'sales/suspendSaleRestApi', text('suspendSalesApi')),
  allSuspendedSalesApi: call<void, SuspendedSale[]>(
    'GET',
    'sales/allSuspendedSalesRestApi',
    text('allSuspendedSalesApi')
  ),
  unSuspendSalesApi: call<{ suspended_sale_id: Id }, SaleAnswer>(
    'POST',
    'sales/unsuspendSaleRestApi',
    text('unSuspendSalesApi')
  ),
  deleteSuspendedSale: call<{ suspended_sale_id: Id }, unknown>('DELETE', 'sales/deleteSuspendedSale'),

  // Stored sales
  initEditSale: call<{ saleId: Id } & Omit<StoredSaleId, 'sale_id'>, SaleAnswer>('PUT', 'sales/initSalesEdit'),
  getSaleDataByIdApi: call<object, unknown>('GET', 'sales/getSaleByIdApi'),
  getSalesDocForUpdate: call<object, unknown>('GET', 'sales/getSaleDocByID'),
  /** `saleId` is the id of the document, "sale_12". */
  rePrintSale: call<{ saleId: string }, StoredSale>('GET', 'sales/printSaleRestApi'),
  multipleReprint: call<object, StoredSale[]>('GET', 'sales/printMultipleSaleRestApi'),
  getReceiptApi: call<{ saleid: Id }, { data: StoredSale & { taxesData?: TaxOfItem[] } }>(
    'GET',
    'sales/receiptRestApi',
    text('getReceiptApi')
  ),
  printReceiptApi: call<{ saleid: Id }, { data: StoredSale }>('GET', 'sales/printReceiptApi', {
    ...text('printReceiptApi'),
    writes: true
  }),
  getInvoiceApi: call<{ saleid: Id }, { data: StoredSale }>('GET', 'sales/invoiceRestApi', text('getInvoiceApi')),
  completeReturn: call<object, unknown>('POST', 'sales/completeReturn', asBill),
  /** An object with `error` is a refusal too. */
  rejectSaleByIdApi: call<object, string | { error: unknown }>('PUT', 'sales/rejectSale'),
  deleteSaleByIdApi: call<Id, unknown>('DELETE', 'sales/deleteSale', { sends: (sale_id: Id) => ({ sale_id }) }),
  deletePurchaseByIdApi: call<Id, unknown>('DELETE', 'receivings/deletePurchase', {
    sends: (receivings_id: Id) => ({ receivings_id })
  }),

  // The history of sales
  getTakingsApi: call<void, Takings>('GET', 'sales/manageRestApi', text('getTakingsApi')),
  resetWholeSaleApi: call<void, HttpReply>('GET', 'sales/deleteWholeSaleRestApi', {
    ...replyOrText('resetWholeSaleApi'),
    writes: true
  }),
  getSaleEditApi: call<{ saleid: Id }, { data: { employees: EditEmployee[]; my_info: EditedSale } }>(
    'GET',
    'sales/getEditRestApi',
    text('getSaleEditApi')
  ),
  saveEditSalesApi: call<object, { message: string }>('GET', 'sales/saveEditSalesRestApi', {
    ...text('saveEditSalesApi'),
    ...asBill,
    writes: true
  }),
  deleteSalesApi: call<object, { message: string }>('GET', 'sales/deleteSaleRestApi', {
    ...text('deleteSalesApi'),
    writes: true
  }),

  // Tables, deliveries and orders
  changeTable: call<object, HttpReply>('PUT', 'tables/changeTable', { ...reply, fails: wholeReply }),
  mergeTablesApi: call<object, HttpReply>('PUT', 'tables/mergeTables', { ...reply, fails: wholeReply }),
  saveDeliveryRetailApi: call<{ customer_id?: Id }, SavedOrder | string>(
    'POST',
    'sales/saveDeliveryRetailRestApi',
    text('saveDeliveryRetailApi')
  ),
  completeDeliverySaleApi: call<object, StoredSale>('GET', 'sales/completeDeliverySaleApiRestApi', {
    ...text('completeDeliverySaleApi'),
    ...asBill,
    writes: true
  }),
  saveOrder4PaymentcounterOrderApi: call<{ customer_id?: Id }, SaleAnswer>('GET', 'sales/saveTwoTerminalOdersRestApi', {
    ...text('saveOrder4PaymentcounterOrderApi'),
    writes: true
  }),
  completeSale4CounterOrderApi: call<{ sale_id: Id }, StoredSale>('GET', 'sales/completeSale4TwoTerminalRestApi', {
    ...text('completeSale4CounterOrderApi'),
    writes: true
  }),
  unsuspendCounterOrderApi: call<object, unknown>('GET', 'sales/unsuspendOrders4TwoTerminalRestApi', {
    ...text('unsuspendCounterOrderApi'),
    writes: true
  }),
  saveHDOrderApi: call<{ bHomeDelivery: true; deliveryCharge: number; wcInfo: CheckoutRecord }, SavedOrder>(
    'POST',
    'sales/saveHDOrderRestApi',
    asBill
  ),
  /** The order becomes the sale in progress. Some store servers answer it in `data`, some by itself. */
  loadHDOrderApi: call<{ sale_id: Id }, LoadedOrder | { data?: LoadedOrder } | string>(
    'POST',
    'sales/loadHDOrderRestApi'
  ),
  printHDOrderApi: call<object, unknown>('POST', 'sales/printHDOrderRestApi'),
  quickHDOrder: call<object, unknown>('POST', 'sales/quickHDOrder', asBill),
  completeHDOrder: call<CheckoutRecord, StoredSale>('POST', 'sales/completeHDOrder', asBill),
  saveSOOrderApi: call<object, unknown>('POST', 'sales/saveSOOrderRestApi'),
  loadSOOrderApi: call<object, unknown>('POST', 'sales/loadSOOrderRestApi'),
  quickSOOrderApi: call<object, unknown>('POST', 'sales/quickSOOrderRestApi'),
  completeSOOrderApi: call<object, unknown>('POST', 'sales/completeSOOrderRestApi'),
  printSOOrderApi: call<object, unknown>('POST', 'sales/printSOOrderRestApi'),
  saveSaleQuotationApi: call<object, unknown>('POST', 'sales/saveSQRestApi'),

  // Notes about customers
  addNoteApi: call<object, string>('GET', 'customers/SaveNotesRestApi', { ...text('addNoteApi'), writes: true }),
  getNotesApi: call<void, { results: unknown }>('GET', 'customers/getNotesRestApi', text('getNotesApi'))
}

type Client = RestClient<typeof calls>

export interface SalesServerApis extends Omit<Client, 'getNotesApi'> {
  getNotesApi(): Promise<unknown>
}

export function salesServerApis(services: Services): SalesServerApis {
  const server = restClient(services, calls)
  return {
    ...server,
    addNoteApi: async note => `adding notes${await server.addNoteApi(note)}`,
    getNotesApi: async () => (await server.getNotesApi()).results
  }
}
