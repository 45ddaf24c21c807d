/** What screens show of a table besides its document. */
import dayjs from 'dayjs'
import type { PouchDbItem } from '../../store-link/databases/documentCollection'
import type { TableDocument, TableOrder } from '../tableDocument'

export interface OrderEntry extends TableOrder {
  /** Of its earliest KOT: "9:5  26/3/2024"; 0 without one. */
  orderTime: string | 0
  /** Of its last KOT that has one. */
  customer_id: number | null
}

export interface TableEntry extends TableDocument {
  orders: OrderEntry[]
  /** Its place in the list. */
  readonly index: number
  totGuests: number
  /** Of its earliest KOT, in ms; 0 without one. */
  sale_time: number
}

const NO_PARENT = -1

export function deriveValues(table: PouchDbItem<TableEntry>): void {
  const orders: TableOrder[] = table.orders ?? []
  table.orders = orders.map(orderEntry)
  table.totGuests = guestsOf(orders)
  table.sale_time = startOf(orders)
  Object.defineProperty(table, 'index', { get: () => table.$index, enumerable: true })
}

function orderEntry(order: TableOrder): OrderEntry {
  const start = startOf([order])
  return {
    ...order,
    orderTime: start ? dayjs(start).format('H:m  D/M/YYYY') : 0,
    customer_id: order.Kots?.findLast(({ customer_id }) => customer_id != null)?.customer_id ?? null
  }
}

function startOf(orders: TableOrder[]): number {
  const times = orders.flatMap(({ Kots = [] }) => Kots.map(({ sale_time }) => +new Date(sale_time)))
  return times.length ? Math.min(...times) : 0
}

/** Orders that were split from one order belong to the same guests, who are counted once. */
function guestsOf(orders: TableOrder[]): number {
  const parents = orders.map(({ parent_order_no }) => parseInt(String(parent_order_no)) || NO_PARENT)
  return orders
    .filter((_order, place) => parents[place] === NO_PARENT || parents.indexOf(parents[place]) === place)
    .reduce((sum, { guests }) => sum + (parseInt(String(guests)) || 0), 0)
}
