/** Payments, and what is checked before one goes to the store server. */
export interface PaymentKit {
  /** The chosen type. */
  payment_type: string
  /** With the chosen type no amount can be taken. */
  isNotValidPayment?: boolean
  /** The amount due, and the bill without its delivery charge. */
  paymntAmt: { value: number; customerHasToPay: number }

  /** Choosing a type. */
  vaildatePayment(paymentType?: string): boolean
  validateCreditLimit(paymentType: string, amount: number): boolean
  addPayment(paymentType: string, amount?: number, giftCardNumber?: string, giftCardAmount?: number, reference?: string): void
  checkPaymentAmtTendered(): void
  amtTenderedPopup(): void
  handlePayableAmt(): void
}
