/** The calls about the order of a table. None of them carries its items: those are in the store server's cart. */
import { asBill } from '../common/billTexts'
import type { Services } from '../core/services'
import type { CheckoutRecord } from '../cart/checkoutRecord'
import type { Add2CartParams } from '../cart/salesServerApis'
import type { ServedOrder, SPLIT_BILL } from '../cart/servedOrder'
import type { SaleAnswer, StoredSale } from '../cart/serverSale'
import { call, refusalOr, restClient, type FailedReply, type HttpReply, type RestClient } from '../common/restClient'
import type { Kot, KotItem, OrderKey, TableNo } from './tableDocument'

export interface SaveTableOrderParams extends OrderKey, Pick<ServedOrder, 'guests' | 'reservation_id' | 'order_desc'> {
  isNewOrder?: boolean
  isItEditKot?: boolean

  /** Of an edit only. */
  sales_id4kot?: Kot['sale_id']
  kotSaleTime?: Kot['sale_time']
  noOfKos?: number
  deleteKOT?: true
}

export interface KotAnswer {
  kotPrintInfo?: { order_no: number }
}

export interface KotOfOrder {
  doc: { sales_items: KotItem[] }
}

export interface OrderCheckout
  extends
    OrderKey,
    Pick<ServedOrder, 'reservation_id' | 'invoice_no' | 'prefix'>,
    Pick<CheckoutRecord, 'wcInfo' | 'state_name' | 'comment'> {
  timeStamp: string
  checkNo?: string
  print_after_sale: boolean
}

/** Units of one line of the order: `index` is the place of its KOT, `indx` its place in that KOT. */
export interface SplitLine extends KotItem {
  index: number
  indx: number
}

export interface SplitBillData {
  tableno4split?: TableNo
  order_no4split?: number | ''
  guest_no?: ServedOrder['guests']
  order_desc: typeof SPLIT_BILL
  mainSplitBill: KotItem[][]
  newSplitBill: Record<string, SplitLine>
  reservation?: ServedOrder['reservation_id']
}

const text = (operation: string) => ({ fails: refusalOr(operation) })

const calls = {
  saveTableOrderApi: call<SaveTableOrderParams, KotAnswer | ''>('POST', 'sales/saveTableOrderRestApi'),
  getItemsForTableOrderApi: call<OrderKey, HttpReply<{ orderItems: KotOfOrder[] }>>(
    'POST',
    'sales/getItemsForTableOrderRestApi',
    { resolves: 'reply', ...text('getItemsForTableOrderApiError') }
  ),
  loadAllOrderItemBeforeCheckOutApi: call<OrderKey, SaleAnswer>(
    'POST',
    'sales/loadAllOrderItemBeforeCheckOutRestApi',
    text('loadAllOrderItemBeforeCheckOutApi')
  ),
  putBackOnBillApi: call<{ line: number }, SaleAnswer>('POST', 'sales/putBackOnBill'),
  loadKotToCartApi: call<{ sale_id?: Kot['sale_id'] }, SaleAnswer>('POST', 'sales/loadKotToCartRestApi'),
  completeTakeOrderApi: call<OrderCheckout, StoredSale>('POST', 'sales/completeTakeOrderRestApi', asBill),
  deleteOrdersOfTableApi: call<OrderKey, unknown>(
    'POST',
    'sales/deleteOrdersOfTableRestApi',
    text('deleteOrdersOfTableError')
  ),
  deleteCustomer4OrdersApi: call<OrderKey, unknown>('GET', 'sales/deleteCustomer4OrderRestApi', {
    writes: true,
    fails: ({ status }: FailedReply) => `Error While deleting Customer for order(HTTP status${status})`
  }),
  deletePresentOrderApi: call<OrderKey, unknown>('GET', 'tables/deletePresentOrderApiRestApi', {
    ...text('suspendSalesApi'),
    writes: true
  }),
  deleteKotForOrderApi: call<OrderKey & Pick<Kot, 'sale_id'>, unknown>('GET', 'sales/deleteKotForOrderRestApi', {
    ...text('suspendSalesApi'),
    writes: true
  }),
  /** Both sides travel as JSON texts: as a list the main side would be one parameter for each KOT. */
  splitBillApi: call<SplitBillData, unknown>('GET', 'sales/splitBillRestApi', {
    writes: true,
    ...text('splitBillError'),
    sends: (split: SplitBillData) => ({ ...split, mainSplitBill: JSON.stringify(split.mainSplitBill) })
  }),

  cancelSalesApi: call<void, SaleAnswer>('GET', 'sales/cancel_saleRestApi', {
    ...text('cancelSalesApi'),
    writes: true
  }),
  addItem2CartApi: call<Add2CartParams, SaleAnswer>('GET', 'sales/additemRestApi', {
    ...text('addItem2CartApi'),
    writes: true
  }),
  saveGiftApi: call<object, unknown>('POST', 'customersLoyality/createOrUpdateCustomersLoyality', text('saveGiftApi')),
  getEmployeeGrantDetails4loyalityApi: call<object, unknown>(
    'GET',
    'EmployeesRestApiCntrlr/getEmployeeGrantDetails4loyalityRestApi',
    text('EmployeeGrantDetailsError')
  )
}

export interface TakeOrderServerApis extends Omit<RestClient<typeof calls>, 'saveTableOrderApi'> {
  saveTableOrderApi(request: SaveTableOrderParams): Promise<KotAnswer>
}

export function takeOrderServerApis(services: Services): TakeOrderServerApis {
  const server = restClient(services, calls)
  return { ...server, saveTableOrderApi: async request => (await server.saveTableOrderApi(request)) || {} }
}
