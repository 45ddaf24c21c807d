/** KOTs as the rows of a paged list, and the paid orders to make such a list of. */
import type { Services } from '../../core/services'
import { openedMaindb } from '../../store-link/databases/openedDatabase'
import type { Kot, TableNo, TableOrder } from '../tableDocument'

export interface OrdersRow {
  _id: TableNo
  _rev?: string
  orders: TableOrder[]
}

export type KotRow = Kot & Record<string, unknown>

export function formatDataPagination(rows: readonly OrdersRow[]): KotRow[] {
  return rows.flatMap(({ _id, orders }) =>
    orders.flatMap(order =>
      (order.Kots ?? []).map((kot, place) => ({
        ...kot,
        'Table No': String(_id).split('_')[1] ?? _id,
        'Order No': order.order_no,
        'Kot No': place + 1,
        'Invoice No': order.invoice_id || '--',
        'Invoice Time': order.invoice_time || '--',
        Staus: order.invoice_time ? 'Completed' : 'Running Kot',
        billTotal: order.total || 0
      }))
    )
  )
}

export async function getAllCheckoutOrder(services: Services): Promise<OrdersRow[]> {
  try {
    const rows = await services.pouchQuerySvc.queryDocsByViewName(
      'all_checkout_order',
      'checkout_order',
      { include_docs: true },
      openedMaindb(services)
    )
    return rows.map(({ doc }) => {
      const { _rev, order, table_no } = doc as typeof doc & { table_no: TableNo; order: TableOrder }
      return { _id: table_no, _rev, orders: [order] }
    })
  } catch (error) {
    services.loggerSvc.error(error)
    throw 'query falied'
  }
}
