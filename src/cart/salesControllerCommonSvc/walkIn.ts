/** A customer without a record: what is typed at checkout, kept over the screens of the sale. */
export interface WalkInKit {
  setInvoiceCustomerName(name: string): void
  /** A number that just one customer has makes the sale that customer's. */
  setInvoiceCustomerNumber(number: string): Promise<void>
  /** A user of the marketplace, whose app scanned the bill. */
  setInvoiceQuorvId(quorvNumber?: string, nickName?: string, phone?: string): Promise<void>
  setChequeNo(text: string): void
}
