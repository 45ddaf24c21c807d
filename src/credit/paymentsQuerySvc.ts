/** What customers owe the shop for sales on credit, and the shop its suppliers. */
import type { Services } from '../core/services'
import type { PersonDocument } from '../people/personDocument'
import type { Database } from '../platform/localDatabases'
import { databaseChoice, type ChoosesDatabase } from '../transactions/databaseChoice'
import type { KeyRange } from '../transactions/transactionIndex/indexedViews'
import { CUSTOMERS, SUPPLIERS, type CreditSide } from './creditSides'
import { duesOf } from './duesOf'
import { openCredits, type OpenCredit } from './openCredits'
import type { CreditDetails, CustomerDues, SupplierDues } from './paymentResp'

/**
 * Who owes nothing has an empty record. All reject when the dues can't be read: nobody must
 * take that for "owes nothing".
 */
export interface PaymentsQuerySvc extends ChoosesDatabase {
  getPendingPaymentsByCustomer(customerId: number | string): Promise<Partial<CustomerDues>>
  getPendingPaymentsForSupplier(supplierId: number | string): Promise<Partial<SupplierDues>>
  getAllPendingPayments(): Promise<CreditDetails<CustomerDues>>
  getAllSupplierPendingPayments(): Promise<CreditDetails<SupplierDues>>
}

export function paymentsQuerySvc(services: Services): PaymentsQuerySvc {
  const { appState, pouchQuerySvc, transQuerySvc } = services
  const { open, setDB } = databaseChoice(services)

  /** Of everybody, or of the person with this id. */
  async function dues(side: CreditSide, id?: number): Promise<CreditDetails<object>> {
    const maindb = await open()
    const credits = await readCredits(side, maindb, id)
    const ids = [...new Set(credits.map(({ personId }) => personId))].sort((one, other) => one - other)
    const persons = await pouchQuerySvc.getBulkData<PersonDocument>(`${side.person}_`, ids, maindb)
    const ofPerson = (id: number) => credits.filter(({ personId }) => personId === id)
    return new Map(ids.map(id => [id, duesOf(ofPerson(id), persons[id], side, appState.mergedConfigurationsData)]))
  }

  async function readCredits(side: CreditSide, maindb: Database, id?: number): Promise<OpenCredit[]> {
    const read = (view: string, range: KeyRange) =>
      transQuerySvc.queryTransDocsByViewName(side.design, view, range, maindb, side.kind)
    const [pending, returns] = await Promise.all([
      read(side.pendingView, id ? { startkey: id, endkey: id } : {}),
      read(side.returnsView, id ? { startkey: `${id}-`, endkey: `${id}-z` } : { startkey: 1, endkey: 'z' })
    ])
    return openCredits(pending, returns, side)
  }

  /** Views list persons by number; screens may have the id as a text. */
  async function duesOfOne(side: CreditSide, personId: number | string): Promise<object> {
    const id = Number(personId)
    return (id && (await dues(side, id)).get(id)) || {}
  }

  return {
    setDB,
    getPendingPaymentsByCustomer: id => duesOfOne(CUSTOMERS, id),
    getPendingPaymentsForSupplier: id => duesOfOne(SUPPLIERS, id),
    getAllPendingPayments: () => dues(CUSTOMERS) as Promise<CreditDetails<CustomerDues>>,
    getAllSupplierPendingPayments: () => dues(SUPPLIERS) as Promise<CreditDetails<SupplierDues>>
  }
}
