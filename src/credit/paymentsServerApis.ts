import { asBill } from '../common/billTexts'
import { call, refusalOr, restClient, type RestClient } from '../common/restClient'
import type { Services } from '../core/services'
import type { PaymentRow } from './paymentRows'

export interface CreditPaymentRequest {
  customerId?: number
  supplierId?: number
  /** Payment type to amount. */
  payments: Record<string, number>
  pendingTransactions: readonly object[]
  comment: string
  print_after_sale: boolean
  paymentsView: readonly PaymentRow[]
}

/** With `error` the payment was refused. */
interface CreditPaymentReply {
  error?: string
  employee?: string
}

const payment = (key: string) =>
  call<CreditPaymentRequest, CreditPaymentReply>('POST', key, { fails: refusalOr('completeSaleApi'), ...asBill })

const calls = {
  completeCustomerCreditPaymentApi: payment('sales/makeCustomerCreditPayment'),
  completeSupplierCreditPaymentApi: payment('receivings/makeCreditPaymentForSupplierApi')
}

export type PaymentsServerApis = RestClient<typeof calls>

export function paymentsServerApis(services: Services): PaymentsServerApis {
  return restClient(services, calls)
}
