/** What customers have paid for sales that are not completed. It is in no report, and gone with the shop's data. */
import { sum } from '../../src/common/numbers/rounding'
import { begunBy } from '../openCarts'
import type { TableDocument } from '../restaurant/tables'
import type { CallContext } from '../restCalls'
import type { DeliveryOrder } from './delivery/deliveryOrders'
import { SALE_ON_CREDIT, type Payment } from './openSale/openSale'
import { roundingOf } from './openSale/saleAnswer'
import { suspendedSales } from './openSale/suspendedSales'

export async function paidForUnfinishedSales({ maindb, settings }: CallContext): Promise<number> {
  const carts = (await begunBy(maindb)).flatMap(({ sale }) => sale ?? [])
  const parked = await suspendedSales(maindb)
  const orders = (await maindb.list<TableDocument>('table')).flatMap(table => table.orders)
  const deliveries = (await maindb.list<DeliveryOrder>('hd')).filter(({ orderStatus }) => !orderStatus)
  const sales: { payments?: Payment[] }[] = [
    ...carts,
    ...parked,
    ...orders,
    ...deliveries.map(({ saleDoc }) => saleDoc)
  ]
  const received = sales
    .flatMap(({ payments = [] }) => payments)
    .filter(({ payment_amount, payment_type }) => payment_type !== SALE_ON_CREDIT && payment_amount > 0)
  return sum(
    received.map(({ payment_amount }) => payment_amount),
    roundingOf(settings)
  )
}
