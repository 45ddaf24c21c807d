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

declare module '../core/appState' {
  interface AppState {
    /** The order was there before it was opened: it can be billed. */
    processOrder?: boolean
    currentTableNo?: number | string
    currentTableOrder?: ServedOrder
  }
}
