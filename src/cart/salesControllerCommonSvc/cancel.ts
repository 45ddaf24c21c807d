/** Giving up the sale in progress. */
export interface CancelKit {
  /** Asks first. */
  clearCart(): void
  cancelSale(): Promise<void>
  /** Cancels without any other step. */
  clearCartB4Enter(): Promise<void>
}
