/** Orders that are paid later. */
import { fields, optional, record } from '../promises'

const state = fields('deleted orderStatus')

export const orders = {
  /** Deliveries. */
  hd_: record({ ...state, ...fields('sale_id customer_name sale_time totalItems') }),
  /** Sales orders and quotations. */
  so_: record({ ...state, sales_info: optional(record(fields('dlvDate'))) }),
  sq_: record({ ...state, sales_info: optional(record(fields('nxtCDate'))) })
}
