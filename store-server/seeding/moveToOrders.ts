/**
 * What is paid for an order lives with the order. Earlier versions of this program left it in the cart of a till or
 * parked it, and named apart who owes a part of it.
 */
import type { Databases } from '../databases'
import type { DocumentStore } from '../documentStore'
import { changeSalesInCarts } from '../openCarts'
import { storeBill } from '../restaurant/orderBill'
import {
  customerOfOrder,
  orderIfOpen,
  orderOf,
  setCustomerOfOrder,
  type PlacedOrder,
  type TableDocument,
  type TableOrder
} from '../restaurant/tables'
import { deliveryIfOpen, keepDelivery } from '../sales/delivery/deliveryOrders'
import { isBill, type OpenSale } from '../sales/openSale/openSale'
import { nextVersion } from '../sales/openSale/saleVersion'
import { changeSuspendedSales } from '../sales/openSale/suspendedSales'

type OlderOrder = TableOrder & { debtor?: number; bill?: OpenSale }

export async function moveToOrders(databases: Databases): Promise<void> {
  const maindb = databases.stage('maindb')
  for (const table of await maindb.list<TableDocument>('table'))
    for (const order of table.orders) updateOrder(maindb, { table, order })
  const move = (sale: OpenSale) => moveToOrder(maindb, sale)
  await changeSuspendedSales(maindb, move)
  await changeSalesInCarts(maindb, move)
  await maindb.commit()
}

function updateOrder(maindb: DocumentStore, placed: PlacedOrder): void {
  const order: OlderOrder = placed.order
  const { bill, debtor, payments = [] } = order
  if (!bill && !debtor) return
  delete order.bill
  delete order.debtor
  if (debtor) setCustomerOfOrder(order, debtor)
  if (bill) storeBill({ maindb }, placed, { ...bill, payments, customer_id: customerOfOrder(order) })
  maindb.put(placed.table)
}

/** Gives what stays where it was: all, or what no open order takes. */
async function moveToOrder(maindb: DocumentStore, sale: OpenSale): Promise<OpenSale | undefined> {
  if (isBill(sale)) {
    const placed = await orderIfOpen({ maindb }, orderOf(sale))
    if (!placed) return { ...sale, loaded: undefined, table: undefined }
    // Payments that the order has already are the same ones.
    if (!placed.order.payments) storeBill({ maindb }, placed, { ...sale, version: nextVersion(undefined, '') })
    return undefined
  }
  if (!sale.delivery?.orderId) return sale
  const order = await deliveryIfOpen(maindb, sale.delivery.orderId)
  if (!order) return { ...sale, delivery: {} }
  await keepDelivery({ maindb }, order, sale)
  return undefined
}
