/** The store server's calls about customers. The changed document comes back by replication. */
import type { Services } from '../core/services'
import { call, refusalOr, restClient, wholeReply, type HttpReply, type RestClient } from '../common/restClient'
import type { CustomerDocument, CustomerRecord } from './customerRecords'

/** `error` without a `message`: the store server refused. */
export interface SavedCustomer {
  message?: string
  data?: Partial<CustomerDocument> & { name?: string }
  error?: string
}

export interface DeleteRequest {
  person_id: number | string
}

/** Without `customer_id` the order's customer is taken off. */
export interface OrderCustomer {
  customer_id?: number | string
  table_no?: number | string
  order_no?: number | string
}

export interface OtpRequest {
  for: 'sendOtp' | 'reSendOtp' | 'verifyOtp'
  /** The phone number, to send a code. */
  To?: string
  /** The code as it was typed, to check it. */
  otpCode?: string
}

export interface OtpAnswer {
  /** The code was sent, or is the right one. */
  status: boolean
  /** Why not. */
  msg?: string
}

const asCustomer = { sends: (customer: CustomerRecord | DeleteRequest) => ({ customer }) }

const calls = {
  createCustomerApi: call<CustomerRecord, SavedCustomer>('POST', 'customers/create', asCustomer),
  updateCustomerApi: call<CustomerRecord, SavedCustomer>('PUT', 'customers/update', asCustomer),
  deleteCustomerApi: call<DeleteRequest, { message: string }>('DELETE', 'customers/delete', {
    ...asCustomer,
    fails: refusalOr('deleteCustomerApi')
  }),
  addCustomer2OrdersApi: call<OrderCustomer, unknown>('POST', 'sales/addCustomer2OrdersRestApi'),
  sendCustomerOtp: call<OtpRequest, HttpReply<OtpAnswer>>('POST', 'customers/customerOtp', {
    sends: ({ otpCode, ...request }: OtpRequest) => ({
      bOtp: true,
      ...request,
      // A code goes as a number, unless that would lose its first zero.
      otpCode: otpCode && /^[1-9]\d*$/.test(otpCode) ? Number(otpCode) : otpCode,
      Type: 'TRANS',
      Multiple: 'false'
    }),
    resolves: 'reply',
    fails: wholeReply
  })
}

export type CustomersServerApis = RestClient<typeof calls>

export function customersServerApis(services: Services): CustomersServerApis {
  return restClient(services, calls)
}
