/** The store server's calls about the purchase in progress and about stored purchases. */
import { asBill } from '../common/billTexts'
import { storedPurchaseCalls } from '../bills/storedPurchaseCalls'
import { call, refusalOr, restClient, wholeReply, type HttpReply, type RestClient } from '../common/restClient'
import type { UniqueDetails } from '../common/screenKit'
import { withSentImeis } from '../common/screenKit/uniqueNumbers'
import type { Services } from '../core/services'
import type { BillDiscount, PurchaseLine, PurchaseReceipt, ReceiveData } from './serverPurchase'

type Id = number | string

/** `item` is the item's number; the other fields differ by sender. */
export interface ItemRequest {
  item: Id
}

export interface ModeRequest {
  mode: string
  stock_location?: string
}

/** The details of the purchase travel with each payment. */
export interface PaymentParams {
  payment_type: string
  /**
   * Either a number or the empty text; the type admits no other text.
   */
  amount_tendered: number | ''
  ref_no?: string
  comment: string
  checkNo: string
  invoiceNumber?: string
  print_after_sale?: boolean
  purchaseDateTime?: Date
  wcInfo?: object
}

/**
 * The invoice number goes out as `invoice_number` here but as `invoiceNumber` with a payment, so
 * one object can't serve both requests unchanged. The date, optional there, is required here.
 */
export interface Completion extends Pick<PaymentParams, 'comment' | 'checkNo' | 'print_after_sale'> {
  invoice_number?: string
  purchaseDateTime: Date
  timeStamp: string
  bLocalTax?: boolean
  /** Only while a stored purchase is edited. */
  purchaseIdToEdit?: Id
}

/**
 * Calls typed with this hand over the HTTP reply with the purchase inside it, where a call typed
 * `ReceiveData` hands over the purchase itself.
 */
type WholeReply = HttpReply<ReceiveData>

/**
 * Goes with the result type `WholeReply`: an entry states the two separately, so keep them in
 * step. Without `as const` the literal 'reply' would widen to string.
 */
const reply = { resolves: 'reply' } as const
/**
 * Wraps a bare argument in an object with one named field: `under('payment_id')` turns 'Cash' into
 * { payment_id: 'Cash' }. Callers pass the plain value and needn't know the field's name.
 */
const under = (name: string) => ({ sends: (value: unknown) => ({ [name]: value }) })

/**
 * Passes the fields on as given, except that each entry of `uniqueDetails` goes through
 * `withSentImeis`. A request without that list, such as { item: 7 }, gets `uniqueDetails:
 * undefined`, not an empty list.
 */
const goods = {
  sends: ({ uniqueDetails, ...rest }: { uniqueDetails?: UniqueDetails[] }) => ({
    ...rest,
    uniqueDetails: uniqueDetails?.map(withSentImeis)
  })
}

/**
 * Each key becomes a method of the client. Options are combined by spreading, where a later key
 * replaces an equal earlier one: `goods` and `under` both set `sends`, so an entry can use only
 * one of them, while `reply` goes with either. The GET entries that set or delete something carry
 * `writes: true`, since their verb alone would not tell.
 */
const calls = {
  getReceivingsApi: call<void, ReceiveData>('GET', 'receivings/getReceivingsRestApi'),
  onChangeReceivingsModeApi: call<ModeRequest, ReceiveData>('PUT', 'receivings/changeModeRestApi'),
  addItem2ReceivingsCartApi: call<ItemRequest, ReceiveData>('PUT', 'receivings/additem2ReceivingsRestApi', goods),
  removeItemfromReceivingsCartApi: call<ItemRequest, ReceiveData>(
    'PUT',
    'receivings/removeItemfromReceivingsRestApi',
    goods
  ),
  /** Here `item` is the number of the line. */
  DeleteItemFromRecCartApi: call<ItemRequest, ReceiveData>('POST', 'receivings/DeleteItemFromCartRestApi'),
  saveRecvItemEditApi: call<PurchaseLine, WholeReply>('PUT', 'receivings/editRecvItemRestApi', {
    ...goods,
    ...reply
  }),
  cancelReceivingsApi: call<void, ReceiveData>('POST', 'receivings/cancelReceivingsRestApi'),
  setLocalTax: call<{ bLocalTax: boolean }, ReceiveData>('POST', 'receivings/setLocalTax', under('params')),
  setGlobalDiscount: call<BillDiscount, WholeReply>('POST', 'receivings/setGlobalDiscount', {
    ...under('params'),
    ...reply,
    fails: wholeReply
  }),

  addPaymentApi: call<PaymentParams, ReceiveData>('POST', 'receivings/add_paymentRestApi', {
    ...asBill,
    fails: refusalOr('cancelSalesApi')
  }),
  /** Takes the type of the payment. */
  deletePayment4ReceivingsApi: call<string, ReceiveData>('GET', 'receivings/delete_paymentRestApi', {
    writes: true,
    ...under('payment_id'),
    fails: ({ status }) => `Error While deleting Customer for order(HTTP status${status})`
  }),
  completeReceiveApi: call<Completion, PurchaseReceipt>('PUT', 'receivings/completeReceiveRestApi', asBill),
  set_invoice_number_enabled4Recevings: call<boolean, WholeReply>(
    'GET',
    'receivings/set_invoice_number_enabledRestApi',
    { writes: true, ...under('sales_invoice_number_enabled'), ...reply }
  ),
  setInvoiceNumber4Recevings: call<Id, WholeReply>('GET', 'receivings/setInvoiceNumber4RecevingsRestApi', {
    writes: true,
    ...under('recevings_invoice_number'),
    ...reply
  }),
  setPrintAfterRecvApi: call<object, WholeReply>('GET', 'receivings/set_print_after_saleRestApi', {
    ...reply,
    writes: true
  }),

  ...storedPurchaseCalls,
  initEditPurchase: call<{ receivingId: Id }, ReceiveData>('PUT', 'receivings/initEditPurchase'),
  deletePurchaseByIdApi: call<Id, unknown>('DELETE', 'receivings/deletePurchase', under('receivings_id')),
  completeReturn: call<object, unknown>('POST', 'receivings/completeReturn', asBill)
}

/**
 * Derived from the table, so a new entry is on the type at once and a renamed one becomes a type
 * error at its callers.
 */
export type ReceivingsServerApis = RestClient<typeof calls>

export function receivingsServerApis(services: Services): ReceivingsServerApis {
  return restClient(services, calls)
}
