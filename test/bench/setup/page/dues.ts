/** What customers owe, found among the stored sales of a big shop. */
import type { Database } from '../../../../src/platform/localDatabases'
import { readDocuments } from '../../../../src/store-link/databases/readDocuments'
import { generate, type Amounts } from '../../../../store-server/demoData'
import { measured, services, type Measured } from './measures'

export const replica = () => services.tendrikPouchSvc.getThisLocalPouchDB('maindb')!

/** Puts them into the open replica, as the replication does. */
export const fillSales = (sales: number, customers: number, returns = 0): Promise<void> =>
  fillReplica({ sales, customers, returns })

export async function fillReplica(amounts: Partial<Amounts>): Promise<void> {
  for await (const { maindb = [] } of generate(amounts)) {
    const documents = maindb.map(document => ({ ...document, _rev: `1-${'0'.repeat(32)}` }))
    await replica().bulkDocs(documents, { new_edits: false })
  }
}

export async function readAllSales(): Promise<Measured> {
  return measured(() => readThrough(replica(), 'sale'))
}

export async function readThrough(database: Database, type: string): Promise<void> {
  for await (const _documents of readDocuments(database, type));
}

/** The first question waits until the device knows all sales. */
export const findSales = (): Promise<Measured> =>
  measured(() => services.paymentsQuerySvc.getPendingPaymentsByCustomer(1))

const ASKED_CUSTOMERS = 300
/** The best of these counts: other programs may hold up one of them. */
const RUNS = 3

/** The longest time that the dues of one customer took, of many who have some. */
export async function askDues(): Promise<{ longest: number; pendingSales: number }> {
  const all = [...(await services.paymentsQuerySvc.getAllPendingPayments())]
  let longest = 0
  for (const [customerId] of all.slice(0, ASKED_CUSTOMERS)) {
    const times: number[] = []
    while (times.length < RUNS) times.push(await timeOfDues(customerId))
    longest = Math.max(longest, Math.min(...times))
  }
  return {
    longest,
    pendingSales: all.reduce((count, [, { pendingTransactions }]) => count + pendingTransactions.length, 0)
  }
}

async function timeOfDues(customerId: number): Promise<number> {
  const start = performance.now()
  await services.paymentsQuerySvc.getPendingPaymentsByCustomer(customerId)
  return performance.now() - start
}
