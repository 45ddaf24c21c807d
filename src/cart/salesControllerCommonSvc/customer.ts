/** A customer of the directory on the sale. */
export interface CustomerKit {
  /** Name of the customer who was attached by what was typed about a walk-in. */
  custName?: string
  /** What the customer owes; undefined while that can't be read, so that no credit is given. */
  creditUsedAmount?: number

  openCustomerSelect(): void
  /** Fills the checkout record from the customer's and puts the customer on the sale. */
  setCustomerdata(customer: { _id: string }): Promise<void>
  /** False: refused, the customer stays. */
  removeCustomer(): Promise<boolean | void>
  isSaleOnCredit(): boolean
  isSaleOnRedeem(): boolean
  getPendingPaymentsByCustomer(customerId: number): Promise<void>
}
