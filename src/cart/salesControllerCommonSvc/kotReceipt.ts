/** The kitchen's receipt of a table order, for phones that print themselves. */
export interface KotReceipt {
  table_no?: number | string
  timeStamp?: Date
  order_no?: number | string
  employee?: object
  employeename?: string
  /** Sum of the quantities. */
  total?: number
  cart: { name: string; quantity: number }[]
}

export interface KotReceiptKit {
  kotReciptData: KotReceipt
  createKotReceiptModalInstance(): Promise<void>
  closeKotReciptModel(): void
}
