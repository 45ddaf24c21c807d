/** SMS and e-mails that go out by themselves. */

/** Without `value` none of the others counts. */
export interface SmsSettings {
  value?: boolean
  afterSale?: boolean
  afterPurchase?: boolean
  toOwner?: boolean
  /** Also to the supplier after a purchase. */
  toCustomer?: boolean
  smsAfterAddingCustomer?: boolean
  enableEInvoice?: boolean
  alwaysAsk?: boolean
  /** Texts, in which AMOUNT, CUSTOMER, COMPANY, DATE and SALEID stand for the values. */
  saleSMS?: string
  creditSMS?: string
  smsMessageAfterAddingCustomer?: string
  promoSMS?: string
}

/** Without `value` none of the others counts. */
export interface EmailSettings {
  value?: boolean
  afterSale?: boolean
  toOwner?: boolean
  toCustomer?: boolean
  toOthers?: boolean
  /** Addresses separated by commas. */
  othersEmail?: string | null
}

/** Kept by the store server: how many SMS went out, transactional and promotional. */
export interface SmsCounter {
  transCounter?: number
  promoCounter?: number
}

export interface MessageSections {
  enableSMS?: SmsSettings
  enableEmail?: EmailSettings
  smsCounter?: SmsCounter
}
