/** The order of a table that the cart is being filled for. */
export interface ServedOrder {
  /** Absent until the store server has its first KOT. */
  order_no?: number | ''
  guests?: number | string | null
  reservation_id?: number | string
  order_desc?: string
  customer_id?: number | '' | null
  invoice_no?: number | string
  prefix?: string
}

/** The description of an order that was split off another. */
export const SPLIT_BILL = 'splitBill'

/** What the waiter wrote on the order for the kitchen, such as "No nuts". */
export const noteOnOrder = ({ order_desc }: Pick<ServedOrder, 'order_desc'> = {}) =>
  order_desc === SPLIT_BILL ? undefined : order_desc

declare module '../core/appState' {
  interface AppState {
    /** The order was there before it was opened: it can be billed. */
    processOrder?: boolean
    currentTableNo?: number | string
    currentTableOrder?: ServedOrder
  }
}
