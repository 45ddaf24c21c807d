/** The calls of the tables screen. */
import type { Services } from '../core/services'
import type { ParkedAnswer } from '../cart/parkedSales'
import type { ServerSale } from '../cart/serverSale'
import { call, refusalOr, restClient, type HttpReply, type RestClient } from '../common/restClient'
import type { Reservation } from './reservations/reservation'
import type { NewOrderRecord, NewTable, OrderKey, TableNo } from './tableDocument'

export interface BillRequest extends OrderKey {
  sale_id: ''
  isOnlyPrintBill?: boolean
}

export type OrderBill = ServerSale & { customer_phoneNo?: string }

const calls = {
  createTableApi: call<NewTable, { status: string }>('POST', 'tables/createTableRestApi'),
  deleteTableApi: call<{ table_no: TableNo }, HttpReply>('POST', 'tables/deleteTableApiRestApi', { resolves: 'reply' }),
  deleteOrdersOfTableApi: call<OrderKey, HttpReply>('POST', 'sales/deleteOrdersOfTableRestApi', { resolves: 'reply' }),
  getMaxOrderNoApi: call<{ table_no: TableNo }, unknown>('GET', 'sales/get_max_order_numberRestApi', {
    fails: refusalOr('getOrders4ThisTableApiError')
  }),
  /** `data`: the reservations that hold the table now. */
  checkAlreadyReservedApi: call<NewOrderRecord, { data: Reservation[] }>(
    'GET',
    'tableReservations/checkAlreadyReservedRestApi'
  ),
  checkReservation4tableApi: call<{ tableNo: TableNo }, Reservation[]>(
    'GET',
    'tableReservations/checkReservation4tableRestApi',
    { fails: refusalOr('getKOTApi') }
  ),
  getCustomersApi: call<void, unknown>('GET', 'customers/getCustomersRestApi', { fails: refusalOr('getCustomersApi') }),
  allSuspendedSalesApi: call<void, ParkedAnswer>('GET', 'sales/allSuspendedSalesRestApi', {
    fails: refusalOr('allSuspendedSalesApi')
  }),
  getBillForOrder: call<BillRequest, OrderBill>('GET', 'sales/getOrderBill', {
    writes: true,
    fails: refusalOr('allSuspendedSalesApi')
  })
}

export interface RestaurantServerApis extends Omit<RestClient<typeof calls>, 'createTableApi'> {
  /** "exists" when the number is taken. */
  createTableApi(table: NewTable): Promise<string>
}

export function restaurantServerApis(services: Services): RestaurantServerApis {
  const server = restClient(services, calls)
  return { ...server, createTableApi: async table => (await server.createTableApi(table)).status }
}
