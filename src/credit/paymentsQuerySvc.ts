/** What customers owe the shop for sales on credit, and the shop its suppliers. */
import type { Services } from '../app/services'
import type { ChoosesDatabase } from '../reports/reportDatabase'
import type { CreditDetails, CustomerDues, SupplierDues } from './paymentResp'

/**
 * Who owes nothing has an empty record. All reject when the dues can't be read: nobody must
 * take that for "owes nothing".
 */
export interface PaymentsQuerySvc extends ChoosesDatabase {
  getPendingPaymentsByCustomer(customerId: number | string): Promise<Partial<CustomerDues>>
  getPendingPaymentsForSupplier(supplierId: number | string): Promise<Partial<SupplierDues>>
  /** Everybody with dues, in the order of their ids. */
  getAllPendingPayments(): Promise<CreditDetails<CustomerDues>>
  getAllSupplierPendingPayments(): Promise<CreditDetails<SupplierDues>>
}

export function paymentsQuerySvc(_services: Services): PaymentsQuerySvc {
  const notYet = () => Promise.reject(new Error('Dues can’t be read yet'))
  return {
    setDB: () => undefined,
    getPendingPaymentsByCustomer: notYet,
    getPendingPaymentsForSupplier: notYet,
    getAllPendingPayments: notYet,
    getAllSupplierPendingPayments: notYet
  }
}
