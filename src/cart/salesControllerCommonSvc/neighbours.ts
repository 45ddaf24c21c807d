/** What the cart asks of features that may not be part of this build. */
import type { Services } from '../../app/services'

export interface CustomerDocument {
  _id: string
  person_id: number
  first_name?: string
  last_name?: string
  phone_number?: string
  address_1?: string
  city?: string
  city_name?: string
  zip?: string
  pin_code?: string
  quorvId?: string
}

interface Neighbours {
  customerDataSvc: {
    /** A record without `person_id` stands for a failed read. */
    getFullCustomerDoc(documentId: string): Promise<Partial<CustomerDocument>>
    getCustomerByQuorvNumber(quorvNumber: string): Promise<CustomerDocument | undefined>
  }
  customersServerApis: { addCustomer2OrdersApi(order: { order_no?: number | string; table_no?: number | string }): Promise<unknown> }
  paymentsQuerySvc: {
    /** Rejects when it can't be read: nobody must take that for "owes nothing". */
    getPendingPaymentsByCustomer(customerId: number): Promise<{ pendingAmount?: number }>
  }
  quorvCommonSvc: { getNickNameOfQuorvUser?(quorvNumber: string): Promise<string> }
  salesReturnsDataSvc: { getSaleDataById(sale: { sale_id: number | string }): Promise<unknown[]> }
  serialPortSvc: { getLastReadingOfWeighingMachine(): number | undefined }
}

export const neighbours = (services: Services) => services as Services & Partial<Neighbours>
