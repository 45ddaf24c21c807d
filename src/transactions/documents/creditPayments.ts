/** The payment types by which a bill is not paid but owed. Stored payments and the store server know them by these texts. */
export const SALE_ON_CREDIT = 'Sale on credit'
export const PURCHASE_ON_CREDIT = 'Purchase On Credit'
