/*
 * Builds today's delivery orders out of a shop's existing documents. Customers and items are
 * picked from the list by id prefix, carts are filled from the lines on offer, and each cart
 * becomes a sale and then an order.
 */
import type { CustomerDocument, ItemDocument, StoredDocument } from '../documents'
import { deliveryOrder, type DeliveryOrder } from '../sales/delivery/deliveryOrders'
import { customerName } from '../sales/openSale/customerOfSale'
import { newSale } from '../sales/openSale/openSale'
import { employeeName } from '../sales/storedSale/saleDocument'
import { filledCart, offeredLines } from './carts'
import { timesToday } from './dates'
import { employeeDocument } from './employees'
import { randomNumbers } from './random'
import { demoSettings } from './settings'

const ORDERS = 4

/** Today's orders of the shop with these documents. The first one is billed, the others are on their way. */
export async function demoDeliveries(shop: StoredDocument[], now: number): Promise<DeliveryOrder[]> {
  // The underscore matters: without it "customer" would also match the id customers_tags.
  const ofType = <Doc>(type: string) => shop.filter(({ _id }) => _id.startsWith(`${type}_`)) as Doc[]
  const settings = demoSettings()
  const offered = await offeredLines(ofType<ItemDocument>('item'), settings)
  const nearby = ofType<CustomerDocument>('customer').filter(
    ({ state_name }) => state_name === settings.ownersInfo.state
  )
  const employee = employeeName(employeeDocument(3, 'retail'))
  const random = randomNumbers(ORDERS)

  return timesToday(ORDERS, now).map((time, index) => {
    // Counts back from the end, so order 0 goes to the last customer in the owner's state; with
    // fewer such customers than orders this is undefined and the next lines throw.
    const customer = nearby[nearby.length - 1 - index]
    const lines = filledCart(offered, random)
    const sale = { ...newSale(), lines, lastLine: lines.length, customer_id: customer.person_id }
    const order = deliveryOrder(sale, { sale_id: index + 1, customer_name: customerName(customer), employee, time })
    // Index 0 is falsy, so just the first order gets the completed status.
    return index ? order : { ...order, orderStatus: 'completed' }
  })
}
