/** What customers owe the shop for sales on credit, and the shop its suppliers. */
import type { Services } from '../core/services'
import type { PersonDocument } from '../people/personDocument'
import { termDaysOf } from '../people/termDays'
import type { Database } from '../platform/localDatabases'
import type { StoredDocument } from '../store-link/databases/storedDocument'
import { databaseChoice, type ChoosesDatabase } from '../transactions/databaseChoice'
import type { StoredPayment } from '../transactions/documents/transDoc'
import { paymentsOf, type StoredTransaction } from '../transactions/documents/transformSaleDoc'
import { edgeOfDay, END_OF_DAY, START_OF_DAY } from '../transactions/reportDates'
import { CUSTOMERS, SUPPLIERS, type CreditSide } from './creditSides'
import { duesOf, type Debtor } from './duesOf'
import { openCredits, type OpenCredit } from './openCredits'
import type { CreditDetails, CustomerDues, SupplierDues } from './paymentResp'

/** Of the bills' times, in whole days. */
export interface Period {
  start_date: Date
  end_date: Date
}

/**
 * Who owes nothing has an empty record. All reject when the dues can't be read: nobody must
 * take that for "owes nothing".
 */
export interface PaymentsQuerySvc extends ChoosesDatabase {
  getPendingPaymentsByCustomer(customerId: number | string, maindb?: Database): Promise<Partial<CustomerDues>>
  getPendingPaymentsForSupplier(supplierId: number | string, maindb?: Database): Promise<Partial<SupplierDues>>
  getAllPendingPayments(period?: Period): Promise<CreditDetails<CustomerDues>>
  getAllSupplierPendingPayments(period?: Period): Promise<CreditDetails<SupplierDues>>
  /** Of these bills ("sale_12", "receiving_3"), as they are stored: a view could take its time. */
  paymentsOf(documentIds: string[], maindb: Database): Promise<StoredPayment[]>
}

export function paymentsQuerySvc(services: Services): PaymentsQuerySvc {
  const { appState, pouchQuerySvc, salesReturnsHelperSvc, tendrikPouchSvc, transQuerySvc } = services
  const { open, setDB } = databaseChoice(services)

  /** Of everybody, or of the person with this id. */
  async function dues(
    side: CreditSide,
    { id, period, books }: { id?: number; period?: Period; books?: Database }
  ): Promise<CreditDetails<object>> {
    const maindb = books ?? (await open())
    const credits = byPerson(within(await readCredits(side, maindb, id), period))
    const ids = [...credits.keys()].sort((one, other) => one - other)
    const listed = id ? new Map<number, Debtor>() : listedDebtors(side, ids, maindb)
    const unlisted = ids.filter(id => !listed.has(id))
    const debtors = new Map([...listed, ...(await readDebtors(side, unlisted, maindb))])
    return new Map(
      ids.map(id => [id, duesOf(credits.get(id)!, debtors.get(id), side, appState.mergedConfigurationsData)])
    )
  }

  /**
   * Reading all customers who owe would take as long as reading their bills. The list in memory
   * is of the replica, and lacks the deleted ones.
   */
  function listedDebtors(side: CreditSide, ids: number[], maindb: Database): Map<number, Debtor> {
    const listed = new Map<number, Debtor>()
    if (side !== CUSTOMERS || maindb !== tendrikPouchSvc.getThisLocalPouchDB('maindb')) return listed
    const { customerDataSvc } = services
    for (const id of ids) {
      const customer = customerDataSvc.getCustomerById(id)
      if (customer) listed.set(id, { ...customer, termDays: customerDataSvc.getTermDays(id) })
    }
    return listed
  }

  async function readDebtors(side: CreditSide, ids: number[], maindb: Database): Promise<Map<number, Debtor>> {
    const persons = await pouchQuerySvc.getBulkData<PersonDocument>(`${side.person}_`, ids, maindb)
    return new Map(
      Object.entries(persons).map(([id, person]) => [Number(id), { ...person, termDays: termDaysOf(person) }])
    )
  }

  /** Off-site nothing comes any more. */
  function isStillCopied(maindb: Database): boolean {
    const replica = tendrikPouchSvc.getThisLocalPouchDBContoller('maindb')
    return replica?.localPouchDB === maindb && Boolean(replica.remotePouchDB) && replica.isBehind()
  }

  async function readCredits(side: CreditSide, maindb: Database, id?: number): Promise<OpenCredit[]> {
    const range = id ? { startkey: id, endkey: id } : {}
    const pending = await transQuerySvc.queryTransDocsByViewName(
      side.design,
      side.pendingView,
      range,
      maindb,
      side.kind
    )
    // Of all the returns that a shop ever took, few are of open bills.
    const returned = pending.flatMap(({ _id, bReturned }) => (bReturned && _id ? _id : []))
    // What will not come any more is lost for good. It must not keep everybody's dues from being read.
    const returns = await salesReturnsHelperSvc.returnsOf(returned, side.kind, maindb, !isStillCopied(maindb))
    return openCredits(pending, returns, side)
  }

  /** Views list persons by number; screens may have the id as a text. */
  async function duesOfOne(side: CreditSide, personId: number | string, books?: Database): Promise<object> {
    const id = Number(personId)
    return (id && (await dues(side, { id, books })).get(id)) || {}
  }

  return {
    setDB,
    async paymentsOf(documentIds, maindb) {
      const bills = await Promise.all(documentIds.map(id => pouchQuerySvc.queryDocById<StoredDocument>(id, maindb)))
      return bills.flatMap(bill => paymentsOf(bill as StoredDocument & StoredTransaction))
    },
    getPendingPaymentsByCustomer: (id, books) => duesOfOne(CUSTOMERS, id, books),
    getPendingPaymentsForSupplier: (id, books) => duesOfOne(SUPPLIERS, id, books),
    getAllPendingPayments: period => dues(CUSTOMERS, { period }) as Promise<CreditDetails<CustomerDues>>,
    getAllSupplierPendingPayments: period => dues(SUPPLIERS, { period }) as Promise<CreditDetails<SupplierDues>>
  }
}

function within(credits: OpenCredit[], period?: Period): OpenCredit[] {
  if (!period) return credits
  const first = edgeOfDay(period.start_date.getTime(), START_OF_DAY)
  const last = edgeOfDay(period.end_date.getTime(), END_OF_DAY)
  return credits.filter(({ time }) => time >= first && time <= last)
}

function byPerson(credits: OpenCredit[]): Map<number, OpenCredit[]> {
  const groups = new Map<number, OpenCredit[]>(credits.map(({ personId }) => [personId, []]))
  for (const credit of credits) groups.get(credit.personId)!.push(credit)
  return groups
}
