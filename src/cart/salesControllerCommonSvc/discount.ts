/** The discount on the whole bill, typed as a percent or as an amount. */
export interface DiscountKit {
  /** Why the typed discount can't be given; empty when it can. */
  globalDiscountError: string

  calculateAmt(): void
  calculatePercent(): void
  checkGlobalDisCondition(): boolean
  /** Without the flag the value is a percent. */
  setGlobalDiscount(value: number, isAmount?: boolean): Promise<void>
}
