/** Goods on their way to a customer. An order books neither stock nor an invoice number: its billing does. */
import dayjs from 'dayjs'
import type { StoredDocument } from '../../documents'
import type { DocumentStore } from '../../documentStore'
import { refuse } from '../../refusal'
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

/** Whether the sale came from an order that is still open, and is that order again. */
export async function putBackOrder(maindb: DocumentStore, sale: OpenSale): Promise<boolean> {
  const order = sale.delivery?.orderId && (await maindb.get<DeliveryOrder>(`hd_${sale.delivery.orderId}`))
  if (!order || order.deleted || order.orderStatus || !sale.lines.length) return false
  maindb.put(deliveryOrder(sale, order))
  return true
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
