/** Tables and their orders, as the calls of the restaurant find and change them. */
import { z } from 'zod'
import { ADMIN_PROFILE } from '../people/employees'
import type * as Read from '../../src/restaurant/tableDocument'
import * as field from '../fields'
import { LOCAL_PREFIX } from '../documentStore'
import { refuse } from '../refusal'
import type { CallContext } from '../restCalls'
import type { OpenSale, Payment } from '../sales/openSale/openSale'
import type { SaleVersion } from '../sales/openSale/saleVersion'

export interface Kot extends Read.Kot {
  sale_id: number
  /** Rises with each edit: carts that were filled from an earlier one are out of date. */
  version: number
}

export interface TableOrder extends Read.TableOrder {
  order_no: number
  parent_order_no: number
  Kots: Kot[]
  /** Absent: none. */
  payments?: Payment[]
  /** Of its bill. Absent until somebody makes it. */
  version?: SaleVersion
}

export interface TableDocument extends Read.TableDocument {
  table_no: string
  orders: TableOrder[]
  /** The highest order number given so far. */
  lastOrderNo: number
}

/** An order with the table that holds it: changes of the one are stored with the other. */
export interface PlacedOrder {
  table: TableDocument
  order: TableOrder
}

/** `parent_order_no` of an order that was never split. */
export const NO_PARENT = -1

export const tableNumber = field.filledText('Table No required')
export const orderRequest = z.object({ table_no: tableNumber, order_no: field.id })
/** For calls that also serve without a table, and for an order that has no number yet. */
export const orderIfAnyRequest = z.object({ table_no: field.optional(tableNumber), order_no: field.optional(field.id) })
export type OrderKey = z.output<typeof orderRequest>

export type Tables = Pick<CallContext, 'maindb'>

export const newTable = (table_no: string, desc = ''): TableDocument => ({
  _id: `table_${table_no}`,
  table_no,
  desc,
  orders: [],
  lastOrderNo: 0
})

export async function findTable({ maindb }: Tables, table_no: string): Promise<TableDocument> {
  return (await maindb.get<TableDocument>(`table_${table_no}`)) ?? refuse(`There is no table ${table_no} any more.`)
}

export async function orderIfOpen({ maindb }: Tables, key: OrderKey): Promise<PlacedOrder | undefined> {
  const table = await maindb.get<TableDocument>(`table_${key.table_no}`)
  const order = table?.orders.find(({ order_no }) => order_no === key.order_no)
  return table && order && { table, order }
}

export async function findOrder(context: Tables, key: OrderKey): Promise<PlacedOrder> {
  return (
    (await orderIfOpen(context, key)) ??
    refuse(`Order ${key.order_no} of table ${key.table_no} is not open any more: it was paid or cancelled.`)
  )
}

export function addOrder(
  table: TableDocument,
  details: Pick<TableOrder, 'guests' | 'order_desc' | 'reservation_id'>
): TableOrder {
  const order = { ...details, order_no: ++table.lastOrderNo, parent_order_no: NO_PARENT, Kots: [] }
  table.orders.push(order)
  return order
}

export const kotId = (sale_id: number) => `kot_${sale_id}`

/** No device copies it: with all its lines a bill would go to each phone of the restaurant at every press. */
export const billId = ({ table, order }: PlacedOrder) => `${LOCAL_PREFIX}bill_${table.table_no}_${order.order_no}`

export const orderOf = ({ table }: OpenSale): OrderKey => ({ table_no: table!.tableNo, order_no: table!.order_no })

export function checkNotPaid({ payments }: TableOrder): void {
  if (!payments) return
  refuse('Money has been taken for this order. Somebody who may take payments has to give it back on the bill first.')
}

export function removeOrder({ maindb }: Tables, placed: PlacedOrder): void {
  const { table, order } = placed
  for (const { sale_id } of order.Kots) maindb.remove(kotId(sale_id))
  maindb.remove(billId(placed))
  const printed = table.printedOrders?.filter(order_no => order_no !== order.order_no)
  table.orders = table.orders.filter(other => other !== order)
  table.printedOrders = printed?.length ? printed : undefined
  maindb.put(table)
}

export const isPrinted = ({ table, order }: PlacedOrder) => table.printedOrders?.includes(order.order_no) ?? false

/** The guests have the bill in their hands: what is on it may not quietly become less. */
export function checkNotPrinted({ session }: CallContext, placed: PlacedOrder, action: 'edited' | 'cancelled'): void {
  if (isPrinted(placed) && session.user.profile !== ADMIN_PROFILE)
    refuse(`This order cant be ${action}, because bill is already generated`)
}

export const customerOfOrder = ({ Kots }: TableOrder): number | undefined =>
  Kots.findLast(({ customer_id }) => customer_id)?.customer_id ?? undefined

export function setCustomerOfOrder({ Kots }: TableOrder, customer_id: number | null = null): void {
  for (const kot of Kots) kot.customer_id = customer_id
}
