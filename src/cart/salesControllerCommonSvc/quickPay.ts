/** A cash sale in two presses, and the way back from a checkout that was not confirmed. */
export interface QuickPayKit {
  /** The amount that the quick cash sale takes. */
  tenderedAmt?: number
  /** Its question is open, or its sale on the way: the button must not start a second one. */
  isQuickPayDisabled: boolean
  /** The same for the button "Check Out". */
  checkOutFlag: boolean

  doQuickSale(amount: number): void
  cancelCheckout(): void
}
