import { noteOnOrder } from '../../src/cart/servedOrder'
import type { CallContext } from '../restCalls'
import type { SaleLine } from '../sales/openSale/openSale'
import { transactionTime } from '../sales/storedSale/checkoutDetails'
import { employeeName } from '../sales/storedSale/saleDocument'
import { kotItem } from './kotLines'
import type { PlacedOrder } from './tables'

/** A quantity below 0 is not to be cooked any more. */
export function tellKitchen(
  { push, session, settings }: CallContext,
  { table, order }: PlacedOrder,
  lines: SaleLine[]
): void {
  const changed = lines.filter(({ quantity }) => quantity)
  if (!changed.length) return
  const kot_items = changed.map(line => ({ ...kotItem(line), categoryId: line.categoryId }))
  push('printKotReceipt', {
    kotInfo: { kot_items },
    user: employeeName(session.user),
    tableNo: table.table_no,
    order_no: order.order_no,
    note: noteOnOrder(order),
    sale_time: transactionTime(Date.now(), settings)
  })
}
