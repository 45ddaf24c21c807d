import type { ShopSettings } from '../../core/appState'

/** The payment types by which a bill is not paid but owed. Stored payments and the store server know them by these texts. */
export const SALE_ON_CREDIT = 'Sale on credit'
export const PURCHASE_ON_CREDIT = 'Purchase On Credit'
export const CREDIT_PAYMENTS = [SALE_ON_CREDIT, PURCHASE_ON_CREDIT]

type PaymentTypes = Pick<ShopSettings, 'creditPaymentOptions' | 'paymentTerms'>

/** The ways in which money moves for refunds and debts. Some shops have credit in their list of payment types too. */
export function moneyTypes({ creditPaymentOptions = {}, paymentTerms }: PaymentTypes = {}): string[] {
  const listed = paymentTerms?.value ?? Object.keys(creditPaymentOptions)
  const types = listed.filter(type => !CREDIT_PAYMENTS.includes(type))
  return types.length ? types : ['Cash']
}
