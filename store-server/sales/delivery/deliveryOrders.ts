/** Goods on their way to a customer. An order books neither stock nor an invoice number: its billing does. */
import dayjs from 'dayjs'
import type { StoredDocument } from '../../documents'
import type { DocumentStore } from '../../documentStore'
import { refuse } from '../../refusal'
import type { CallContext } from '../../restCalls'
import { customerName, customerOfSale } from '../openSale/customerOfSale'
import { quantityOf, type OpenSale } from '../openSale/openSale'

export interface DeliveryOrder extends StoredDocument {
  orderStatus: '' | 'completed'
  saleDoc: OpenSale
  employee: string
  /** In ms. */
  time: number
  /** What the list of orders shows. */
  sale_id: number
  customer_name: string
  sale_time: string
  totalItems: number
}

type OrderHead = Pick<DeliveryOrder, 'sale_id' | 'customer_name' | 'employee' | 'time'>

/** Lists show its last eight characters. */
export const listedTime = (time: number) => dayjs(time).format('YYYY-MM-DD HH:mm:ss')

export const deliveryOrder = (sale: OpenSale, head: OrderHead): DeliveryOrder => ({
  ...head,
  _id: `hd_${head.sale_id}`,
  orderStatus: '',
  saleDoc: { ...sale, delivery: { orderId: head.sale_id } },
  sale_time: listedTime(head.time),
  totalItems: quantityOf(sale.lines)
})

export async function storedOrder(maindb: DocumentStore, orderId: number): Promise<DeliveryOrder> {
  const order = await maindb.get<DeliveryOrder>(`hd_${orderId}`)
  return order && !order.deleted ? order : refuse('There is no such order.')
}

export async function openOrder(maindb: DocumentStore, orderId: number): Promise<DeliveryOrder> {
  const order = await storedOrder(maindb, orderId)
  return order.orderStatus === 'completed' ? refuse('This order is billed already.') : order
}

export async function deliveryIfOpen(maindb: DocumentStore, orderId: number): Promise<DeliveryOrder | undefined> {
  const order = await maindb.get<DeliveryOrder>(`hd_${orderId}`)
  return order?.deleted || order?.orderStatus ? undefined : order
}

export async function keepDelivery(
  { maindb }: Pick<CallContext, 'maindb'>,
  order: DeliveryOrder,
  sale: OpenSale
): Promise<void> {
  const customer = await customerOfSale(sale, maindb)
  maindb.put(deliveryOrder(sale, { ...order, customer_name: customer ? customerName(customer) : order.customer_name }))
}

/**
 * Closes the order that the sale was made from, so that it is billed only once, in whatever way and on whatever
 * terminal it is paid.
 */
export async function closeOrderOf(maindb: DocumentStore, { delivery }: OpenSale): Promise<void> {
  if (!delivery?.orderId) return
  const closed: DeliveryOrder = { ...(await openOrder(maindb, delivery.orderId)), orderStatus: 'completed' }
  maindb.put(closed)
}
